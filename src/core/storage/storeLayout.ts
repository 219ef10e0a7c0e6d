import type { DBSchema, IDBPDatabase, StoreNames } from 'idb'

interface StoreLayout {
  keyPath: string
  /** The key path of each index by its name. */
  indexes?: Record<string, string>
}

/** The object stores of a database whose records contain their keys. */
export type Layout<Schema extends DBSchema> = Record<string & StoreNames<Schema>, StoreLayout>

/** Creates the stores that are missing. */
export function createStores<Schema extends DBSchema>(database: IDBPDatabase<Schema>, layout: Layout<Schema>) {
  for (const [name, { keyPath, indexes = {} }] of Object.entries<StoreLayout>(layout)) {
    if (database.objectStoreNames.contains(name as never)) continue
    const store = database.createObjectStore(name as never, { keyPath })
    for (const [index, path] of Object.entries(indexes)) store.createIndex(index as never, path)
  }
}

/** Looks like a transaction that reads these stores while they are empty. */
export function emptyTransaction<Schema extends DBSchema>(layout: Layout<Schema>) {
  const nothing = { get: async () => undefined, getKey: async () => undefined, getAll: async () => [] }
  return {
    done: Promise.resolve(),
    objectStore(name: keyof typeof layout) {
      const { keyPath, indexes }: StoreLayout = layout[name]
      return { ...nothing, keyPath, index: (index: string) => ({ ...nothing, keyPath: indexes?.[index] }) }
    },
  }
}
