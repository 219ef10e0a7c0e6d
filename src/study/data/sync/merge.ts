import { randomId } from '@/core/randomId'
import { type OfflineSnapshot, readDevice, rememberLists } from '../device/deviceRecord'
import { callStudyDatabase, type StudyTransaction } from '../device/studyConnection'
import { stopwatchCapSeconds } from '../records/preferences'
import type { StudyBootstrap, SyncResult } from '../records/replies'
import type { StudyRoutine, StudyTask } from '../records/tasks'
import type { ActiveSession, TimerState } from '../records/timer'
import { createIdleTimer, timerBlocks } from '../records/timer'
import { byId, keepUnchanged } from '../records/unchanged'
import { normalizeTimer } from '../timer/timerEngine'
import { isOvertaken } from './overtaken'

// This module merges the server's study data into the device's database. The server's version wins, except for records
// that still have an unacknowledged event in the outbox: those keep their local version, and if they were deleted here
// they stay deleted.

/** The entity ids and the types of the events that are still in the outbox. */
interface Unsent {
  ids: ReadonlySet<string>
  types: ReadonlySet<string>
}

/** Takes each record from the server, unless it has an unsent event. Then the local record is kept, if there is one. */
const mergeList = <T extends StudyTask | StudyRoutine>(local: T[], arrived: readonly T[], { ids }: Unsent) =>
  keepUnchanged(local, [...arrived.filter(({ id }) => !ids.has(id)), ...local.filter(({ id }) => ids.has(id))])

function mergePreferences(
  { preferences: local }: OfflineSnapshot,
  arrived: StudyBootstrap['preferences'],
  unsent: Unsent,
) {
  const settings = local && unsent.types.has('preferences.update') ? local : arrived
  const look = local && unsent.types.has('avatar.update') ? local : arrived
  return { ...settings, avatar: look.avatar }
}

function mergeSnapshot(
  local: OfflineSnapshot,
  reply: StudyBootstrap,
  unsent: Unsent,
  receivedAt: number,
): OfflineSnapshot {
  const isTimerUnsent = [...unsent.types].some(type => type.startsWith('focus.') || type === 'timer.snapshot')
  return {
    ...local,
    tasks: mergeList(local.tasks, reply.tasks, unsent),
    routines: mergeList(local.routines, reply.routines, unsent),
    preferences: mergePreferences(local, reply.preferences, unsent),
    timer: (!isTimerUnsent && mergeTimer(local.timer, reply, receivedAt)) || local.timer,
  }
}

async function writeChanges(transaction: StudyTransaction, local: OfflineSnapshot, merged: OfflineSnapshot) {
  const tasks = transaction.objectStore('tasks')
  const [before, after] = [byId(local.tasks), byId(merged.tasks)]
  await Promise.all([
    ...local.tasks.filter(task => !after.has(task.id)).map(task => tasks.delete(task.id)),
    ...merged.tasks.filter(task => before.get(task.id) !== task).map(task => tasks.put(task)),
    merged.preferences && transaction.objectStore('preferences').put({ ...merged.preferences, id: 'preferences' }),
    merged.timer && merged.timer !== local.timer && transaction.objectStore('timer').put(merged.timer),
  ])
}

/** Deletes the acknowledged events from the outbox, marks the rounds they completed as synced, and returns them. */
async function takeAcknowledged(transaction: StudyTransaction, ids: readonly string[], receivedAt: number) {
  const outbox = transaction.objectStore('outbox')
  const sessions = transaction.objectStore('sessions')
  const events = (await Promise.all(ids.map(id => outbox.get(id)))).filter(event => event !== undefined)
  const completions = events.filter(event => event.type === 'focus.complete')
  const rounds = await Promise.all(completions.map(event => sessions.get(event.entity_id)))
  await Promise.all([
    ...events.map(event => outbox.delete(event.id)),
    ...rounds.flatMap(round =>
      round && ids.includes(round.syncEventId) ? sessions.put({ ...round, synced: true, syncedAt: receivedAt }) : [],
    ),
  ])
  return events
}

async function mergeReply(
  reply: StudyBootstrap,
  acknowledged: readonly string[],
  receivedAt: number,
): Promise<OfflineSnapshot | null> {
  const stores = ['tasks', 'meta', 'sessions', 'preferences', 'timer', 'outbox'] as const
  // Every merge stores a new id, which tells other windows that their cached lists are outdated (see `readDevice`).
  const merge = randomId()
  try {
    const merged = await callStudyDatabase([...stores], 'readwrite', async transaction => {
      const settled = await takeAcknowledged(transaction, acknowledged, receivedAt)
      const { snapshot: local, unsent, meta } = await readDevice(transaction, settled)
      // A newer response may already have been merged, perhaps by another window. The data of this one is then ignored,
      // but its acknowledgements are still applied.
      const isLate = isOvertaken(reply.server_time, meta?.server_time)
      if (isLate && !settled.length) throw new Error('A later record has been merged')
      const known = {
        ids: new Set(unsent.map(event => event.entity_id)),
        types: new Set(unsent.map(({ type }) => type)),
      }
      const merged = isLate ? local : mergeSnapshot(local, reply, known, receivedAt)
      const server_time = isLate ? meta?.server_time : reply.server_time
      await transaction.objectStore('meta').put({ key: 'routines', items: merged.routines, server_time, merge })
      await writeChanges(transaction, local, merged)
      return merged
    })
    rememberLists(merged, merge)
    return merged
  } catch {
    return null
  }
}

/**
 * Merges a sync response and removes the events it acknowledges from the outbox. Returns the device's data after the
 * merge, or null if nothing was written because the database failed or was busy, or the response was stale.
 */
export const applySyncResult = (reply: SyncResult): Promise<OfflineSnapshot | null> =>
  mergeReply(reply, reply.acked_event_ids, Date.now())

/**
 * Merges a bootstrap response, which acknowledges no events, and returns the same as `applySyncResult`. For a cached
 * response pass the time it arrived, because the remaining time of a running round is counted from then.
 */
export const applyBootstrap = (reply: StudyBootstrap, receivedAt = Date.now()): Promise<OfflineSnapshot | null> =>
  mergeReply(reply, [], receivedAt)

/**
 * Returns the timer that should replace the local one, or null to keep the local one. A round that the server reports
 * as running or paused wins over the server's timer snapshot, unless this device has already finished that round.
 */
export function mergeTimer(local: TimerState | null, reply: StudyBootstrap, receivedAt: number): TimerState | null {
  const sent = reply.timer_snapshot ? normalizeTimer(reply.timer_snapshot) : null
  const newer = sent && (!local || sent.updatedAt >= local.updatedAt) ? sent : null

  const session = reply.active_session
  const isGoingOn = session?.status === 'running' || session?.status === 'paused'
  const isFinishedHere =
    session?.id === local?.finalizedSessionId || (local?.phase !== 'focus' && session?.id === local?.sessionId)
  if (!session || !isGoingOn || isFinishedHere) return newer

  const isLocalRound = local?.sessionId === session.id && local.phase === 'focus' && local.status === session.status
  const isChangedElsewhere = newer?.sessionId === session.id && newer.updatedAt > (local?.updatedAt ?? 0)
  // The local timer is more exact for its own round, because it was measured on this device's clock.
  if (isLocalRound && !isChangedElsewhere) return null

  return {
    ...timerOfSession(session, reply, receivedAt),
    completedFocuses: sent?.completedFocuses ?? local?.completedFocuses ?? 0,
    // This must not be older than the server's snapshot either. Otherwise every later response would look like a change
    // from another device, and the timer would be replaced again.
    updatedAt: Math.max(receivedAt, (local?.updatedAt ?? 0) + 1, sent?.updatedAt ?? 0),
  }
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
    checkedBlocks: session.checked_blocks,
    startedAt: session.started_at,
    segmentStartedAt: isRunning ? new Date(receivedAt).toISOString() : null,
    endsAt: isRunning ? new Date(receivedAt + leftMs).toISOString() : null,
    sessionId: session.id,
    taskId: session.task_id,
    bookId: session.book_id,
    bookRef: session.book_ref,
    bookLabel: session.book_label,
    topicId: session.topic_id,
    topicLabel: session.topic_label,
  }
}
