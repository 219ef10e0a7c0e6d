import type { OutboxEvent } from '../records/outboxEvent'
import { repairStoredPreferences, type StudyPreferences } from '../records/preferences'
import { completeStoredRoutine, completeStoredTask, type StudyRoutine, type StudyTask } from '../records/tasks'
import { noteServerTime } from '../records/timeOfChange'
import type { FocusSession, TimerState } from '../records/timer'
import { normalizeTimer } from '../timer/timerEngine'
import type { StudySchema, StudyTransaction } from './studyConnection'

// This module reads all the study data on the device. After a year that is thousands of tasks and rounds, so those two
// lists are cached in memory.

export interface OfflineSnapshot {
  tasks: StudyTask[]
  routines: StudyRoutine[]
  /** Rounds finished on this device. */
  sessions: FocusSession[]
  preferences: StudyPreferences | null
  timer: TimerState | null
  /** The number of events that the server has not acknowledged. */
  pendingCount: number
}

interface LongLists {
  /** The id of the last merge with the server's data at the time the lists were read. */
  merge: string
  tasks: StudyTask[]
  sessions: FocusSession[]
}

let known: LongLists | null = null

/** Caches the lists for `readDevice`. Call it only after the transaction that read or wrote them has committed. */
export function rememberLists({ tasks, sessions }: OfflineSnapshot, merge: string | undefined) {
  known = merge ? { merge, tasks, sessions } : null
}

/**
 * Reads the device's study data inside a transaction. `settled` holds the events that this transaction has just deleted
 * from the outbox.
 *
 * Every local change to a task or a round puts an event in the outbox, and only a merge removes events. So as long as
 * the stored merge id equals the cached one, the cached lists are still right except for the records that the events
 * name, and only those are read again.
 */
export async function readDevice(transaction: StudyTransaction<'readonly' | 'readwrite'>, settled: OutboxEvent[] = []) {
  const [unsent, meta, preferences, timer] = await Promise.all([
    transaction.objectStore('outbox').index('createdAt').getAll(),
    transaction.objectStore('meta').get('routines'),
    transaction.objectStore('preferences').get('preferences'),
    transaction.objectStore('timer').get('timer'),
  ])
  noteServerTime(meta?.server_time)
  const lists = known && known.merge === meta?.merge ? known : null
  const changed = new Set([...unsent, ...settled].map(event => event.entity_id))
  const [tasks, sessions] = await Promise.all([
    lists ? readChanged(transaction, 'tasks', lists.tasks, changed) : readAll(transaction, 'tasks'),
    lists ? readChanged(transaction, 'sessions', lists.sessions, changed) : readAll(transaction, 'sessions'),
  ])
  const snapshot: OfflineSnapshot = {
    tasks: tasks.map(completeStoredTask),
    routines: (meta?.items ?? []).flatMap(completeStoredRoutine),
    sessions,
    preferences: preferences ? repairStoredPreferences(preferences) : null,
    timer: timer ? normalizeTimer(timer) : null,
    pendingCount: unsent.length,
  }
  return { snapshot, unsent, meta }
}

type ListName = 'tasks' | 'sessions'
type RecordOf<Name extends ListName> = StudySchema[Name]['value']

async function readChanged<Name extends ListName>(
  transaction: StudyTransaction<'readonly' | 'readwrite'>,
  name: Name,
  records: RecordOf<Name>[],
  changed: ReadonlySet<string>,
): Promise<RecordOf<Name>[]> {
  if (!changed.size) return records
  const store = transaction.objectStore(name)
  const current = await Promise.all([...changed].map(id => store.get(id)))
  return [...records.filter(({ id }) => !changed.has(id)), ...current.filter(record => record !== undefined)]
}

const sliceSize = 500

/** Reads a store in slices, because one large read would block the main thread long enough to delay a tap. */
async function readAll<Name extends ListName>(
  transaction: StudyTransaction<'readonly' | 'readwrite'>,
  name: Name,
): Promise<RecordOf<Name>[]> {
  const store = transaction.objectStore(name)
  const records: RecordOf<Name>[] = []
  let rest: IDBKeyRange | null = null
  while (true) {
    const slice: RecordOf<Name>[] = await store.getAll(rest, sliceSize)
    records.push(...slice)
    if (slice.length < sliceSize) return records
    rest = IDBKeyRange.lowerBound(slice.at(-1)!.id, true)
  }
}
