import type { DBSchema, IDBPDatabase, StoreNames } from 'idb'
import { openDatabase } from './databases'
import { isDeviceFull } from './deviceFull'
import type { Transaction } from './overflow'

type OpenArguments<Schema extends DBSchema> = Parameters<typeof openDatabase<Schema>>

/** Another window kept the database for too long. */
export class StorageBusyError extends Error {
  name = 'StorageBusyError'
  message = 'the database is held by another page'
}

/**
 * One connection for the whole page, opened on first use. If the very first open fails, the failure stays cached until the
 * page reloads. The screens have started with defaults by then, and a later successful open would let them write those
 * over the stored data. Only a full device can open the database as soon as there is room. So whoever replaces a record
 * must know that it was read.
 */
export function sharedDatabase<Schema extends DBSchema>(
  name: OpenArguments<Schema>[0],
  options: Omit<OpenArguments<Schema>[1], 'onClosed'>,
) {
  type Connection = Promise<IDBPDatabase<Schema>>
  type Mode = 'readonly' | 'readwrite'
  type Work<T, Access extends Mode> = (transaction: Transaction<Schema, Access>) => Promise<T>

  let opening: Connection | undefined
  let hasOpened = false
  const open = () => (opening ??= openOnce())

  function openOnce(): Connection {
    const connection = openDatabase<Schema>(name, { ...options, onClosed: () => (opening = undefined) })
    connection.catch(error => isDeviceFull(error) && forget(connection))
    return connection
  }

  /** Has the next call open a new connection, unless another call has done so already. */
  function forget(connection: Connection) {
    if (opening === connection) opening = undefined
  }

  /** Returns the work's result, or null if the database can't be opened or the work fails. */
  async function attempt<Result>(work: (database: IDBPDatabase<Schema>) => Promise<Result>) {
    const connection = open()
    try {
      return await connection.then(work)
    } catch (error) {
      // No transaction could be begun if the browser has dropped the connection, so the work is done on a new one.
      if (Object(error).name !== 'InvalidStateError') return null
      forget(connection)
      return open()
        .then(work)
        .catch(() => null)
    }
  }

  /**
   * Does the work in one transaction and returns its result after the commit. If anything fails, nothing is changed. With
   * a limit, it throws a StorageBusyError if the transaction could not start within that time.
   *
   * `work` may only await the transaction's own requests, because IndexedDB commits as soon as none is pending. It must
   * also be safe to run several times, because it is retried after a DOMException.
   */
  async function call<T, Access extends Mode>(
    stores: StoreNames<Schema>[],
    mode: Access,
    work: Work<T, Access>,
    limitMs?: number,
  ): Promise<T> {
    const connection = open()
    try {
      return await callOnce(connection, stores, mode, work, limitMs)
    } catch (error) {
      if (!hasOpened || !(error instanceof DOMException) || isDeviceFull(error)) throw error
      // Browsers can drop a connection and its transactions without any event, mostly while the app is in the background.
      // So we reconnect and try once more. Transactions that are running still finish.
      forget(connection)
      connection.then(
        database => database.close(),
        () => {},
      )
      return callOnce(open(), stores, mode, work, limitMs)
    }
  }

  async function callOnce<T, Access extends Mode>(
    connection: Connection,
    stores: StoreNames<Schema>[],
    mode: Access,
    work: Work<T, Access>,
    limitMs?: number,
  ): Promise<T> {
    let abort = () => {}
    let isLate = false
    let clock: ReturnType<typeof setTimeout> | undefined

    async function run() {
      const database = await connection
      hasOpened = true
      if (isLate) throw new StorageBusyError()
      const transaction = database.transaction(stores, mode)
      abort = () => {
        try {
          transaction.abort()
        } catch {
          // The transaction has already ended.
        }
      }
      // The limit only covers waiting for other transactions. This cheap request succeeds as soon as ours has started and
      // then clears the timeout, because the work itself may take long on a slow phone with a lot of data.
      const turn = limitMs ? transaction.objectStore(stores[0]!).getKey('' as never) : null
      const working = work(transaction).catch(error => {
        abort()
        // If the browser has ended the transaction, its requests only say that it is over.
        throw transaction.error ?? error
      })
      const [result] = await Promise.all([working, transaction.done, turn?.then(() => clearTimeout(clock))])
      return result
    }

    if (!limitMs) return run()
    const limit = new Promise<never>((_, reject) => {
      clock = setTimeout(() => {
        isLate = true
        abort()
        reject(new StorageBusyError())
      }, limitMs)
    })
    return Promise.race([run(), limit]).finally(() => clearTimeout(clock))
  }

  return { open, attempt, call }
}
