import type { DBSchema, IDBPDatabase } from 'idb'
import { openDatabase } from './databases'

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

  return { open, attempt }
}
