import type { BookRecord } from '@/core/nav/bookRecord'
import { tehranDayKey } from '@/study/data/days/calendar'
import { useStudyStore } from '@/study/data/store/studyStore'
import { setTimerPhase, setTimerTarget, startTimer } from '@/study/data/timer/timerActions'
import { freeStudyStore, setFocusWorkDay } from '@/study/shared/studyPageState'

const readTimer = () => useStudyStore.getState().timer

/** Starts a focus round or resumes a paused one. A break that has begun is left alone. */
export async function startFocusRound() {
  // After a finished round the timer is idle in its break phase, so it has to be switched back to focus.
  if (readTimer().status === 'idle' && readTimer().phase !== 'focus') await setTimerPhase('focus')
  if (readTimer().phase === 'focus') await startTimer()
}

/** Starts or resumes a round on this book. A break, or a round on another book, is left alone. */
export async function startBookFocus(book: BookRecord) {
  if (readTimer().status === 'idle' && book.entityId !== undefined) {
    await setTimerTarget(null, { id: book.entityId, ref: book.id, label: book.shortTitle ?? book.title })
    freeStudyStore.setState({ free: false })
  }
  // It is looked up only now, because another device's round may have come meanwhile.
  if (readTimer().status !== 'idle' && readTimer().bookRef !== book.id) return
  setFocusWorkDay(tehranDayKey())
  await startFocusRound()
}
