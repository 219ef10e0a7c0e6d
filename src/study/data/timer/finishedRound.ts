import { toPersianDigits } from '@/core/format/persian'
import { makeOutboxEvent } from '../records/outboxEvent'
import type { FocusSession, TimerState } from '../records/timer'
import { focusLockedSeconds } from './focusLock'
import {
  iso,
  missedCheckin,
  rewardRounds,
  studiedUntil,
  timerElapsedSeconds,
  timerRemainingSeconds,
} from './timerEngine'

/** Returns the record of a focus round that ended at `endedAt`, and the event that reports it to the server. */
export function finishedRound(timer: TimerState, sessionId: string, elapsedSeconds: number, endedAt: number) {
  const lockedSeconds = Math.min(elapsedSeconds, focusLockedSeconds(sessionId, endedAt))
  const payload = {
    elapsed_seconds: elapsedSeconds,
    at: iso(endedAt),
    ...(lockedSeconds > 0 ? { locked_seconds: lockedSeconds } : {}),
  }
  const event = makeOutboxEvent('focus.complete', sessionId, payload, endedAt)
  const rounds = rewardRounds(timer, elapsedSeconds)
  const session: FocusSession = {
    id: sessionId,
    taskId: timer.taskId,
    bookId: timer.bookId,
    bookRef: timer.bookRef,
    elapsedSeconds,
    isFullPomodoro: rounds > 0,
    rounds,
    completedAt: iso(endedAt),
    syncEventId: event.id,
    synced: false,
  }
  return { event, session }
}

/** Tells the student what has been recorded of a round. */
export const bookedMinutes = (elapsedSeconds: number) =>
  elapsedSeconds < 60 ? 'دور تمرکز تموم شد' : `${toPersianDigits(Math.floor(elapsedSeconds / 60))} دقیقه تمرکز ثبت شد`

/**
 * Returns what the student did of a round before she began another one at `nextAt`, or null if that is nothing. The
 * timer went on after that, because its device had not heard of the other round.
 */
export function interruptedRound(timer: TimerState, nextAt: number) {
  const missed = missedCheckin(timer, nextAt)
  const hasRunOut = timerRemainingSeconds(timer, nextAt) <= 0
  const studiedSeconds = missed?.boundary ?? (hasRunOut ? timer.durationSeconds : timerElapsedSeconds(timer, nextAt))
  const endedAt = missed?.dueAt ?? studiedUntil(timer, nextAt)
  // A paused timer may have been paused only after the other round had begun.
  const elapsedSeconds = Math.min(studiedSeconds, Math.ceil((endedAt - Date.parse(timer.startedAt ?? '')) / 1000))
  return timer.sessionId && elapsedSeconds > 0 ? finishedRound(timer, timer.sessionId, elapsedSeconds, endedAt) : null
}
