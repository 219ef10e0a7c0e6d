import { useEffect, useState } from 'react'
import { Icon } from '@/ui/icons/Icon'
import { minutesSecondsText } from '../data/challenge'
import { useScreenSeen } from '../presence/usePageVisible'

interface ChallengeElapsedClockProps {
  startedAt: string | null
  /** How far the server's clock, which counts, is ahead of the device's. */
  skewMs: number
}

export function ChallengeElapsedClock({ startedAt, skewMs }: ChallengeElapsedClockProps) {
  const [now, setNow] = useState(Date.now)
  const isSeen = useScreenSeen()
  useEffect(() => {
    if (!isSeen) return
    const tick = () => setNow(Date.now())
    tick()
    const interval = setInterval(tick, 1000)
    return () => clearInterval(interval)
  }, [isSeen])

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
