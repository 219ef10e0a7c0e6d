import type { DBSchema, IDBPDatabase, StoreNames } from 'idb'
import { openDatabase } from './databases'
import type { Transaction } from './overflow'

type OpenArguments<Schema extends DBSchema> = Parameters<typeof openDatabase<Schema>>

/** One connection for the whole page, opened on first use. A failed open stays cached until the page reloads. */
export function sharedDatabase<Schema extends DBSchema>(
  name: OpenArguments<Schema>[0],
  options: Omit<OpenArguments<Schema>[1], 'onClosed'>,
) {
  let opening: Promise<IDBPDatabase<Schema>> | undefined
  const open = () => (opening ??= openDatabase<Schema>(name, { ...options, onClosed: () => (opening = undefined) }))

  /** Returns the work's result, or null if the database can't be opened or the work fails. */
  async function attempt<Result>(work: (database: IDBPDatabase<Schema>) => Promise<Result>) {
    try {
      return await work(await open())
    } catch {
      return null
    }
  }

  /** Does the work in one transaction and returns its result after the commit. If anything fails, nothing is changed. */
  async function call<T, Mode extends 'readonly' | 'readwrite'>(
    stores: StoreNames<Schema>[],
    mode: Mode,
    work: (transaction: Transaction<Schema, Mode>) => Promise<T>,
  ): Promise<T> {
    const transaction = (await open()).transaction(stores, mode)
    const working = work(transaction).catch(error => {
      // If the browser has ended the transaction, its requests only say that it is over.
      if (transaction.error) throw transaction.error
      transaction.abort()
      throw error
    })
    const [result] = await Promise.all([working, transaction.done])
    return result
  }

  return { open, attempt, call }
}
