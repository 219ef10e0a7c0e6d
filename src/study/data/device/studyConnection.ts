import type { DBSchema, IDBPDatabase, IDBPTransaction, StoreNames } from 'idb'
import { openDatabase } from '@/core/storage/databases'
import type { OutboxEvent } from '../records/outboxEvent'
import type { StudyPreferences } from '../records/preferences'
import type { StudyRoutine, StudyTask } from '../records/tasks'
import type { FocusSession, TimerState } from '../records/timer'

export interface StudySchema extends DBSchema {
  tasks: { key: string; value: StudyTask }
  sessions: { key: string; value: FocusSession }
  preferences: { key: string; value: StudyPreferences & { id: 'preferences' } }
  timer: { key: string; value: TimerState }
  outbox: { key: string; value: OutboxEvent; indexes: { createdAt: number } }
  /** With the time of the server's last record that was merged, and a name for each merge. */
  meta: { key: string; value: { key: 'routines'; items: StudyRoutine[]; server_time?: string; merge?: string } }
}

type Store = StoreNames<StudySchema>
export type StudyTransaction<Mode extends IDBTransactionMode = 'readwrite'> = IDBPTransaction<
  StudySchema,
  Store[],
  Mode
>

/** Another window kept the database for too long. */
export class StorageBusyError extends Error {
  name = 'StorageBusyError'
  message = 'study storage is held by another page'
}

/** The device has no usable database. */
export class StorageUnavailableError extends Error {
  name = 'StorageUnavailableError'
}

/** For another page to let go of the database. */
const waitLimit = 4000

let connection: Promise<IDBPDatabase<StudySchema>> | undefined
let hasOpened = false

function connect() {
  const opening = openDatabase<StudySchema>('orvane-study', {
    version: 1,
    upgrade(database) {
      const missing = (name: Store) => !database.objectStoreNames.contains(name)
      for (const name of ['tasks', 'sessions', 'preferences', 'timer'] as const) {
        if (missing(name)) database.createObjectStore(name, { keyPath: 'id' })
      }
      if (missing('outbox'))
        database.createObjectStore('outbox', { keyPath: 'id' }).createIndex('createdAt', 'createdAt')
      if (missing('meta')) database.createObjectStore('meta', { keyPath: 'key' })
    },
    onClosed() {
      connection = undefined
    },
  })
  return opening.then(
    database => {
      hasOpened = true
      return database
    },
    cause => {
      // A failed first opening is kept: screens that started on defaults must not write these over stored data later.
      if (hasOpened) connection = undefined
      throw new StorageUnavailableError('study storage could not be opened', { cause })
    },
  )
}

function openStudyDatabase() {
  connection ??= connect()
  return connection
}

/** Transactions that are under way still end. */
function closeConnection() {
  connection?.then(
    database => database.close(),
    () => {},
  )
  connection = undefined
}

type Work<T, Mode extends IDBTransactionMode> = (transaction: StudyTransaction<Mode>) => Promise<T>

/**
 * Does the work in one transaction and answers its result once that is committed; if anything fails, nothing is
 * changed. The work may await nothing but the transaction's own requests: the database commits by itself as soon as
 * none is open. It may be done twice.
 */
export async function callStudyDatabase<T, Mode extends 'readonly' | 'readwrite'>(
  stores: [Store, ...Store[]],
  mode: Mode,
  work: Work<T, Mode>,
  limitMs = waitLimit,
): Promise<T> {
  try {
    return await callOnce(stores, mode, work, limitMs)
  } catch (error) {
    if (!(error instanceof DOMException)) throw error
    // Browsers drop a connection with its transactions, mostly while the app is out of sight, and may not say so.
    closeConnection()
    return callOnce(stores, mode, work, limitMs)
  }
}

async function callOnce<T, Mode extends 'readonly' | 'readwrite'>(
  stores: [Store, ...Store[]],
  mode: Mode,
  work: Work<T, Mode>,
  limitMs: number,
): Promise<T> {
  let abort = () => {}
  let isLate = false
  let clock: ReturnType<typeof setTimeout> | undefined
  const limit = new Promise<never>((_, reject) => {
    clock = setTimeout(() => {
      isLate = true
      abort()
      reject(new StorageBusyError())
    }, limitMs)
  })

  async function run() {
    const database = await openStudyDatabase()
    const transaction = database.transaction(stores, mode)
    abort = () => {
      try {
        transaction.abort()
      } catch {
        // It has ended already.
      }
    }
    if (isLate) abort()
    // Only the waiting is limited: once it is our turn, much data on a slow phone may take its time.
    const turn = transaction.objectStore(stores[0]).getKey('')
    const working = work(transaction).catch(error => {
      abort()
      throw error
    })
    const [result] = await Promise.all([working, transaction.done, turn.then(() => clearTimeout(clock))])
    return result
  }

  try {
    return await Promise.race([run(), limit])
  } finally {
    clearTimeout(clock)
  }
}
