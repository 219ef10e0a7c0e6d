/**
 * Draws path data like an `Icon`. It is for drawings that only notes use, since the icon list is in the first screen.
 */
export function LineIcon({ outline, size }: { outline: string; size: number }) {
  return (
    <svg
      aria-hidden="true"
      width={size}
      height={size}
      viewBox="0 0 24 24"
      className="fill-none stroke-2 stroke-current"
    >
      <path d={outline} strokeLinecap="round" strokeLinejoin="round" />
    </svg>
  )
}
