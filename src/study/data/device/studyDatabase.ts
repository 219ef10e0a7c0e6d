import type { OutboxEvent } from '../records/outboxEvent'
import { makeTimerSnapshot } from '../records/outboxEvent'
import type { StudyPreferences } from '../records/preferences'
import { completeStoredTask, type StudyRoutine, type StudyTask } from '../records/tasks'
import type { FocusSession, TimerState } from '../records/timer'
import { normalizeTimer } from '../timer/timerEngine'
import { type OfflineSnapshot, readDevice, rememberLists } from './deviceRecord'
import { announceStudyWrite } from './studyChannel'
import { callStudyDatabase, StorageBusyError } from './studyConnection'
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

export interface StoredTimer {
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

/**
 * Returns the oldest events first. Throws a StorageBusyError if another window holds the database, so that the caller
 * can retry. After any other failure it returns an empty list.
 */
export async function readOutbox(limit = 100): Promise<OutboxEvent[]> {
  try {
    return await callStudyDatabase(['outbox'], 'readonly', transaction =>
      transaction.objectStore('outbox').index('createdAt').getAll(null, limit),
    )
  } catch (error) {
    if (error instanceof StorageBusyError) throw error
    return []
  }
}

const write = (job: () => Promise<unknown>, durable = false) => studyWriteQueue.run(job, durable)

const writeAnnounced = (job: () => Promise<unknown>, durable = false) =>
  write(() => job().then(announceStudyWrite), durable)

export function storeTask(task: StudyTask, event: OutboxEvent) {
  return write(() =>
    callStudyDatabase(['tasks', 'outbox'], 'readwrite', transaction =>
      Promise.all([transaction.objectStore('tasks').put(task), transaction.objectStore('outbox').put(event)]),
    ),
  )
}

/** If the timer refers to the task, pass a `timer` without that reference. It is stored in the same transaction. */
export function removeTask(taskId: string, event: OutboxEvent, timer?: TimerState) {
  return write(() =>
    callStudyDatabase(['tasks', 'outbox', 'timer'], 'readwrite', transaction =>
      Promise.all([
        transaction.objectStore('tasks').delete(taskId),
        transaction.objectStore('outbox').put(event),
        timer && transaction.objectStore('timer').put(timer),
      ]),
    ),
  )
}

function changeRoutines(change: (routines: StudyRoutine[]) => StudyRoutine[], event: OutboxEvent) {
  return writeAnnounced(() =>
    callStudyDatabase(['meta', 'outbox'], 'readwrite', async transaction => {
      const meta = transaction.objectStore('meta')
      const stored = await meta.get('routines')
      const items = change(stored?.items ?? [])
      await Promise.all([meta.put({ ...stored, key: 'routines', items }), transaction.objectStore('outbox').put(event)])
    }),
  )
}

export function storeRoutine(routine: StudyRoutine, event: OutboxEvent) {
  return changeRoutines(routines => [...routines.filter(other => other.id !== routine.id), routine], event)
}

export function removeRoutine(routineId: string, event: OutboxEvent) {
  return changeRoutines(routines => routines.filter(routine => routine.id !== routineId), event)
}

export function storePreferences(preferences: StudyPreferences, event: OutboxEvent) {
  return writeAnnounced(() =>
    callStudyDatabase(['preferences', 'outbox'], 'readwrite', transaction =>
      Promise.all([
        transaction.objectStore('preferences').put({ ...preferences, id: 'preferences' }),
        transaction.objectStore('outbox').put(event),
      ]),
    ),
  )
}

/**
 * Stores the timer together with its event. `session` is the round that the event completes. If that round is already
 * stored, nothing at all is written, so that no round is counted twice.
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
  const snapshot = makeTimerSnapshot(timer, events)
  return writeAnnounced(
    () =>
      callStudyDatabase(['timer', 'outbox', 'sessions'], 'readwrite', async transaction => {
        const stores = {
          timer: transaction.objectStore('timer'),
          outbox: transaction.objectStore('outbox'),
          sessions: transaction.objectStore('sessions'),
        }
        const [stored, ...completed] = await Promise.all([
          stores.timer.get('timer'),
          ...sessions.map(session => stores.sessions.get(session.id)),
        ])
        const done = new Set(sessions.filter((_, index) => completed[index]).map(session => session.syncEventId))
        // Another window has already finished this round and moved the timer on, so this write is dropped. A durable
        // write goes on without the duplicate, because it may carry other events that must not be lost.
        if (done.size && !durable) return
        // A write that had to wait must not bring back an older timer.
        const isNewest = !stored || stored.updatedAt <= timer.updatedAt
        await Promise.all([
          isNewest && stores.timer.put(timer),
          ...events.filter(event => !done.has(event.id)).map(event => stores.outbox.put(event)),
          stores.outbox.put(snapshot),
          ...sessions.filter(session => !done.has(session.syncEventId)).map(session => stores.sessions.put(session)),
        ])
      }),
    durable,
  )
}

export function queueOutboxEvent(event: OutboxEvent) {
  return writeAnnounced(() =>
    callStudyDatabase(['outbox'], 'readwrite', transaction => transaction.objectStore('outbox').put(event)),
  )
}
