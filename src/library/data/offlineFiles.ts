import { replaceEqualDeep } from '@tanstack/react-query'
import { useEffect } from 'react'
import { create } from 'zustand'
import { createEmitter } from '@/core/emitter'
import { emptyDatabase, registerEmptying } from '@/core/storage/unwiped'
import { deleteCatalogCopy, toCatalogCopy } from './catalogCopy'
import { allFileParts, callLibraryDatabase, type LibrarySchema } from './libraryDatabase'
import type { CatalogResource } from './libraryRecords'

/** What the device knows of a saved file. */
export interface OfflineFileEntry {
  id: string
  /** The books whose downloads hold the file here; it goes with the last of them. */
  bookIds: number[]
  title: string
  role: string
  versionId: string | null
  byteSize: number
  pageCount: number | null
  savedAt: number
}

function readEntry(stored: unknown): OfflineFileEntry | null {
  const { id, bookIds, bookId, title, role, versionId, byteSize, pageCount, savedAt } = Object(stored)
  if (typeof id !== 'string') return null
  const claims: unknown[] = Array.isArray(bookIds) ? bookIds : [bookId]
  return {
    id,
    bookIds: [...new Set(claims.filter(claim => typeof claim === 'number'))],
    title: title ?? '',
    role: role ?? '',
    versionId: versionId ?? null,
    byteSize: byteSize ?? 0,
    pageCount: pageCount ?? null,
    savedAt: savedAt ?? 0,
  }
}

const usageOf = (entries: OfflineFileEntry[]) => ({
  count: entries.length,
  bytes: entries.reduce((sum, entry) => sum + entry.byteSize, 0),
})

/** One list for all screens, so that what one of them saves or removes is known to the others. */
const useOfflineStore = create(() => ({ entries: {} as Record<string, OfflineFileEntry>, usage: usageOf([]) }))

/** Reads the list from the device again, shows it on every screen, and returns it. */
export async function reloadSavedFiles() {
  const entries = await listSavedFiles()
  const next = { entries: Object.fromEntries(entries.map(entry => [entry.id, entry])), usage: usageOf(entries) }
  // Every screen reloads the list when it is mounted, and an unchanged list must not render them all again.
  useOfflineStore.setState(current => replaceEqualDeep(current, next))
  return entries
}

// Another window may have saved or removed files in the meantime.
if (typeof document !== 'undefined') {
  document.addEventListener('visibilitychange', () => {
    if (document.visibilityState === 'visible') void reloadSavedFiles()
  })
  // Two windows side by side are both visible all the time.
  window.addEventListener('focus', () => void reloadSavedFiles())
}

/** The saved files by resource id, and the room they take. */
export function useOfflineFiles() {
  const { entries, usage } = useOfflineStore()
  useEffect(() => void reloadSavedFiles(), [])
  return { entries, usage }
}

export const getSavedFile = async (id: string) =>
  readEntry(await callLibraryDatabase(['manifest'], 'readonly', call => call.objectStore('manifest').get(id)))

export async function getSavedBlob(id: string): Promise<Blob | null> {
  const saved = await callLibraryDatabase(['files'], 'readonly', call => call.objectStore('files').get(id))
  return (saved as Blob | undefined) ?? null
}

/** Returns the saved file, unless this student has to pay for it. The one who had the device before may have paid. */
export const getReadableBlob = async ({ id, locked, owned }: CatalogResource) =>
  locked && !owned ? null : getSavedBlob(id)

export async function listSavedFiles(): Promise<OfflineFileEntry[]> {
  const stored = await callLibraryDatabase(['manifest'], 'readonly', call => call.objectStore('manifest').getAll())
  return (stored ?? []).flatMap(entry => readEntry(entry) ?? [])
}

const withClaim = (bookIds: number[], bookId: number) => (bookIds.includes(bookId) ? bookIds : [...bookIds, bookId])

/** Returns null if the device could not store the file, usually because it is full. */
export async function saveOfflineFile(
  file: Omit<OfflineFileEntry, 'bookIds' | 'savedAt'>,
  bookId: number,
  blob: Blob,
): Promise<OfflineFileEntry | null> {
  const saved = await callLibraryDatabase(['files', 'manifest'], 'readwrite', async transaction => {
    const manifest = transaction.objectStore('manifest')
    const bookIds = readEntry(await manifest.get(file.id))?.bookIds ?? []
    const entry = { ...file, bookIds: withClaim(bookIds, bookId), savedAt: Date.now() }
    await Promise.all([transaction.objectStore('files').put(blob, file.id), manifest.put(entry)])
    return entry
  })
  await reloadSavedFiles()
  return saved
}

/** Keeps a saved file for one more book. */
export async function claimSavedFile(id: string, bookId: number): Promise<OfflineFileEntry | null> {
  const claimed = await callLibraryDatabase(['manifest'], 'readwrite', async transaction => {
    const manifest = transaction.objectStore('manifest')
    const entry = readEntry(await manifest.get(id))
    if (!entry || entry.bookIds.includes(bookId)) return entry
    const next = { ...entry, bookIds: withClaim(entry.bookIds, bookId) }
    await manifest.put(next)
    return next
  })
  await reloadSavedFiles()
  return claimed
}

/** Takes one book's claim away, and the file with the last claim. */
export async function releaseSavedFile(id: string, bookId: number) {
  await callLibraryDatabase(['files', 'manifest'], 'readwrite', async transaction => {
    const manifest = transaction.objectStore('manifest')
    const entry = readEntry(await manifest.get(id))
    const bookIds = entry?.bookIds.filter(claim => claim !== bookId) ?? []
    if (!entry || !bookIds.length) {
      await Promise.all([transaction.objectStore('files').delete(id), manifest.delete(id)])
    } else if (bookIds.length < entry.bookIds.length) {
      await manifest.put({ ...entry, bookIds })
    }
  })
  await reloadSavedFiles()
}

/** Deletes a file whatever books claim it. */
export async function deleteSavedFile(id: string) {
  await callLibraryDatabase(['files', 'manifest'], 'readwrite', transaction =>
    Promise.all([transaction.objectStore('files').delete(id), transaction.objectStore('manifest').delete(id)]),
  )
  await reloadSavedFiles()
}

export const isStaleCopy = (entry: OfflineFileEntry | null | undefined, versionId: string | null) =>
  Boolean(entry?.versionId && versionId && entry.versionId !== versionId)

/** A web page is fetched again when there is a newer one; a book opens as it was saved. */
export const needsFreshHtml = (entry: OfflineFileEntry | null | undefined, resource: CatalogResource) =>
  resource.format === 'html' && isStaleCopy(entry, resource.version_id)

/** Emits when a wipe begins. Downloads stop then, or a file that arrived later would be left for the next student. */
export const libraryWipe = createEmitter()

/** The catalogue's files stay for the next student; the student's own go, each by itself, whatever happens to another. */
registerEmptying<LibrarySchema>('orvane-library', async database => {
  const copy = toCatalogCopy(await database.get('books', 'books').catch(() => null))
  const kept = new Set(copy?.books.flatMap(book => book.resources.filter(file => !file.own).map(file => file.id)))
  const entries = (await database.getAll('manifest')).flatMap(entry => readEntry(entry) ?? [])
  const own = entries.filter(({ id, versionId }) => !(copy ? kept.has(id) : versionId?.startsWith('catalog:')))
  const removals = [
    database.delete('files', allFileParts()),
    // Without its entry, a file that is left could not be found again.
    ...own.map(({ id }) => database.delete('files', id).then(() => database.delete('manifest', id))),
    database.delete('books', 'books'),
  ]
  await Promise.allSettled(removals)
  await Promise.all(removals)
})

export async function wipeOfflineLibrary() {
  libraryWipe.emit()
  await emptyDatabase('orvane-library').catch(() => {})
  await deleteCatalogCopy()
  await reloadSavedFiles()
}
