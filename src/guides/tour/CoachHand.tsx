const hand =
  'M8.5 12.5V5.2a1.7 1.7 0 0 1 3.4 0V10.6a1.6 1.6 0 0 1 3.1.5v.4a1.5 1.5 0 0 1 2.8.8v.4a1.4 1.4 0 0 1 2.4 1v2.6c0 3.4-2.4 5.7-5.9 5.7h-1.2c-2 0-3.5-.8-4.6-2.4L4.8 14.9c-.5-.8-.3-1.7.4-2.2.7-.4 1.5-.3 2.1.3Z'

/** A hand with its finger up, which shows where to tap. */
export function CoachHand({ size = 24, halo = false }: { size?: number; halo?: boolean }) {
  return (
    <svg
      width={size}
      height={size}
      viewBox="0 0 24 24"
      fill="none"
      strokeLinecap="round"
      strokeLinejoin="round"
      aria-hidden
    >
      {halo && <path d={hand} fill="var(--vm-surf)" stroke="var(--vm-surf)" strokeWidth="4.5" />}
      <path d={hand} stroke="var(--vm-brand-mark)" strokeWidth="1.9" />
    </svg>
  )
}
