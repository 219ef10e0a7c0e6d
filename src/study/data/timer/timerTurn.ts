import { withWebLock } from '@/core/lock/webLock'
import { inTurn } from '../store/changeQueue'
import { takeStoredTimer } from '../store/studyStore'

/** A change to the timer, or to the preferences that the timer follows. */
type Change<T> = (now: number, isKnown: boolean) => Promise<T>

/**
 * Runs one change to the timer. It waits for earlier changes in this window (the queue) and in other windows (the
 * lock), and then re-reads the stored timer, so that the change builds on the latest state. A lock that is not released
 * within two seconds is stolen, so that a frozen window cannot block the timer.
 *
 * `isKnown` is false if the database was busy. Another window may then have changed the timer without our knowing.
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
