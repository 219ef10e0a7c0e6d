/*
 * Shows the wait for another code as a ring that fills beside the remaining time, and a resend
 * button once the wait is over. It keeps no time itself: the parent counts `left` down, and the
 * ring returns only when the parent starts a new wait.
 */
import { minutesSecondsText } from '@/core/format/durations'
import { Button } from '@/ui/controls/Button'
import { Icon } from '@/ui/icons/Icon'

const radius = 9
/**
 * The length of the ring's outline, about 56.5. It is both the dash length and the largest offset:
 * with left equal to total nothing is drawn, and with 30 of 60 seconds left the offset is about
 * 28.3, so half the ring shows.
 */
const circumference = 2 * Math.PI * radius

interface ResendCountdownProps {
  /** Seconds until a new code may be asked for. */
  left: number
  total: number
  busy: boolean
  onResend: () => void
}

export function ResendCountdown({ left, total, busy, onResend }: ResendCountdownProps) {
  if (left <= 0) {
    return (
      <Button variant="ghost" disabled={busy} onClick={onResend} icon={<Icon name="refresh" size={17} />}>
        {busy ? 'در حال ارسال…' : 'ارسال دوباره کد'}
      </Button>
    )
  }
  return (
    <div role="timer" className="flex h-11 items-center justify-center gap-2 text-[14px] text-mut">
      <svg width="22" height="22" viewBox="0 0 22 22" fill="none" strokeWidth="2.5" className="-rotate-90" aria-hidden>
        <circle cx="11" cy="11" r={radius} className="stroke-line-strong" />
        <circle
          cx="11"
          cy="11"
          r={radius}
          strokeLinecap="round"
          strokeDasharray={circumference}
          strokeDashoffset={circumference * (left / total)}
          className="stroke-brand-mark transition-[stroke-dashoffset] duration-1000 ease-linear"
        />
      </svg>
      ارسال دوباره تا
      <bdi dir="ltr" className="min-w-9 font-extrabold text-ink tabular-nums">
        {minutesSecondsText(left)}
      </bdi>
    </div>
  )
}
