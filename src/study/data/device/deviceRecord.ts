import type { OutboxEvent } from '../records/outboxEvent'
import { repairStoredPreferences, type StudyPreferences } from '../records/preferences'
import { completeStoredTask, type StudyRoutine, type StudyTask } from '../records/tasks'
import type { FocusSession, TimerState } from '../records/timer'
import { normalizeTimer } from '../timer/timerEngine'
import type { StudySchema, StudyTransaction } from './studyConnection'

// Reads all that the device holds of the student's study, which after a year is thousands of tasks and rounds.

export interface OfflineSnapshot {
  tasks: StudyTask[]
  routines: StudyRoutine[]
  /** Rounds finished on this device. */
  sessions: FocusSession[]
  preferences: StudyPreferences | null
  timer: TimerState | null
  /** Events that the server has not acknowledged. */
  pendingCount: number
}

interface LongLists {
  /** The merge after which they were read. */
  merge: string
  tasks: StudyTask[]
  sessions: FocusSession[]
}

let known: LongLists | null = null

/** Call it once the transaction is committed that read or wrote them. */
export function rememberLists({ tasks, sessions }: OfflineSnapshot, merge: string | undefined) {
  known = merge ? { merge, tasks, sessions } : null
}

/**
 * Give the events that the transaction has just taken out of the outbox. Every change of a task or a round has its event
 * there, and only a merge takes events out. So while no other merge came, what this window read before still holds but
 * for the records that the events name.
 */
export async function readDevice(transaction: StudyTransaction<'readonly' | 'readwrite'>, settled: OutboxEvent[] = []) {
  const [unsent, meta, preferences, timer] = await Promise.all([
    transaction.objectStore('outbox').getAll(),
    transaction.objectStore('meta').get('routines'),
    transaction.objectStore('preferences').get('preferences'),
    transaction.objectStore('timer').get('timer'),
  ])
  const lists = known && known.merge === meta?.merge ? known : null
  const changed = new Set([...unsent, ...settled].map(event => event.entity_id))
  const [tasks, sessions] = await Promise.all([
    lists ? readChanged(transaction, 'tasks', lists.tasks, changed) : readAll(transaction, 'tasks'),
    lists ? readChanged(transaction, 'sessions', lists.sessions, changed) : readAll(transaction, 'sessions'),
  ])
  const snapshot: OfflineSnapshot = {
    tasks: tasks.map(completeStoredTask),
    routines: meta?.items ?? [],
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

/** Some at a time: a long list in one piece would keep the page from answering a tap. */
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
