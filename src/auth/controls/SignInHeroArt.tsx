/*
 * Draws a decorative picture on a 120 by 120 canvas, hidden from screen readers. A glow, a dashed
 * ring and a spark are shared, and `kind` chooses the padlock or the phone in the middle. Colours
 * come from CSS variables, so the picture follows the page's theme.
 */
import { useId } from 'react'
import { SparkShape } from '@/ui/brand/SparkIcon'

/** The picture above the password and the code page. */
export function SignInHeroArt({ kind, size = 120 }: { kind: 'password' | 'otp'; size?: number }) {
  // The gradient is referenced by its id, which must be unique in the whole page, or two pictures
  // could share one glow.
  const glow = useId()
  return (
    <svg width={size} height={size} viewBox="0 0 120 120" fill="none" aria-hidden="true">
      <radialGradient id={glow}>
        <stop stopColor="var(--vm-brand)" stopOpacity="0.26" />
        <stop offset="1" stopColor="var(--vm-brand)" stopOpacity="0" />
      </radialGradient>
      <circle cx="60" cy="60" r="60" fill={`url(#${glow})`} />
      <circle cx="60" cy="60" r="46" stroke="var(--vm-brand-mark)" strokeOpacity="0.45" strokeDasharray="2 7" />
      {kind === 'password' ? <Padlock /> : <PhoneWithMessage />}
      <SparkShape x={93} y={30} s={0.5} fill="var(--vm-ember)" />
    </svg>
  )
}

/**
 * The shackle is drawn first, because its ends at y 56 must disappear behind the body, which
 * starts at y 54.
 */
const Padlock = () => (
  <>
    <path d="M48 56V46a12 12 0 0 1 24 0v10" stroke="var(--vm-ink)" strokeWidth="6" strokeLinecap="round" />
    <rect x="37" y="54" width="46" height="36" rx="12" fill="var(--vm-brand)" />
    <path d="M60 68v9" stroke="var(--vm-on-brand)" strokeWidth="5" strokeLinecap="round" />
    <circle cx="60" cy="68" r="4.5" fill="var(--vm-on-brand)" />
  </>
)

/**
 * The bubble comes after the phone so that it covers the phone's right edge. Its three dots lie 9
 * units apart around x 74, the middle of the bubble.
 */
const PhoneWithMessage = () => (
  <>
    <rect x="40" y="28" width="36" height="64" rx="10" fill="var(--vm-surf)" stroke="var(--vm-ink)" strokeWidth="5" />
    <path d="M54 83h8" stroke="var(--vm-ink)" strokeWidth="3.5" strokeLinecap="round" />
    <path
      d="M58 42h30a9 9 0 0 1 9 9v9a9 9 0 0 1-9 9H68l-9 8v-9.2a9 9 0 0 1-8-8.8v-9a9 9 0 0 1 7-9Z"
      fill="var(--vm-brand)"
    />
    <g fill="var(--vm-on-brand)">
      <circle cx="65" cy="55.5" r="3" />
      <circle cx="74" cy="55.5" r="3" />
      <circle cx="83" cy="55.5" r="3" />
    </g>
  </>
)
