import { StorageBusyError } from '@/core/storage/sharedDatabase'
import { makeTimerSnapshot, type OutboxEvent } from '../records/outboxEvent'
import { repairStoredPreferences, type StudyPreferences, settingsOf } from '../records/preferences'
import { completeStoredTask, type StudyRoutine, type StudyTask } from '../records/tasks'
import type { FocusSession, TimerState } from '../records/timer'
import { normalizeTimer } from '../timer/timerEngine'
import { type OfflineSnapshot, readDevice, rememberLists } from './deviceRecord'
import { announceStudyWrite } from './studyChannel'
import { callStudyDatabase, type StudyTransaction } from './studyConnection'
import { studyWriteQueue } from './writeQueue'

// This module reads and writes the student's data on the device. A record and its outbox event are always written in
// one transaction, so that neither is ever stored without the other.

async function readOfflineState(): Promise<OfflineSnapshot> {
  const { snapshot, meta } = await callStudyDatabase(
    ['tasks', 'meta', 'sessions', 'preferences', 'timer', 'outbox'],
    'readonly',
    transaction => readDevice(transaction),
  )
  rememberLists(snapshot, meta?.merge)
  return snapshot
}

const busyOrNull = (error: unknown) => (error instanceof StorageBusyError ? 'busy' : null)

export function loadOfflineStateOrBusy(): Promise<OfflineSnapshot | 'busy' | null> {
  return readOfflineState().catch(busyOrNull)
}

export function loadOfflineState(): Promise<OfflineSnapshot | null> {
  return readOfflineState().catch(() => null)
}

interface StoredTimer {
  timer: TimerState | null
  /** The task that the timer's `taskId` refers to, if it exists. */
  task: StudyTask | null
}

/** Reads only the timer and its task, which is fast enough to do before every timer change, however much is stored. */
export function loadStoredTimer(limitMs?: number): Promise<StoredTimer | 'busy' | null> {
  const read = callStudyDatabase(
    ['timer', 'tasks'],
    'readonly',
    async transaction => {
      const timer = await transaction.objectStore('timer').get('timer')
      const task = timer?.taskId ? await transaction.objectStore('tasks').get(timer.taskId) : undefined
      return { timer: timer ? normalizeTimer(timer) : null, task: task ? completeStoredTask(task) : null }
    },
    limitMs,
  )
  return read.catch(busyOrNull)
}

export async function loadStoredTask(id: string, limitMs?: number): Promise<StudyTask | null> {
  const read = callStudyDatabase(
    ['tasks'],
    'readonly',
    transaction => transaction.objectStore('tasks').get(id),
    limitMs,
  )
  const task = await read.catch(() => undefined)
  return task ? completeStoredTask(task) : null
}

/** Returns the oldest events first. It throws on failure, which must not be mistaken for an empty outbox. */
export function readOutbox(limit = 100): Promise<OutboxEvent[]> {
  return callStudyDatabase(['outbox'], 'readonly', transaction =>
    transaction.objectStore('outbox').index('createdAt').getAll(null, limit),
  )
}

/** Returns the server's time of the data on the device, which any window may have merged. */
export function readServerTime(): Promise<string | undefined> {
  return callStudyDatabase(['meta'], 'readonly', async transaction => {
    const meta = await transaction.objectStore('meta').get('routines')
    return meta?.server_time
  })
}

/**
 * Adds events to the end of the outbox. Their own times can't be trusted for that: an earlier page or another window
 * may have queued events that are dated ahead of this device's clock.
 */
export async function putEvents(transaction: StudyTransaction, events: readonly OutboxEvent[]) {
  const outbox = transaction.objectStore('outbox')
  let last = (await outbox.index('createdAt').openKeyCursor(null, 'prev'))?.key ?? 0
  for (const event of events) {
    // The native timer offers an event again if it missed the acknowledgement. The event then keeps its place.
    if (await outbox.getKey(event.id)) continue
    last = Math.max(event.createdAt || 0, last + 1)
    await outbox.put({ ...event, createdAt: last })
  }
}

/** A write that had to wait must not bring back an older timer. */
async function putTimerIfNewest(transaction: StudyTransaction, timer: TimerState) {
  const stored = await transaction.objectStore('timer').get('timer')
  if (!stored || stored.updatedAt <= timer.updatedAt) await transaction.objectStore('timer').put(timer)
}

const write = (job: () => Promise<unknown>, durable = false) => studyWriteQueue.run(job, durable)

const writeAnnounced = (job: () => Promise<unknown>, durable = false) =>
  write(() => job().then(announceStudyWrite), durable)

/** Stores all of the tasks or none. */
export function storeTasks(tasks: readonly StudyTask[], events: readonly OutboxEvent[]) {
  return writeAnnounced(() =>
    callStudyDatabase(['tasks', 'outbox'], 'readwrite', transaction =>
      Promise.all([...tasks.map(task => transaction.objectStore('tasks').put(task)), putEvents(transaction, events)]),
    ),
  )
}

async function changeRoutines(transaction: StudyTransaction, change: (routines: StudyRoutine[]) => StudyRoutine[]) {
  const meta = transaction.objectStore('meta')
  const stored = await meta.get('routines')
  await meta.put({ ...stored, key: 'routines', items: change(stored?.items ?? []) })
}

/**
 * Removes all of the tasks or none. If the timer refers to one of them, pass a `timer` without that reference. It is
 * stored in the same transaction, and so is the removal of the tasks' routine.
 */
export function removeTasks(
  taskIds: readonly string[],
  events: readonly OutboxEvent[],
  timer?: TimerState,
  routineId?: string,
) {
  return writeAnnounced(() =>
    callStudyDatabase(['tasks', 'outbox', 'timer', 'meta'], 'readwrite', transaction =>
      Promise.all([
        ...taskIds.map(id => transaction.objectStore('tasks').delete(id)),
        putEvents(transaction, events),
        timer && putTimerIfNewest(transaction, timer),
        routineId && changeRoutines(transaction, routines => routines.filter(({ id }) => id !== routineId)),
      ]),
    ),
  )
}

export function storeRoutine(routine: StudyRoutine, event: OutboxEvent) {
  return writeAnnounced(() =>
    callStudyDatabase(['meta', 'outbox'], 'readwrite', transaction =>
      Promise.all([
        changeRoutines(transaction, routines => [...routines.filter(({ id }) => id !== routine.id), routine]),
        putEvents(transaction, [event]),
      ]),
    ),
  )
}

/**
 * Lays a change over the stored preferences. The server takes the settings only as a whole, so a `preferences.update`
 * is filled up with the others. On a device that has never heard the server those would be mere defaults: there the
 * event keeps only what was changed, and the first merge completes it.
 */
export function storePreferences(change: Partial<StudyPreferences>, event: OutboxEvent) {
  return writeAnnounced(() =>
    callStudyDatabase(['preferences', 'meta', 'outbox'], 'readwrite', async transaction => {
      const store = transaction.objectStore('preferences')
      const [stored, meta] = await Promise.all([
        store.get('preferences'),
        transaction.objectStore('meta').get('routines'),
      ])
      const preferences = { ...repairStoredPreferences({ ...stored }), ...change }
      const isFilledUp = event.type === 'preferences.update' && meta?.server_time
      await store.put({ ...preferences, id: 'preferences' })
      await putEvents(transaction, [isFilledUp ? { ...event, payload: settingsOf(preferences) } : event])
    }),
  )
}

/**
 * Stores the timer together with its event. `session` is the round that the event completes. If that round is already
 * stored, neither it nor the event is written again, so that no round is counted twice.
 */
export function storeTimer(timer: TimerState, event?: OutboxEvent, session?: FocusSession) {
  return storeTimerEvents(timer, event ? [event] : [], session ? [session] : [], false)
}

/**
 * Stores the state and the events of the native timer. Unlike other writes, it resolves to true only after the commit,
 * because the native timer is then told to delete its own copy of the events.
 */
export function storeNativeTimerEvents(timer: TimerState, events: OutboxEvent[], sessions: FocusSession[]) {
  return storeTimerEvents(timer, events, sessions, true)
}

function storeTimerEvents(timer: TimerState, events: OutboxEvent[], sessions: FocusSession[], durable: boolean) {
  const snapshot = makeTimerSnapshot(timer)
  return writeAnnounced(
    () =>
      callStudyDatabase(['timer', 'outbox', 'sessions'], 'readwrite', async transaction => {
        const rounds = transaction.objectStore('sessions')
        const [stored, ...completed] = await Promise.all([
          transaction.objectStore('timer').get('timer'),
          ...sessions.map(session => rounds.get(session.id)),
        ])
        const done = new Set(sessions.filter((_, index) => completed[index]).map(session => session.syncEventId))
        const isStillOn = stored?.phase === 'focus' && sessions.some(session => session.id === stored.sessionId)
        // Another window has already finished this round and moved the timer on, so this write is dropped. A durable
        // write goes on without the duplicate, because it may carry other events that must not be lost.
        if (done.size && !durable && !isStillOn) return
        await Promise.all([
          putTimerIfNewest(transaction, timer),
          putEvents(transaction, [...events.filter(event => !done.has(event.id)), snapshot]),
          ...sessions.filter(session => !done.has(session.syncEventId)).map(session => rounds.put(session)),
        ])
      }),
    durable,
  )
}

export function queueOutboxEvent(event: OutboxEvent) {
  return writeAnnounced(() =>
    callStudyDatabase(['outbox'], 'readwrite', transaction => putEvents(transaction, [event])),
  )
}
