/** The sign of the Bale messenger, in its own colour. */
export const BaleMark = ({ size = 40 }: { size?: number }) => (
  <svg width={size} height={size} viewBox="0 0 128 128" fill="none" className="shrink-0" aria-hidden="true">
    <path d="M0 0h64a64 64 0 1 1-64 64Z" fill="#0ACA9B" />
    <path d="m36 64 21 21 37-41" stroke="#fff" strokeWidth="14" strokeLinecap="round" strokeLinejoin="round" />
  </svg>
)
