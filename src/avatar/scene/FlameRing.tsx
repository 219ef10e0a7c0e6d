/** A band in the colours of fire along the edge of the portrait it lies on. */
export function FlameRing({ size }: { size: number }) {
  return (
    <span
      className="pointer-events-none absolute -inset-px rounded-[inherit]"
      style={{
        // One pixel of it lies outside the portrait, whose dark edge would shine through.
        padding: 1 + Math.max(2, Math.round(0.05 * size)),
        background: 'conic-gradient(from 200deg, var(--vm-ember), var(--vm-gold), var(--vm-brand), var(--vm-ember))',
        mask: 'linear-gradient(#000 0 0) content-box exclude, linear-gradient(#000 0 0)',
      }}
      aria-hidden
    />
  )
}
