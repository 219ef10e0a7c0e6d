import { isOvertaken } from '@/study/data/overtaken'
import type { ActiveSession, StudyBootstrap, SyncResult, TimerState } from '@/study/data/records'
import { createIdleTimer, stopwatchCapSeconds, timerBlocks } from '@/study/data/records'
import { callStudyDatabase, type StudyTransaction } from '@/study/data/studyConnection'
import { loadOfflineState, type OfflineSnapshot } from '@/study/data/studyDatabase'
import { normalizeTimer } from '@/study/data/timerEngine'

// Takes the server's record over. Whatever has an event that the server has not acknowledged keeps its local form,
// and what was deleted here stays deleted.

/** The types of the unsent events; null when the device already knows a later record. */
async function mergeRecords(transaction: StudyTransaction, reply: StudyBootstrap) {
  const tasks = transaction.objectStore('tasks')
  const meta = transaction.objectStore('meta')
  const preferences = transaction.objectStore('preferences')
  const [unsent, localTasks, localRoutines, localPreferences] = await Promise.all([
    transaction.objectStore('outbox').getAll(),
    tasks.getAll(),
    meta.get('routines'),
    preferences.get('preferences'),
  ])
  if (isOvertaken(reply.server_time, localRoutines?.server_time)) return null
  const unsentIds = new Set(unsent.map(event => event.entity_id))
  const unsentTypes = new Set(unsent.map(event => event.type))

  const arrived = new Set(reply.tasks.map(task => task.id))
  const local = new Map(localTasks.map(task => [task.id, JSON.stringify(task)]))
  const gone = localTasks.filter(task => !arrived.has(task.id) && !unsentIds.has(task.id))
  const changed = reply.tasks.filter(task => !unsentIds.has(task.id) && local.get(task.id) !== JSON.stringify(task))

  const routines = [
    ...reply.routines.filter(routine => !unsentIds.has(routine.id)),
    ...(localRoutines?.items ?? []).filter(routine => unsentIds.has(routine.id)),
  ]

  const settings = localPreferences && unsentTypes.has('preferences.update') ? localPreferences : reply.preferences
  const look = localPreferences && unsentTypes.has('avatar.update') ? localPreferences : reply.preferences

  await Promise.all([
    ...gone.map(task => tasks.delete(task.id)),
    ...changed.map(task => tasks.put(task)),
    meta.put({ key: 'routines', items: routines, server_time: reply.server_time }),
    preferences.put({ ...settings, avatar: look.avatar, id: 'preferences' }),
  ])
  return unsentTypes
}

async function takeAcknowledged(transaction: StudyTransaction, ids: readonly string[]) {
  const outbox = transaction.objectStore('outbox')
  const sessions = transaction.objectStore('sessions')
  const events = await Promise.all(ids.map(id => outbox.get(id)))
  const rounds = await Promise.all(
    events.flatMap(event => (event?.type === 'focus.complete' ? sessions.get(event.entity_id) : [])),
  )
  await Promise.all([
    ...ids.map(id => outbox.delete(id)),
    ...rounds.flatMap(round =>
      round && ids.includes(round.syncEventId) ? sessions.put({ ...round, synced: true }) : [],
    ),
  ])
}

async function mergeReply(reply: StudyBootstrap, acknowledged: readonly string[], receivedAt: number) {
  const stores = ['tasks', 'meta', 'sessions', 'preferences', 'timer', 'outbox'] as const
  try {
    await callStudyDatabase([...stores], 'readwrite', async transaction => {
      await takeAcknowledged(transaction, acknowledged)
      const unsent = await mergeRecords(transaction, reply)
      if (!unsent && !acknowledged.length) throw new Error('A later record has been merged')
      if (!unsent || [...unsent].some(type => type.startsWith('focus.') || type === 'timer.snapshot')) return
      const timers = transaction.objectStore('timer')
      const stored = await timers.get('timer')
      const timer = mergeTimer(stored ? normalizeTimer(stored) : null, reply, receivedAt)
      if (timer) await timers.put(timer)
    })
  } catch {
    return null
  }
  return loadOfflineState()
}

/** The reloaded data, or null when nothing was merged. */
export const applySyncResult = (reply: SyncResult): Promise<OfflineSnapshot | null> =>
  mergeReply(reply, reply.acked_event_ids, Date.now())

/** The reloaded data, or null when nothing was merged. Give the instant at which an older reply arrived. */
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
  // This device knows its own round to the second, by its own clock.
  if (isLocalRound && !(newer && newer.updatedAt > local.updatedAt)) return null

  return {
    ...timerOfSession(session, reply, receivedAt),
    completedFocuses: sent?.completedFocuses ?? local?.completedFocuses ?? 0,
    updatedAt: Math.max(receivedAt, (local?.updatedAt ?? 0) + 1),
  }
}

function timerOfSession(session: ActiveSession, reply: StudyBootstrap, receivedAt: number): TimerState {
  const isRunning = session.status === 'running'
  const isStopwatch = session.mode === 'stopwatch'
  const durationSeconds = isStopwatch ? stopwatchCapSeconds : session.planned_seconds
  const end = new Date(receivedAt + 1000 * (durationSeconds - session.elapsed_seconds)).toISOString()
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
    endsAt: isRunning ? (!isStopwatch && session.ends_at) || end : null,
    sessionId: session.id,
    taskId: session.task_id,
    bookId: session.book_id,
    bookRef: session.book_ref,
    bookLabel: session.book_label,
    topicId: session.topic_id,
    topicLabel: session.topic_label,
  }
}
