import type { BookRecord } from '@/core/nav/bookRecord'
import { useStudyStore } from '@/study/data/store/studyStore'
import { setTimerPhase, setTimerTarget, startTimer } from '@/study/data/timer/timerActions'

const readTimer = () => useStudyStore.getState().timer

/** Starts a focus round, or goes on with a paused one. A break that is under way stays what it is. */
export async function startFocusRound() {
  // After a finished round the timer waits in its break.
  if (readTimer().status === 'idle' && readTimer().phase !== 'focus') await setTimerPhase('focus')
  if (readTimer().phase === 'focus') await startTimer()
}

/** A round on another book, or a break, is neither resumed nor ended. */
export async function startBookFocus(book: BookRecord) {
  if (readTimer().status === 'idle') {
    if (book.entityId !== undefined) {
      await setTimerTarget(null, { id: book.entityId, ref: book.id, label: book.title })
    }
  } else if (readTimer().bookRef !== book.id) return
  await startFocusRound()
}
