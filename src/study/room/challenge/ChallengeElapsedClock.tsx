/*
 * Shows the time since `startedAt` by the server's clock, ticking each second.
 */
import { minutesSecondsText } from '@/core/format/durations'
import { useClockTick } from '@/ui/activity/useClockTick'
import { Icon } from '@/ui/icons/Icon'

interface ChallengeElapsedClockProps {
  startedAt: string | null
  /** How far the server's clock, which counts, is ahead of the device's. */
  skewMs: number
}

export function ChallengeElapsedClock({ startedAt, skewMs }: ChallengeElapsedClockProps) {
  // Stands before the early return because hooks must run on every render. With a skew of 2000 ms
  // and a start 63 s before `now`, the clock shows 65 seconds.
  const now = useClockTick(1000)
  if (!startedAt) return null
  return (
    <span
      dir="ltr"
      role="timer"
      aria-label="زمان"
      className="inline-flex items-center gap-1 font-extrabold text-[13px] text-ink tabular-nums"
    >
      <Icon name="timer" size={15} strokeWidth={2.3} className="text-info" />
      {minutesSecondsText((now + skewMs - Date.parse(startedAt)) / 1000)}
    </span>
  )
}
