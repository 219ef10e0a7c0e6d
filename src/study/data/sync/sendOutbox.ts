import type { QueryClient } from '@tanstack/react-query'
import { apiFetch } from '@/core/api/apiFetch'
import { isOwnerSignedIn, whenSessionClaimed } from '@/core/owner/accountOwner'
import { wait } from '@/core/time/wait'
import { applyRewards } from '@/economy/rewards'
import { readOutbox, readServerTime } from '../device/studyDatabase'
import { studyWriteQueue } from '../device/writeQueue'
import type { OutboxEvent } from '../records/outboxEvent'
import { syncResultSchema } from '../records/replies'
import type { TimerState } from '../records/timer'
import { takeStoredTimer, useStudyStore } from '../store/studyStore'
import { finishTimerPhase } from '../timer/finishPhase'
import { isTimerDue } from '../timer/timerEngine'
import { fetchStudyBootstrap } from './bootstrapQuery'
import { applySyncResult, isLookUpdate, isPartialUpdate } from './merge'
import { isRoundKnown, openSession } from './mergeTimer'
import { presenceQueryKey } from './presenceQueryKey'
import { engineClient, pullReply, showReply } from './pullReply'
import { noteSentTimer } from './settleApart'
import { withStudySyncLock } from './syncLock'

// This module sends the device's changes to the server. An event is only removed from the outbox after the server has
// acknowledged it.

const read = useStudyStore.getState

export const isPageHidden = () => document.hidden

let flushing: Promise<void> | null = null
/** A flush was asked for during the running one, which may have read the outbox before that caller's write. */
let isAskedAgain = false
/**
 * The ids of the events that the answer to the last batch was merged with. They are sent at once, without another
 * question. It is undefined if the answer isn't the newest thing that has happened.
 */
let answered: Set<string> | undefined
let failures = 0
let retry: ReturnType<typeof setTimeout> | undefined

/**
 * Sends the oldest batch of outbox events and schedules the next batch if more remain. Resolves when this batch is done
 * and never rejects: a failure schedules a retry while the device is online. Concurrent calls share one flush, and a
 * hidden page starts none.
 */
export function flushStudyOutbox(client = engineClient): Promise<void> {
  if (flushing || !isPageHidden()) return flushInAnyCase(client)
  answered = undefined
  return Promise.resolve()
}

/** Works like `flushStudyOutbox`, but also while the page is hidden. */
export function flushInAnyCase(client = engineClient): Promise<void> {
  isAskedAgain = flushing !== null
  if (flushing) return flushing
  let isMoreLeft = false
  const send = async () => {
    await whenSessionClaimed()
    await withStudySyncLock(async () => {
      isMoreLeft = await sendOldestEvents(client)
    })
  }
  flushing = send().then(
    () => {
      flushing = null
      if (isMoreLeft || isAskedAgain) setTimeout(() => flushStudyOutbox(client))
    },
    () => {
      flushing = null
      retryLater(client)
    },
  )
  return flushing
}

/**
 * Sends one batch, and returns true if more events are waiting. It throws if the outbox got no shorter, so that the
 * next attempt comes after a pause.
 */
async function sendOldestEvents(client?: QueryClient): Promise<boolean> {
  const merged = answered
  answered = undefined
  if (!isOwnerSignedIn()) return false
  // The timer is read first. If a merge then removes a pause, the batch can't hold that pause beside the merged timer.
  await takeStoredTimer()
  const { timer } = read()
  let waiting = await readOutbox()
  // Another window may have sent some of them meanwhile, and newer events have moved up.
  let covered = waiting.filter(({ id }) => merged?.has(id)).length || undefined
  const isLate = isStartLate(timer, waiting)
  if (isLate) {
    const reply = await fetchStudyBootstrap()
    if (!isOwnerSignedIn()) return false
    // If the server knows the round, only the answer to its start was lost, and another device may have changed it. And
    // a round that was begun elsewhere may have cut this one short, which the merge of the next reply works out.
    if (!isRoundKnown(timer, reply) && !openSession(reply)) await finishTimerPhase(true)
    covered = undefined
    waiting = await readOutbox()
  }
  if (covered === undefined && needsReview(timer, waiting)) {
    const heardAt = await readServerTime()
    const reviewed = await pullReply(client)
    if (!isOwnerSignedIn()) return false
    // If a newer reply has come first, this one isn't merged. The newer one was, with the events that were waiting, so
    // there is no need to ask again. On a slow line, each further answer could be overtaken too.
    if (!reviewed && (await readServerTime()) === heardAt) throw new Error('The outbox could not be reviewed')
    // A merge may give an event a new id, but not another place.
    const places = new Set(waiting.map(({ createdAt }) => createdAt))
    waiting = await readOutbox()
    covered = reviewed?.pendingCount ?? waiting.filter(({ createdAt }) => places.has(createdAt)).length
  }
  // A change that was stored after the last merge may be based on older data.
  const events = waiting.slice(0, covered)
  // The round's time may have run out during the review.
  if (!isLate && isStartLate(read().timer, events)) return true
  if (!events.length) {
    read().setPendingCount(waiting.length)
    return waiting.length > 0
  }
  const sentAt = Date.now()
  noteSentTimer(events)
  const result = syncResultSchema.parse(
    await apiFetch('/api/v1/study/sync', {
      method: 'POST',
      body: { events: events.map(({ createdAt, before, repeats, isAutomatic, ...event }) => event) },
    }),
  )
  // The student may have signed out during the request. The reply must not refill the wiped device.
  if (!isOwnerSignedIn()) return false
  const { acked_event_ids, rewards, afarin, ...reply } = result
  applyRewards(rewards, afarin, sentAt)
  const snapshot = await applySyncResult(result)
  void showReply(reply, snapshot, client)
  void client?.invalidateQueries({ queryKey: presenceQueryKey })

  const acknowledged = new Set(acked_event_ids)
  if (!events.some(event => acknowledged.has(event.id))) throw new Error('The server acknowledges none of the events')
  if (!snapshot) throw new Error('The reply could not be merged')
  failures = 0
  cancelRetry()
  if (!snapshot.pendingCount) return false
  // The rest follows at once.
  answered = new Set((await readOutbox()).slice(0, snapshot.pendingCount).map(({ id }) => id))
  return true
}

/** What is younger than this is the student's latest act on any device. */
const freshMs = 2000

/** The student may have done something on another device before, or this device has acted by itself. */
const isDoubtful = ({ type, occurred_at }: OutboxEvent, timer: TimerState) =>
  type.startsWith('focus.') &&
  (type === 'focus.resume' || timer.checkinMissed || Date.now() - Date.parse(occurred_at) > freshMs)

/**
 * Returns true if the event carries fields that another device may have changed. Nobody else knows a new task yet, except
 * for a routine's task of a day, which has the same id on every device.
 */
const carriesOthers = (event: OutboxEvent) =>
  isPartialUpdate(event) ||
  isLookUpdate(event) ||
  (event.before !== undefined && (Object.keys(event.before).length > 0 || Boolean(event.payload.routine_id)))

/**
 * Returns true if the batch holds an event that could undo what the student did on another device. Merging the server's
 * data first completes or removes such events. That costs a call, which several changes in a row share.
 */
function needsReview(timer: TimerState, events: OutboxEvent[]) {
  return events.some(event => carriesOthers(event) || isDoubtful(event, timer))
}

/**
 * Returns true if the batch holds the start of a round whose time is up. The end must be sent with it. With the start
 * alone, the student's other devices would take the round over and ring for its end.
 */
const isStartLate = (timer: TimerState, events: OutboxEvent[]) =>
  isTimerDue(timer, Date.now()) &&
  events.some(({ type, entity_id }) => type === 'focus.start' && entity_id === timer.sessionId)

function retryLater(client?: QueryClient) {
  if (retry || !navigator.onLine) return
  const delayMs = Math.min(60_000, 1000 * 2 ** failures) * (0.75 + 0.5 * Math.random())
  failures = Math.min(failures + 1, 6)
  retry = setTimeout(() => {
    retry = undefined
    void flushStudyOutbox(client)
  }, Math.round(delayMs))
}

export function cancelRetry() {
  clearTimeout(retry)
  retry = undefined
}

const sendingLimitMs = 10_000

/**
 * Tries to send the whole outbox, such as before a sign-out wipes the device. It gives up when a flush makes no progress,
 * and stops waiting after `sendingLimitMs`.
 */
export async function sendAllStudyEvents() {
  const late = wait(sendingLimitMs)
  await Promise.race([late, sendWhileTaken()])
}

async function sendWhileTaken() {
  await studyWriteQueue.drained()
  for (let waiting = await readWaiting(); waiting.length; ) {
    // Sending must go on even if the page has been hidden meanwhile, because the wipe will delete what is left.
    await flushInAnyCase()
    const left = await readWaiting()
    if (left.length >= waiting.length) return
    waiting = left
  }
}

const readWaiting = () => readOutbox(1_000_000)

/** Tries once more to send the outbox, and returns how many changes are still unsent. */
export async function countUnsentStudyEvents(): Promise<number> {
  try {
    await sendAllStudyEvents()
    // A snapshot accompanies every timer change, so it is not counted as a change of its own.
    return (await readWaiting()).filter(event => event.type !== 'timer.snapshot').length
  } catch {
    // The outbox can't be read, so the count that this window has kept is the best there is.
    return read().pendingCount
  }
}
