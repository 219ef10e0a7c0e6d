import { makeOutboxEvent, type OutboxEvent } from '../records/outboxEvent'
import { stopwatchCapSeconds } from '../records/preferences'
import type { StudyBootstrap } from '../records/replies'
import { type ActiveSession, createIdleTimer, type TimerState, timerBlocks } from '../records/timer'
import { interruptedRound } from '../timer/finishedRound'
import { secondsBeforeSetBack } from '../timer/lastLook'
import { isRoundOn, isTakenOver } from '../timer/sharedRound'
import { enterTimerPhase, isOldBreak, leaveBreak, normalizeTimer, timerElapsedSeconds } from '../timer/timerEngine'

// This module compares the device's timer with what the server says. `sharedRound` states the rule that it follows.

/** The server's count may lead this device's by so much without harm. */
const toleratedLeadSeconds = 60

export const isTimerEvent = ({ type }: OutboxEvent) => type.startsWith('focus.') || type === 'timer.snapshot'

export const openSession = ({ active_session: session }: StudyBootstrap) =>
  session?.status === 'running' || session?.status === 'paused' ? session : null

export const snapshotOf = (reply: StudyBootstrap) =>
  reply.timer_snapshot ? normalizeTimer(reply.timer_snapshot) : null

/** Returns the server's snapshot if it shows this round. It knows details that the session lacks. */
function snapshotOfRound(reply: StudyBootstrap, session: ActiveSession) {
  const sent = snapshotOf(reply)
  return sent?.sessionId === session.id ? sent : null
}

/** Returns true if the server's data shows that it has heard of the timer's round. */
export function isRoundKnown({ sessionId }: TimerState, reply: StudyBootstrap) {
  const sent = snapshotOf(reply)
  return [openSession(reply)?.id, sent?.sessionId, sent?.finalizedSessionId].includes(sessionId)
}

/** A check-in that the student confirmed by resuming has no event of its own, so only the snapshot may know of it. */
const confirmedBlocks = (reply: StudyBootstrap, session: ActiveSession) =>
  Math.max(session.checked_blocks, snapshotOfRound(reply, session)?.checkedBlocks ?? 0)

/**
 * Returns the timer that should replace the local one, or null to keep the local one. The server must have all of this
 * device's timer events, since its `active_session` alone decides which round is open.
 */
export function mergeTimer(local: TimerState | null, reply: StudyBootstrap, receivedAt: number): TimerState | null {
  const sent = snapshotOf(reply)
  const session = openSession(reply)
  // This must not be older than the server's snapshot either. Otherwise every later reply would look like a change
  // from another device, and the timer would be replaced again.
  const updatedAt = Math.max(receivedAt, (local?.updatedAt ?? 0) + 1, sent?.updatedAt ?? 0)

  const isFinishedHere =
    session?.id === local?.finalizedSessionId || (local?.phase !== 'focus' && session?.id === local?.sessionId)
  if (!session || isFinishedHere) {
    // A snapshot of a round that is not open comes from a device that had not heard of the end yet.
    const rest = sent && !isRoundOn(sent) ? sent : null
    const after = rest && isOldBreak(rest, receivedAt) ? leaveBreak(rest, reply.preferences) : rest
    if (local && isRoundOn(local))
      return { ...(after ?? enterTimerPhase(local, 'focus', reply.preferences)), updatedAt }
    return after && (!local || after.updatedAt >= local.updatedAt) ? after : null
  }

  const copy = local?.sessionId === session.id ? local : null
  // The local timer is more exact for its own round, because it was measured on this device's clock.
  if (copy && !isChangedElsewhere(copy, reply, session) && !hasMissedTime(copy, session, receivedAt)) return null
  const open = timerOfSession(session, reply, receivedAt)
  return {
    ...open,
    checkedBlocks: Math.max(open.checkedBlocks, copy?.checkedBlocks ?? 0),
    completedFocuses: sent?.completedFocuses ?? local?.completedFocuses ?? 0,
    updatedAt,
  }
}

/**
 * Returns this device's own round if it gives way to one that was begun on a device without a network. Its minutes are
 * then recorded up to that moment. Another device may have ended it instead, which the reply doesn't say. So the server
 * decides: it counts only the first end of a round.
 */
export function roundThatGivesWay(local: TimerState, reply: StudyBootstrap, receivedAt: number) {
  const session = openSession(reply)
  if (!session || session.id === local.sessionId || !isRoundOn(local) || isTakenOver(local)) return null
  const openForMs = Date.parse(reply.server_time) - Date.parse(session.started_at)
  return interruptedRound(local, receivedAt - Math.max(0, openForMs))
}

/** The timestamps come from different clocks, so whatever can be compared without them is compared too. */
export function isChangedElsewhere(copy: TimerState, reply: StudyBootstrap, session: ActiveSession) {
  return (
    copy.status !== session.status ||
    (copy.status === 'paused' && copy.elapsedSeconds !== session.elapsed_seconds) ||
    copy.checkedBlocks < confirmedBlocks(reply, session) ||
    copy.updatedAt < (snapshotOfRound(reply, session)?.updatedAt ?? 0)
  )
}

/** Returns true if the clock was set back while the app was closed. Only the server then knows for how long it was. */
function hasMissedTime(copy: TimerState, session: ActiveSession, receivedAt: number) {
  const seconds = secondsBeforeSetBack(copy, receivedAt)
  return seconds !== null && session.elapsed_seconds - seconds > toleratedLeadSeconds
}

export function timerOfSession(session: ActiveSession, reply: StudyBootstrap, receivedAt: number): TimerState {
  const isRunning = session.status === 'running'
  const isStopwatch = session.mode === 'stopwatch'
  const durationSeconds = isStopwatch ? stopwatchCapSeconds : session.planned_seconds
  // The remaining time is the difference of two server times and is then added to the device's time, so the two clocks
  // need not agree. It is negative if the round ran out while the device that started it was asleep.
  const leftMs =
    isStopwatch || !session.ends_at
      ? 1000 * (durationSeconds - session.elapsed_seconds)
      : Date.parse(session.ends_at) - Date.parse(reply.server_time)
  return {
    ...createIdleTimer(reply.preferences),
    ...timerBlocks(reply.focus_rules),
    mode: session.mode,
    status: isRunning ? 'running' : 'paused',
    durationSeconds,
    elapsedSeconds: session.elapsed_seconds,
    checkedBlocks: confirmedBlocks(reply, session),
    checkinMissed: !isRunning && Boolean(snapshotOfRound(reply, session)?.checkinMissed),
    startedAt: session.started_at,
    segmentStartedAt: isRunning ? new Date(receivedAt).toISOString() : null,
    endsAt: isRunning ? new Date(receivedAt + leftMs).toISOString() : null,
    pausedAt: isRunning ? null : (snapshotOfRound(reply, session)?.pausedAt ?? receivedAt),
    sessionId: session.id,
    taskId: session.task_id,
    bookId: session.book_id,
    bookRef: session.book_ref,
    bookLabel: session.book_label,
    topicId: session.topic_id,
    topicLabel: session.topic_label,
  }
}

/**
 * Returns the event that dates a running round by the server's clock, if this device's slow clock has dated it too
 * early. Another device would otherwise take the round over too far on, and end it at once with minutes never studied.
 */
export function redatingOfRound(local: TimerState, reply: StudyBootstrap, receivedAt: number): OutboxEvent | null {
  const session = openSession(reply)
  if (session?.status !== 'running' || session.id !== local.sessionId || local.status !== 'running') return null
  // Only the device that made the round's last change knows better than the server.
  if (isTakenOver(local) || snapshotOfRound(reply, session)?.updatedAt !== local.updatedAt) return null
  // After the clock was set back, the next tick corrects the device's own count first.
  if (secondsBeforeSetBack(local, receivedAt) !== null) return null
  const elapsedSeconds = timerElapsedSeconds(local, receivedAt)
  if (session.elapsed_seconds - elapsedSeconds <= toleratedLeadSeconds) return null
  const at = Date.parse(reply.server_time)
  const ends_at = new Date(at + 1000 * (local.durationSeconds - elapsedSeconds)).toISOString()
  const payload = { elapsed_seconds: elapsedSeconds, at: reply.server_time, ends_at }
  return { ...makeOutboxEvent('focus.resume', session.id, payload, at), isAutomatic: true }
}
