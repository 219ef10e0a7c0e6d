import { create } from 'zustand'
import { trackEvent, trackImportantEvent } from '@/core/telemetry/telemetry'
import { bookFilesOf } from '../bookRecords'
import type { CatalogBook, CatalogResource } from '../libraryRecords'
import { claimSavedFile, isStaleCopy, libraryWipe, releaseSavedFile, reloadSavedFiles } from '../offlineFiles'
import { sumIfKnown } from './bookDownloadSummary'
import { downloadAndSave, downloadErrorText, isCancellation, noRoomText } from './fileDownload'
import { deleteParts } from './fileParts'

export interface BookDownloadProgress {
  bookId: number
  /** The file that is being loaded, and its place among those to load. */
  resourceId: string
  index: number
  count: number
  /** Bytes of all files to load; `total` is null when a size is not known. */
  received: number
  total: number | null
}

interface BookDownloadResult {
  status: 'done' | 'cancelled' | 'failed' | 'busy'
  error: string | null
}

export interface BookDownloadError {
  bookId: number
  message: string
}

/** The download of a whole book. Only one runs at a time, and it continues when its page is left. */
export const useBookDownload = create(() => ({
  progress: null as BookDownloadProgress | null,
  error: null as BookDownloadError | null,
}))
const { getState, setState } = useBookDownload

let running: { bookId: number; stop: AbortController; ended: Promise<BookDownloadResult> } | null = null

/** Returns the book that is being downloaded, or null. A cancelled download no longer counts, though it ends a moment later. */
export const downloadingBookId = () => (running && !running.stop.signal.aborted ? running.bookId : null)

export async function startBookDownload(book: CatalogBook): Promise<BookDownloadResult> {
  if (running) return { status: 'busy', error: null }
  const stop = new AbortController()
  const ended = downloadBook(book, stop.signal, progress => setState({ progress }))
  running = { bookId: book.id, stop, ended }
  setState({ error: null })
  trackEvent('download_book_start')

  const result = await ended
  running = null
  setState({ progress: null, error: result.error ? { bookId: book.id, message: result.error } : null })
  if (result.status === 'failed') trackImportantEvent('download_book_failed')
  else trackEvent(`download_book_${result.status}`)
  return result
}

/** Resolves once the download has ended, so that another one can start. */
export async function cancelBookDownload() {
  running?.stop.abort()
  setState({ progress: null })
  await running?.ended
}
libraryWipe.subscribe(cancelBookDownload)

export async function removeBookDownload(book: CatalogBook) {
  if (running?.bookId === book.id) await cancelBookDownload()
  for (const { id } of bookFilesOf(book)) {
    await releaseSavedFile(id, book.id)
    await deleteParts(id)
  }
  if (getState().error?.bookId === book.id) setState({ error: null })
}

/** Claims what the device has already, and loads the rest file by file. What arrived stays, however it ends. */
async function downloadBook(
  book: CatalogBook,
  signal: AbortSignal,
  onProgress: (progress: BookDownloadProgress) => void,
): Promise<BookDownloadResult> {
  // If another window has saved all the files, nothing is written below, and only this reload updates the screen.
  const entries = new Map((await reloadSavedFiles()).map(entry => [entry.id, entry]))
  const files = bookFilesOf(book)
  const isCurrent = ({ id, version_id }: CatalogResource) =>
    entries.has(id) && !isStaleCopy(entries.get(id), version_id)
  const unclaimed = files.filter(file => isCurrent(file) && !entries.get(file.id)?.bookIds.includes(book.id))
  for (const file of unclaimed) await claimSavedFile(file.id, book.id)

  const missing = files.filter(file => !isCurrent(file))
  let loaded = 0
  try {
    for (const [index, file] of missing.entries()) {
      signal.throwIfAborted()
      const later = missing.slice(index + 1).map(({ byte_size }) => byte_size)
      const report = (received: number, total: number | null) => {
        if (signal.aborted) return
        onProgress({
          bookId: book.id,
          resourceId: file.id,
          index,
          count: missing.length,
          received: loaded + received,
          total: sumIfKnown([loaded, total ?? file.byte_size, ...later]),
        })
      }
      report(0, null)
      const { entry, blob } = await downloadAndSave(file, book.id, { signal, onProgress: report })
      if (!entry) return { status: 'failed', error: noRoomText }
      loaded += blob.size
    }
    return { status: 'done', error: null }
  } catch (error) {
    if (signal.aborted || isCancellation(error)) return { status: 'cancelled', error: null }
    return { status: 'failed', error: downloadErrorText() }
  }
}
