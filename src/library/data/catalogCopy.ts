import { lenientItems } from '@/core/records/lenientFields'
import { readText, writeText } from '@/core/storage/localStore'
import { callLibraryDatabase, type LibrarySchema } from './libraryDatabase'
import { type CatalogBook, catalogBookSchema } from './libraryRecords'

// The device's own copy of the catalogue, with which the library opens before the server has answered, or without it.

const checkedKey = 'velmor.catalog-checked:v1'

export interface CatalogCopy {
  books: CatalogBook[]
  /** When the server last confirmed the list. */
  syncedAt: number
}

const storedBooks = lenientItems(catalogBookSchema)

/** The copy as it is stored. A book that no longer fits its record is left out. */
export const toCatalogCopy = (record?: LibrarySchema['books']['value'] | null): CatalogCopy | null =>
  record ? { books: storedBooks.parse(record.books), syncedAt: record.syncedAt } : null

export const readCatalogCopy = async () =>
  toCatalogCopy(
    await callLibraryDatabase(['books'], 'readonly', transaction => transaction.objectStore('books').get('books')),
  )

let pageCopy: Promise<CatalogCopy | null> | undefined
let wipes = 0

/** The copy as this page knows it: read from the device once, then as the server last answered. */
export function catalogCopy(): Promise<CatalogCopy | null> {
  if (pageCopy) return pageCopy
  const reading = readCatalogCopy().then(copy => {
    // A full device may be able to read it later.
    if (!copy && pageCopy === reading) pageCopy = undefined
    const checkedAt = Number(readText(checkedKey))
    return copy && checkedAt > 0 && Number.isFinite(checkedAt) ? { ...copy, syncedAt: checkedAt } : copy
  })
  pageCopy = reading
  return reading
}

/**
 * Loads the catalogue and keeps it on the device, unless another student has taken over the device while the answer was
 * under way.
 */
export async function fetchAndKeep(fetchBooks: () => Promise<CatalogBook[]>): Promise<CatalogBook[]> {
  const wipesBefore = wipes
  const books = await fetchBooks()
  if (wipes !== wipesBefore) return books
  const syncedAt = Date.now()
  void storeCopy({ books, syncedAt })
  writeText(checkedKey, String(syncedAt))
  pageCopy = Promise.resolve({ books, syncedAt })
  return books
}

/** Changes the copy's books by what is already known to be in the server's next list. */
export async function changeCatalogCopy(change: (book: CatalogBook) => CatalogBook) {
  const wipesBefore = wipes
  const copy = await catalogCopy()
  if (!copy || wipes !== wipesBefore) return
  const changed = { ...copy, books: copy.books.map(change) }
  pageCopy = Promise.resolve(changed)
  await storeCopy(changed)
}

async function storeCopy({ books, syncedAt }: CatalogCopy) {
  const wipesBefore = wipes
  const tryToStore = (isCompared: boolean) =>
    callLibraryDatabase(['books'], 'readwrite', async transaction => {
      const store = transaction.objectStore('books')
      const stored = isCompared && (await store.get('books'))
      const isSame = stored && JSON.stringify(stored.books) === JSON.stringify(books)
      if (!isSame) await store.put({ id: 'books', books, syncedAt })
      return true
    })
  // A stored copy that can't be read makes the first try fail. The second one replaces it without reading it.
  if (!(await tryToStore(true)) && wipes === wipesBefore) await tryToStore(false)
}

/** The list names the student's own files, so it goes with the student. */
export async function deleteCatalogCopy() {
  wipes++
  pageCopy = undefined
  await callLibraryDatabase(['books'], 'readwrite', transaction => transaction.objectStore('books').delete('books'))
}
