import type { DBSchema, IDBPDatabase, StoreNames } from 'idb'
import { registerFirstWipeHook } from '@/core/owner/wipe'
import { openDatabase } from '@/core/storage/databases'
import { createOverflow, isDeviceFull, type Transaction } from '@/core/storage/overflow'
import type { OutboxEvent } from '../records/outboxEvent'
import type { StudyPreferences } from '../records/preferences'
import type { StudyRoutine, StudyTask } from '../records/tasks'
import type { FocusSession, TimerState } from '../records/timer'
import type { TakenChange } from '../sync/sharedRecords'

export interface StudySchema extends DBSchema {
  tasks: { key: string; value: StudyTask }
  sessions: { key: string; value: FocusSession }
  preferences: { key: string; value: StudyPreferences & { id: 'preferences' } }
  timer: { key: string; value: TimerState }
  outbox: { key: string; value: OutboxEvent; indexes: { createdAt: number } }
  /**
   * Its one record holds the routines, the `server_time` of the last merged reply, the id of the last merge, and what
   * this device has sent lately.
   */
  meta: {
    key: string
    value: { key: 'routines'; items: StudyRoutine[]; server_time?: string; merge?: string; sent?: TakenChange[] }
  }
}

type Store = StoreNames<StudySchema>
export type StudyTransaction<Mode extends IDBTransactionMode = 'readwrite'> = Transaction<StudySchema, Mode>

/** Another window kept the database for too long. */
export class StorageBusyError extends Error {
  name = 'StorageBusyError'
  message = 'study storage is held by another page'
}

/** The device has no usable database. */
class StorageUnavailableError extends Error {
  name = 'StorageUnavailableError'
}

/** How long a call waits by default for another page to release the database. */
const waitLimitMs = 4000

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
      // If the very first open fails, the failure stays cached until the page reloads. The screens have started with
      // defaults by then, and a later successful open would let them write those over the stored data.
      if (hasOpened) connection = undefined
      throw new StorageUnavailableError('study storage could not be opened', { cause })
    },
  )
}

function openStudyDatabase() {
  connection ??= connect()
  return connection
}

/** Closes the connection, so that the next call opens a new one. Transactions that are running still finish. */
function closeConnection() {
  connection?.then(
    database => database.close(),
    () => {},
  )
  connection = undefined
}

type Work<T, Mode extends IDBTransactionMode> = (transaction: StudyTransaction<Mode>) => Promise<T>

const overflow = createOverflow<StudySchema>(
  'study.spare-row.',
  ['tasks', 'sessions', 'preferences', 'timer', 'outbox', 'meta'],
  callTwice,
)
registerFirstWipeHook(scopes => scopes.has('study') && overflow.close())

/**
 * Runs `work` in one transaction and returns its result after the commit. If anything fails, nothing is changed. Throws
 * a StorageBusyError if the transaction could not start within `limitMs`.
 *
 * `work` may only await the transaction's own requests, because IndexedDB commits as soon as none is pending. It must
 * also be safe to run several times, because it is retried after a DOMException.
 */
export const callStudyDatabase = overflow.call

/** Tells whether the device has no room for some of the study data, which is then kept beside the database. */
export const studyOverflow = { isInUse: overflow.isInUse, subscribe: overflow.subscribe }

async function callTwice<T, Mode extends 'readonly' | 'readwrite'>(
  stores: [Store, ...Store[]],
  mode: Mode,
  work: Work<T, Mode>,
  limitMs = waitLimitMs,
): Promise<T> {
  try {
    return await callOnce(stores, mode, work, limitMs)
  } catch (error) {
    if (!(error instanceof DOMException) || isDeviceFull(error)) throw error
    // Browsers can drop a connection and its transactions without any event, mostly while the app is in the background.
    // So we reconnect and try once more.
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
    if (isLate) throw new StorageBusyError()
    const transaction = database.transaction(stores, mode)
    abort = () => {
      try {
        transaction.abort()
      } catch {
        // The transaction has already ended.
      }
    }
    // The time limit only covers waiting for other transactions. This cheap request succeeds as soon as ours has
    // started and then clears the timeout, because the work itself may take long on a slow phone with a lot of data.
    const turn = transaction.objectStore(stores[0]).getKey('')
    const working = work(transaction).catch(error => {
      abort()
      // If the browser has ended the transaction, its requests only say that it is over.
      throw transaction.error ?? error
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
