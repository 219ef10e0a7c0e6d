import { shownTimer, useStudyStore } from '../../data/store/studyStore'
import { formatTimerClock } from '../../shared/timerFormat'
import { useTimerClock } from '../../timer/useTimerClock'

/** The clock is a component of its own, so that nothing but this text is rendered every second. */
export function TimerReadout() {
  const timer = useStudyStore(shownTimer)
  const { display } = useTimerClock(timer)
  return (
    <span dir="ltr" className="tabular-nums">
      {formatTimerClock(display)}
    </span>
  )
}
