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

// Takes the server's record over. Whatever has an event that the server has not acknowledged keeps its local form,
// and what was deleted here stays deleted.

/** The events that the server lacks: whose records they are about, and of which types. */
interface Unsent {
  ids: ReadonlySet<string>
  types: ReadonlySet<string>
}

/** The server's records but for those with unsent events, and the local ones that have some. */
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

/** Takes the events out of the outbox and answers them. Their finished rounds are known to the server from now on. */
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
  const merge = randomId()
  try {
    const merged = await callStudyDatabase([...stores], 'readwrite', async transaction => {
      const settled = await takeAcknowledged(transaction, acknowledged, receivedAt)
      const { snapshot: local, unsent, meta } = await readDevice(transaction, settled)
      // The device already knows a later record.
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

/** The data as it now stands on the device, or null when nothing was merged. */
export const applySyncResult = (reply: SyncResult): Promise<OfflineSnapshot | null> =>
  mergeReply(reply, reply.acked_event_ids, Date.now())

/** The same for a record that was asked for. Give the instant at which an older reply arrived. */
export const applyBootstrap = (reply: StudyBootstrap, receivedAt = Date.now()): Promise<OfflineSnapshot | null> =>
  mergeReply(reply, [], receivedAt)

/** The timer to keep from now on, if it is another than the local one. */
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
  // This device knows its own round to the second, by its own clock.
  if (isLocalRound && !isChangedElsewhere) return null

  return {
    ...timerOfSession(session, reply, receivedAt),
    completedFocuses: sent?.completedFocuses ?? local?.completedFocuses ?? 0,
    // Also newer than the record that told of the change, or it would be taken over again with every answer.
    updatedAt: Math.max(receivedAt, (local?.updatedAt ?? 0) + 1, sent?.updatedAt ?? 0),
  }
}

function timerOfSession(session: ActiveSession, reply: StudyBootstrap, receivedAt: number): TimerState {
  const isRunning = session.status === 'running'
  const isStopwatch = session.mode === 'stopwatch'
  const durationSeconds = isStopwatch ? stopwatchCapSeconds : session.planned_seconds
  // By the device's clock; a round whose time ran out on a device that sleeps has its end in the past.
  const left =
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
    endsAt: isRunning ? new Date(receivedAt + left).toISOString() : null,
    sessionId: session.id,
    taskId: session.task_id,
    bookId: session.book_id,
    bookRef: session.book_ref,
    bookLabel: session.book_label,
    topicId: session.topic_id,
    topicLabel: session.topic_label,
  }
}
