import { makeOutboxEvent, type OutboxEvent } from '../records/outboxEvent'
import { stopwatchCapSeconds } from '../records/preferences'
import type { StudyBootstrap } from '../records/replies'
import { type ActiveSession, createIdleTimer, type FocusSession, type TimerState, timerBlocks } from '../records/timer'
import { interruptedRound } from '../timer/finishedRound'
import { secondsBeforeSetBack } from '../timer/lastLook'
import { isRoundOn, isTakenOver } from '../timer/sharedRound'
import {
  enterTimerPhase,
  isOldBreak,
  leaveBreak,
  missedCheckin,
  normalizeTimer,
  rewardRounds,
  timerElapsedSeconds,
  timerRemainingSeconds,
  withTimerChange,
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
  return {
    ...timerOfSession(session, reply, receivedAt),
    checkedBlocks: Math.max(confirmedBlocks(reply, session), copy?.checkedBlocks ?? 0),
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

/** Returns true if a pause would take back one of `blocks` confirmed check-ins, of which its device knew fewer. */
const undoesCheckin = (pause: Pick<TimerState, 'elapsedSeconds' | 'checkedBlocks' | 'blockSeconds'>, blocks: number) =>
  pause.checkedBlocks < blocks && pause.elapsedSeconds <= blocks * pause.blockSeconds

/**
 * Returns the event that puts the round right again, if another device has paused it as missed at a check-in that was
 * confirmed here. That happens when this device was offline, so that the server could not tell the other one.
 */
export function correctionOfRound(local: TimerState, reply: StudyBootstrap, now: number): OutboxEvent | null {
  const session = openSession(reply)
  if (session?.status !== 'paused' || session.id !== local.sessionId || !isRoundOn(local)) return null
  const sent = snapshotOfRound(reply, session)
  const elapsedSeconds = session.elapsed_seconds
  const checkedBlocks = sent?.status === 'paused' && sent.elapsedSeconds === elapsedSeconds ? sent.checkedBlocks : 0
  const payload = { elapsed_seconds: timerElapsedSeconds(local, now), at: new Date(now).toISOString() }
  const isTurnedBack =
    elapsedSeconds < payload.elapsed_seconds &&
    undoesCheckin({ ...local, elapsedSeconds, checkedBlocks }, local.checkedBlocks)
  if (!isTurnedBack) return null
  return local.status === 'paused'
    ? makeOutboxEvent('focus.pause', session.id, payload, now)
    : makeOutboxEvent('focus.resume', session.id, { ...payload, ends_at: local.endsAt }, now)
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
  return makeOutboxEvent('focus.resume', session.id, payload, at)
}

/** Returns the unsent pause at which the timer stands, if the server knows its round. */
export function unsentPause(timer: TimerState, unsent: readonly OutboxEvent[]) {
  const ofRound = unsent.filter(event => event.entity_id === timer.sessionId)
  const last = ofRound.at(-1)
  const isKnown = !ofRound.some(event => event.type === 'focus.start')
  return isRoundOn(timer) && isKnown && last?.type === 'focus.pause' ? last : undefined
}

/**
 * Returns true if the student has paused the round on another device before it had run for so long. This device hadn't
 * heard of that, and has stopped the round by itself. What she did with the round here would still be unsent.
 */
function hasStoodSince(session: ActiveSession, elapsedSeconds: number, unsent: readonly OutboxEvent[]) {
  const own = ['focus.start', 'focus.resume', 'focus.checkin']
  const isOwn = unsent.some(({ type, entity_id }) => entity_id === session.id && own.includes(type))
  return session.status === 'paused' && session.elapsed_seconds < elapsedSeconds && !isOwn
}

/** Returns true if the device itself has stopped the round at a missed check-in. All other events are the student's own. */
const isMissed = ({ type, payload }: OutboxEvent, blockSeconds: number) =>
  type === 'focus.pause' && Number(payload.elapsed_seconds) > 0 && Number(payload.elapsed_seconds) % blockSeconds === 0

/** What an outdated copy of a round has led to, as it has to be instead. */
interface Correction {
  timer: TimerState | null
  events: OutboxEvent[]
  /** Changes this device's record of the round. */
  session: Partial<FocusSession>
}

/**
 * Corrects the unsent end of a round if this device had not heard what the student did with it on another one. If she had
 * paused it there, she may have studied less than this device has counted. If she went on there, she has studied more than
 * it had counted when it stood still.
 */
export function correctedEnd(
  timer: TimerState | null,
  unsent: readonly OutboxEvent[],
  reply: StudyBootstrap,
  receivedAt: number,
): Correction | null {
  const session = openSession(reply)
  const ofRound = unsent.filter(({ entity_id }) => entity_id === session?.id)
  const end = ofRound.find(({ type }) => type === 'focus.complete')
  if (!session || !end) return null
  const known = { ...timerOfSession(session, reply, receivedAt), checkedBlocks: confirmedBlocks(reply, session) }
  if (ofRound.some(event => event !== end && !isMissed(event, known.blockSeconds))) return null

  const seconds = Number(end.payload.elapsed_seconds)
  const isPaused = session.status === 'paused'
  const stoodStill = Date.parse(end.occurred_at) < end.createdAt - 10_000 && seconds < known.durationSeconds
  if (!isPaused && !stoodStill) return null
  const pausedAt = snapshotOfRound(reply, session)?.pausedAt ?? Date.parse(end.occurred_at)
  const endedAt = isPaused ? pausedAt : Math.min(end.createdAt, receivedAt)
  const missed = missedCheckin(known, endedAt)
  const knownSeconds = missed?.boundary ?? known.durationSeconds - timerRemainingSeconds(known, endedAt)
  // A phone often gets the right time together with its network. A running round is then reckoned from a wrong moment,
  // which must not take away what was studied here.
  const elapsedSeconds = isPaused ? knownSeconds : Math.max(knownSeconds, seconds)
  if (elapsedSeconds === seconds) return null
  const at = new Date(missed?.dueAt ?? endedAt).toISOString()
  const rounds = rewardRounds(known, elapsedSeconds)
  return {
    timer,
    events: [{ ...end, occurred_at: at, payload: { ...end.payload, elapsed_seconds: elapsedSeconds, at } }],
    session: { elapsedSeconds, completedAt: at, rounds, isFullPomodoro: rounds > 0 },
  }
}

/**
 * Corrects an unsent resume if the student had gone on with the round on another device and paused it there, of which this
 * one had not heard. What she studied there is added to all that she has done here since.
 */
export function correctedResume(
  timer: TimerState | null,
  unsent: readonly OutboxEvent[],
  reply: StudyBootstrap,
  receivedAt: number,
): Correction | null {
  const session = openSession(reply)
  const { blockSeconds } = timerBlocks(reply.focus_rules)
  const own = unsent.filter(event => event.entity_id === session?.id && !isMissed(event, blockSeconds))
  const resume = own[0]
  if (session?.status !== 'paused' || resume?.type !== 'focus.resume') return null
  // If only the answer was lost, the server's count is this device's own.
  const snapshot = snapshotOf(reply)?.updatedAt
  if (unsent.some(({ type, payload }) => type === 'timer.snapshot' && payload.updatedAt === snapshot)) return null
  const unheard = session.elapsed_seconds - Number(resume.payload.elapsed_seconds)
  if (unheard <= 0) return null

  const earlier = (instant: string) => new Date(Date.parse(instant) - 1000 * unheard).toISOString()
  const events = own.map(event => {
    const { elapsed_seconds, ends_at } = event.payload
    const more = elapsed_seconds === undefined ? {} : { elapsed_seconds: Number(elapsed_seconds) + unheard }
    return {
      ...event,
      payload: { ...event.payload, ...more, ...(ends_at ? { ends_at: earlier(String(ends_at)) } : {}) },
    }
  })
  const isOn = timer?.sessionId === session.id && isRoundOn(timer)
  const change = isOn && {
    elapsedSeconds: timer.elapsedSeconds + unheard,
    checkedBlocks: Math.max(timer.checkedBlocks, confirmedBlocks(reply, session)),
    endsAt: timer.endsAt && earlier(timer.endsAt),
  }
  const end = events.find(({ type }) => type === 'focus.complete')
  return {
    timer: change ? withTimerChange(timer, change, receivedAt) : timer,
    events,
    session: end ? { elapsedSeconds: Number(end.payload.elapsed_seconds) } : {},
  }
}

/**
 * Returns the events of an unsent pause that must not reach the server, because the student has meanwhile ended the
 * round or gone further in it on another device.
 */
export function outdatedPause(timer: TimerState, unsent: readonly OutboxEvent[], reply: StudyBootstrap): OutboxEvent[] {
  const pause = unsentPause(timer, unsent)
  if (!pause) return []
  const session = openSession(reply)
  const isOutdated =
    session?.id !== pause.entity_id ||
    (timer.checkinMissed && hasStoodSince(session, timer.elapsedSeconds, unsent)) ||
    undoesCheckin(timer, confirmedBlocks(reply, session)) ||
    // A missed check-in sets the time back on purpose.
    (!timer.checkinMissed && timer.elapsedSeconds < (snapshotOfRound(reply, session)?.elapsedSeconds ?? 0))
  if (!isOutdated) return []
  // Earlier pauses and resumes of the round are older still. A check-in can only add to it, so it is sent.
  return unsent.filter(({ type, entity_id, payload }) =>
    type === 'timer.snapshot'
      ? payload.sessionId === pause.entity_id
      : entity_id === pause.entity_id && type !== 'focus.checkin',
  )
}
