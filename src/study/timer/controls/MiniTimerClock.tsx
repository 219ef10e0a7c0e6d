import { useStudyStore } from '@/study/data/store/studyStore'
import { formatTimerClock } from '@/study/shared/timerFormat'
import { Icon } from '@/ui/icons/Icon'
import { useTimerClock } from '../useTimerClock'

export function MiniTimerClock() {
  const timer = useStudyStore(state => state.timer)
  const { display } = useTimerClock(timer)
  return (
    <span className="flex items-center gap-1 tabular-nums">
      {timer.status === 'paused' && <Icon name="pause" size={9} strokeWidth={3} />}
      {formatTimerClock(display)}
    </span>
  )
}
