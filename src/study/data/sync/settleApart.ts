import { readText, writeText } from '@/core/storage/localStore'
import type { OutboxEvent } from '../records/outboxEvent'
import type { StudyBootstrap } from '../records/replies'
import type { TimerState } from '../records/timer'
import { finishedRound } from '../timer/finishedRound'
import { beginWith, type Rounds, recount } from '../timer/recount'
import { isRoundOn } from '../timer/sharedRound'
import { startEvent } from '../timer/timerActions'
import { isTimerDue, missedCheckin, normalizeTimer, studiedUntil, timerElapsedSeconds } from '../timer/timerEngine'
import { isChangedElsewhere, openSession, snapshotOf, timerOfSession } from './mergeTimer'

// This module settles what was done with the timer on this device while it didn't hear the server. `sharedRound` states the
// rule that it follows.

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
