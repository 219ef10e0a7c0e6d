import type { DBSchema, StoreNames } from 'idb'
import type { Transaction } from '@/core/storage/overflow'
import { sharedDatabase } from '@/core/storage/sharedDatabase'

/** A piece of a file whose download hasn't finished. All pieces carry what the server said of the file. */
export interface FilePart {
  /** The place of the first byte. */
  from: number
  bytes: Blob
  total: number | null
  type: string
  versionId: string | null
  pageCount: number | null
  storedAt: number
}

/** In a database's order an array comes after every text and number. */
export const allFileParts = () => IDBKeyRange.bound(['part'], ['part', []])

export interface LibrarySchema extends DBSchema {
  /**
   * The files themselves, by resource id, and the parts of unfinished ones under `['part', id, from]`. A store for the
   * parts would need a new version of the database, which the app before an update that is taken back could not open.
   */
  files: { key: string | [string, string, number]; value: Blob | FilePart }
  /** What is known of each file. Older versions wrote other shapes, so it is read with care. */
  manifest: { key: string; value: unknown }
  /** The copy of the catalogue. */
  books: { key: string; value: { id: 'books'; books: unknown; syncedAt: number } }
}
type Store = StoreNames<LibrarySchema>

const libraryDatabase = sharedDatabase<LibrarySchema>('orvane-library', {
  version: 1,
  upgrade(database) {
    const missing = (name: Store) => !database.objectStoreNames.contains(name)
    if (missing('files')) database.createObjectStore('files')
    if (missing('manifest')) database.createObjectStore('manifest', { keyPath: 'id' })
    if (missing('books')) database.createObjectStore('books', { keyPath: 'id' })
  },
})

/**
 * Does the work in one transaction and gives its result once that is committed; null when anything failed, and then
 * nothing was written. The work may await nothing but the transaction's own requests.
 */
export function callLibraryDatabase<T, Mode extends 'readonly' | 'readwrite'>(
  stores: Store[],
  mode: Mode,
  work: (transaction: Transaction<LibrarySchema, Mode>) => Promise<T>,
): Promise<T | null> {
  return libraryDatabase.call(stores, mode, work).catch(() => null)
}
