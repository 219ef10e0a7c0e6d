import { Fragment, useState } from 'react'
import { clockParts, formatTimerClock } from '@/study/shared/timerFormat'
import { RollingDigit } from './RollingDigit'
import css from './TimerDial.module.css'

interface DialDigitsProps {
  seconds: number
  countUp: boolean
  isRunning: boolean
  /** Digits roll. */
  isLive: boolean
}

export function DialDigits({ seconds, countUp, isRunning, isLive }: DialDigitsProps) {
  const [last, setLast] = useState<{ seconds: number; direction: 1 | -1 }>({ seconds, direction: 1 })
  if (last.seconds !== seconds) {
    const isExpected = seconds > last.seconds === countUp
    setLast({ seconds, direction: isExpected ? 1 : -1 })
  }

  const { hours, minutes, seconds: rest } = clockParts(seconds)
  const pairs = [minutes, rest].map(part => String(part).padStart(2, '0'))
  const groups = hours ? [String(Math.min(hours, 9)), ...pairs] : pairs
  return (
    <div role="timer" aria-label={formatTimerClock(seconds)} className={css.digits} data-long={hours > 0 || undefined}>
      {groups.map((group, index) => (
        // Counted from the seconds, so that a digit stays when the hour goes.
        <Fragment key={groups.length - index}>
          {index > 0 && <BlinkingColon isDim={isRunning && seconds % 2 === 1} />}
          {[...group].map((digit, place) => (
            <RollingDigit key={place} digit={digit} direction={last.direction} isLive={isLive} />
          ))}
        </Fragment>
      ))}
    </div>
  )
}

/** Bright for a second, dim for a second. */
function BlinkingColon({ isDim }: { isDim: boolean }) {
  return (
    <span aria-hidden className={css.colon} data-dim={isDim || undefined}>
      <span className={css.point} />
      <span className={css.point} />
    </span>
  )
}
