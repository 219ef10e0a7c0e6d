import { readText, writeText } from '@/core/storage/localStore'
import { makeOutboxEvent, type OutboxEvent } from '../records/outboxEvent'
import { stopwatchCapSeconds } from '../records/preferences'
import type { StudyBootstrap } from '../records/replies'
import { type ActiveSession, createIdleTimer, type TimerState, timerBlocks } from '../records/timer'
import { finishedRound, interruptedRound } from '../timer/finishedRound'
import { secondsBeforeSetBack } from '../timer/lastLook'
import { beginWith, type Rounds, recount } from '../timer/recount'
import { isRoundOn, isTakenOver } from '../timer/sharedRound'
import { startEvent } from '../timer/timerActions'
import {
  enterTimerPhase,
  isOldBreak,
  isTimerDue,
  leaveBreak,
  missedCheckin,
  normalizeTimer,
  studiedUntil,
  timerElapsedSeconds,
} from '../timer/timerEngine'

// This module compares the device's timer with what the server says. `sharedRound` states the rule that it follows.

/** The server's count may lead this device's by so much without harm. */
const toleratedLeadSeconds = 60

export const isTimerEvent = ({ type }: OutboxEvent) => type.startsWith('focus.') || type === 'timer.snapshot'

export const openSession = ({ active_session: session }: StudyBootstrap) =>
  session?.status === 'running' || session?.status === 'paused' ? session : null

const snapshotOf = (reply: StudyBootstrap) => (reply.timer_snapshot ? normalizeTimer(reply.timer_snapshot) : null)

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
function isChangedElsewhere(copy: TimerState, reply: StudyBootstrap, session: ActiveSession) {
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

function timerOfSession(session: ActiveSession, reply: StudyBootstrap, receivedAt: number): TimerState {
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

const isSnapshot = ({ type }: OutboxEvent) => type === 'timer.snapshot'

// The version of the timer that this device has sent last. The server may have taken it, even if no answer came.
const sentKey = 'study.timer.sent'

/** Notes the timer that is being sent with these events, so that `settleApart` can tell it from another device's. */
export function noteSentTimer(events: readonly OutboxEvent[]) {
  const snapshot = events.findLast(isSnapshot)
  if (snapshot) writeText(sentKey, String(snapshot.payload.updatedAt))
}

/** Returns true if the server's data still shows this timer, so that no other device has changed the round since. */
function isAsShown(timer: TimerState, reply: StudyBootstrap) {
  const session = openSession(reply)
  if (!session || !isRoundOn(timer)) return !session && !isRoundOn(timer)
  return session.id === timer.sessionId && !isChangedElsewhere(timer, reply, session)
}

/** Returns the events that must be settled: the server doesn't have them, and may have heard of another device since. */
function findUnheard(events: readonly OutboxEvent[], reply: StudyBootstrap) {
  const newest = snapshotOf(reply)
  const sentVersion = Number(readText(sentKey))
  const findVersion = (version?: number) => events.find(one => isSnapshot(one) && one.payload.updatedAt === version)
  // If only an answer was lost, the server's data already shows what was done here.
  const isOwn =
    newest && (findVersion(newest.updatedAt) || (newest.updatedAt === sentVersion && isAsShown(newest, reply)))
  if (isOwn) return []
  // A resume is only sent right after the server was heard. So if another device has changed the timer since, the server
  // most likely has the resume, which must not be settled again. Other events may have been sent on a dead line.
  const sentAt = (newest && newest.updatedAt > sentVersion && findVersion(sentVersion)?.createdAt) || 0
  const isResumeSent = events.some(({ type, createdAt }) => type === 'focus.resume' && createdAt < sentAt)
  return events.filter(event => !isSnapshot(event) && (!isResumeSent || event.createdAt > sentAt))
}

/** Settles what was done on this device while it didn't hear the server. `sharedRound` states the rule. */
export function settleApart(local: Rounds, reply: StudyBootstrap, receivedAt: number): Rounds {
  const unheard = findUnheard(local.events, reply)
  // Only the first round can be known to others. This device has begun the later ones itself.
  const ofRound = unheard.filter(({ entity_id }) => entity_id === unheard[0]!.entity_id)
  if (!ofRound.length) return local
  const session = openSession(reply)
  const open = session && timerOfSession(session, reply, receivedAt)
  return withEndOfOpen(settleRound(ofRound, local, open, receivedAt), open, receivedAt)
}

function settleRound(
  ofRound: readonly OutboxEvent[],
  local: Rounds,
  open: TimerState | null,
  receivedAt: number,
): Rounds {
  const id = ofRound[0]!.entity_id
  const press = ofRound.find(({ isAutomatic }) => !isAutomatic)
  if (open?.sessionId !== id) {
    if (press?.type === 'focus.resume' || press?.type === 'focus.checkin') {
      return beginWith(press, timerAfter(press, local), local, receivedAt)
    }
    // The round was begun here, or is over. The server ignores a second end, but must not get an outdated timer.
    const isOutdated = isRoundOn(local.timer) && local.timer.sessionId === id && ofRound[0]!.type !== 'focus.start'
    return isOutdated ? { ...local, events: [] } : local
  }
  // The device has stopped the round by itself, or only dated it again. The server now says whether a stop was right.
  if (!press) return isTimerDue(open, receivedAt) || ofRound[0]!.type === 'focus.resume' ? local : takeBack(id, local)

  const shownSeconds = shownAt(press, local)
  const moreSeconds = countedAt(press, shownSeconds, open, receivedAt) - shownSeconds
  const settled = moreSeconds ? recount(press, moreSeconds, open, local, receivedAt) : local
  // A check-in that was confirmed here was missed elsewhere, so that the round has stopped there.
  const isStopped = open.checkinMissed && ofRound.at(-1)!.type === 'focus.checkin'
  if (!isStopped) return settled
  const running = { ...settled.timer, elapsedSeconds: timerElapsedSeconds(settled.timer, receivedAt) }
  return { ...settled, events: [...settled.events, startEvent(running, false, receivedAt)] }
}

/** Forgets that the device has stopped the round by itself. If it has begun no other one, the server's timer comes back. */
function takeBack(id: string, { timer, sessions, events }: Rounds): Rounds {
  const others = events.filter(({ entity_id }) => entity_id !== id)
  const isLast = others.every(isSnapshot)
  return {
    timer: isLast ? { ...timer, sessionId: null, finalizedSessionId: null } : timer,
    sessions: sessions.filter(session => session.id !== id),
    events: isLast ? [] : others,
  }
}

/** Returns the timer as the press has left it. */
function timerAfter(press: OutboxEvent, { timer, events }: Rounds) {
  const snapshot = events.find(event => isSnapshot(event) && event.createdAt > press.createdAt)
  return snapshot ? normalizeTimer(snapshot.payload) : timer
}

/** Returns what the round showed on this device when the student pressed. */
const shownAt = (press: OutboxEvent, local: Rounds) =>
  Number(press.payload.elapsed_seconds ?? timerElapsedSeconds(timerAfter(press, local), press.createdAt))

/** Returns what the open round had counted at an earlier moment of this device's clock. */
function countAt(at: number, open: TimerState, receivedAt: number) {
  const sinceSeconds = open.status === 'running' ? Math.round((receivedAt - at) / 1000) : 0
  return missedCheckin(open, at)?.boundary ?? Math.max(0, open.elapsedSeconds - sinceSeconds)
}

/** Returns what the open round had really counted when the student pressed. */
function countedAt(press: OutboxEvent, shownSeconds: number, open: TimerState, receivedAt: number) {
  const heard = countAt(Math.min(press.createdAt, receivedAt), open, receivedAt)
  const isStop = press.type === 'focus.pause' || press.type === 'focus.complete'
  // If it stands elsewhere, it merely ran on here. Otherwise this device can only have missed some time.
  const hasRunOn = open.status === 'paused' && (isStop || !open.checkinMissed)
  const counted = hasRunOn ? heard : Math.max(shownSeconds, heard)
  if (press.type === 'focus.resume') return counted
  // It may also have run on elsewhere after the press.
  if (press.type !== 'focus.complete') return Math.min(counted, shownSeconds)
  // An end is dated by when the round came to a stand here.
  return Math.min(counted, shownSeconds + Math.round((press.createdAt - Date.parse(press.occurred_at)) / 1000))
}

/** Ends the open round if a later one is about to be sent. The server would close it and forget its minutes. */
function withEndOfOpen(local: Rounds, open: TimerState | null, receivedAt: number): Rounds {
  const { events } = local
  const start = events.find(({ type }) => type === 'focus.start')
  const isEnded = events.some(({ entity_id }) => entity_id === open?.sessionId)
  if (!open || !start || isEnded || Date.parse(open.startedAt!) > Date.parse(start.occurred_at)) return local
  const seconds = countAt(start.createdAt, open, receivedAt)
  const { event } = finishedRound(open, open.sessionId!, seconds, studiedUntil(open, start.createdAt))
  return { ...local, events: [...events, event] }
}
