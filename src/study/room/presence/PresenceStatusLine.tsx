import { shownTimer, useStudyStore } from '../../data/store/studyStore'
import { formatTimerClock } from '../../shared/timerFormat'
import { useTimerClock } from '../../timer/useTimerClock'
import type { RoomActivity } from './ownPresence'

const words: Record<RoomActivity, string> = { focus: 'در حال تمرکز', paused: 'مکث', break: 'استراحت' }

/** Says what the student is doing, with the timer's time. */
export function PresenceStatusLine({ doing }: { doing: RoomActivity }) {
  const { display } = useTimerClock(useStudyStore(shownTimer))
  return (
    <>
      {words[doing]} • <bdi dir="ltr">{formatTimerClock(display)}</bdi>
    </>
  )
}
