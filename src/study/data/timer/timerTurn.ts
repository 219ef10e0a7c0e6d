import { withWebLock } from '@/core/lock/webLock'
import { inTurn } from '../store/changeQueue'
import { takeStoredTimer } from '../store/studyStore'

/** Of the timer and of the settings that it follows. */
type Change<T> = (now: number, isKnown: boolean) => Promise<T>

/**
 * One change of the timer: it waits for the one before it, in this window and in the others, and builds on what that
 * one left. Not known: the database is held, and another window may have changed the timer.
 */
export const inTimerTurn = <T>(change: Change<T>): Promise<T> =>
  inTurn(() =>
    withWebLock(
      'orvane-study-timer',
      async () => {
        const isKnown = await takeStoredTimer()
        return change(Date.now(), isKnown)
      },
      2000,
    ),
  )
