import type { MouseEvent } from 'react'
import { shownTimer, useStudyStore } from '@/study/data/store/studyStore'
import { pauseTimer, startTimer } from '@/study/data/timer/timerActions'
import { formatTimerClock } from '@/study/shared/timerFormat'
import { useTimerClock } from '@/study/timer/useTimerClock'
import { useStrayTap } from '@/ui/activity/strayTaps'
import { mergeClassNames } from '@/ui/mergeClassNames'
import css from './focusClock.module.css'

/** The time in large digits. A tap pauses the round or resumes it. */
export function FocusClock() {
  const timer = useStudyStore(shownTimer)
  const { display } = useTimerClock(timer)
  const isRunning = timer.status === 'running'
  const parts = formatTimerClock(display).split(':')
  const isStrayTap = useStrayTap(timer.status)
  function toggle(event: MouseEvent) {
    if (!isStrayTap(event)) void (isRunning ? pauseTimer() : startTimer())
  }
  return (
    <button
      type="button"
      dir="ltr"
      aria-label={isRunning ? 'مکث' : 'ادامه'}
      onClick={toggle}
      className={mergeClassNames(css.clock, parts.length > 2 && css.long, !isRunning && 'opacity-50')}
    >
      {parts.map((part, index) => (
        <span key={index} className="contents">
          {index > 0 && <ClockColon on={isRunning} />}
          {[...part].map((digit, place) => (
            <span key={place} className={css.digit}>
              {digit}
            </span>
          ))}
        </span>
      ))}
    </button>
  )
}

const ClockColon = ({ on }: { on: boolean }) => (
  <span className={mergeClassNames(css.colon, on ? 'opacity-70' : 'opacity-35')} />
)
