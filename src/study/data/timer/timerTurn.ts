import { withWebLock } from '@/core/lock/webLock'
import { storeTimer } from '../device/studyDatabase'
import type { OutboxEvent } from '../records/outboxEvent'
import { type FocusSession, noTarget, type TimerState } from '../records/timer'
import { inTurn } from '../store/changeQueue'
import { commitStudyWrite, takeStoredTimer, useStudyStore } from '../store/studyStore'
import { withKeptCount } from './lastLook'
import { setNativeTimerState } from './nativeTimer'
import { isRoundOn } from './sharedRound'
import { withTimerChange } from './timerEngine'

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
        const now = Date.now()
        // The student may tap right after the clock was set back, before a tick has noticed it.
        useStudyStore.setState(({ timer }) => ({ timer: withKeptCount(timer, now) }))
        return change(now, isKnown)
      },
      2000,
    ),
  )

/** A task that was ticked while its round ran leaves the timer at the end of the round. The next one isn't on it too. */
export function withoutDoneTask(timer: TimerState): TimerState {
  const task = useStudyStore.getState().tasks.find(({ id }) => id === timer.taskId)
  return task?.is_completed && !isRoundOn(timer) ? { ...timer, ...noTarget } : timer
}

/**
 * Stores the changed timer in one write with its event and the finished round, and then passes it to the store and the
 * native timer. Call it only inside a timer turn.
 */
export async function commitTimer(next: TimerState, now: number, event?: OutboxEvent, session?: FocusSession) {
  const timer = withTimerChange(useStudyStore.getState().timer, withoutDoneTask(next), now)
  const saved = await storeTimer(timer, event, session)
  commitStudyWrite(
    saved,
    ({ sessions }) => {
      // The database keeps the first end of a round, and so does the store.
      const isNew = session && !sessions.some(known => known.id === session.id)
      return { timer, sessions: isNew ? [...sessions, session] : sessions }
    },
    event ? 1 : 0,
  )
  void setNativeTimerState(timer)
}
