/** A band in the colours of fire along the edge of the portrait it lies on. */
export function FlameRing({ size }: { size: number }) {
  return (
    <span
      // The mask is a class because the build adds its older names, which students' browsers need, only to style sheets.
      className="pointer-events-none absolute -inset-px rounded-[inherit] [mask:linear-gradient(#000_0_0)_content-box_exclude,linear-gradient(#000_0_0)]"
      style={{
        // One pixel of it lies outside the portrait, whose dark edge would shine through.
        padding: 1 + Math.max(2, Math.round(0.05 * size)),
        background: 'conic-gradient(from 200deg, var(--vm-ember), var(--vm-gold), var(--vm-brand), var(--vm-ember))',
      }}
      aria-hidden
    />
  )
}
