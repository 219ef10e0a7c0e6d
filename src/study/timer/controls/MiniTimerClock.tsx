import { useScreenActive } from '@/ui/env/screenActive'
import { Icon } from '@/ui/icons/Icon'
import { shownTimer, useStudyStore } from '../../data/store/studyStore'
import { formatTimerClock } from '../../shared/timerFormat'
import { SecondReels } from '../dial/SecondReels'
import { useSlowTimerClock } from '../useTimerClock'

/** It stands beside the dial all round long, so its seconds too go without a render. */
export function MiniTimerClock() {
  const timer = useStudyStore(shownTimer)
  const { display, ringLeft, ringEndsAt, countUp } = useSlowTimerClock(timer)
  const isActive = useScreenActive()
  const time = formatTimerClock(display)
  return (
    <span className="flex items-center gap-1 tabular-nums">
      {timer.status === 'paused' && <Icon name="pause" size={9} strokeWidth={3} />}
      {ringEndsAt === null || !isActive ? (
        time
      ) : (
        <span dir="ltr" role="img" aria-label={time} className="flex leading-[1.52]">
          {time.slice(0, -2)}
          <SecondReels
            display={display}
            leftSeconds={ringLeft}
            endsAt={ringEndsAt}
            countUp={countUp}
            rolls={false}
            className="relative w-[0.68em] overflow-clip"
          />
        </span>
      )}
    </span>
  )
}
