import { useRef, useState } from 'react'
import { trackEvent, trackImportantEvent } from '@/core/telemetry/telemetry'
import { bookFilesOf } from './bookRecords'
import { downloadAndSave, downloadErrorText, isCancellation, noRoomText } from './fileDownload'
import type { CatalogBook, CatalogResource } from './libraryRecords'
import { claimSavedFile, isStaleCopy, listSavedFiles, releaseSavedFile } from './offlineFiles'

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

export interface BookDownloadResult {
  status: 'done' | 'cancelled' | 'failed' | 'busy'
  error: string | null
}

export interface BookDownloadError {
  bookId: number
  message: string
}

/** Saves and removes whole books, one at a time. */
export function useBookDownload(onChange?: () => void) {
  const [state, setState] = useState<BookDownloadProgress | null>(null)
  const [error, setError] = useState<BookDownloadError | null>(null)
  const running = useRef<{ bookId: number; stop: AbortController; ended: Promise<BookDownloadResult> } | null>(null)

  async function start(book: CatalogBook): Promise<BookDownloadResult> {
    if (running.current) return { status: 'busy', error: null }
    const stop = new AbortController()
    const ended = downloadBook(book, stop.signal, setState, onChange)
    running.current = { bookId: book.id, stop, ended }
    setError(null)
    trackEvent('download_book_start')

    const result = await ended
    running.current = null
    setState(null)
    if (result.status === 'failed') trackImportantEvent('download_book_failed')
    else trackEvent(`download_book_${result.status}`)
    if (result.error) setError({ bookId: book.id, message: result.error })
    return result
  }

  async function cancel() {
    running.current?.stop.abort()
    setState(null)
    await running.current?.ended
  }

  async function remove(book: CatalogBook) {
    if (running.current?.bookId === book.id) await cancel()
    for (const file of bookFilesOf(book)) await releaseSavedFile(file.id, book.id)
    setError(current => (current?.bookId === book.id ? null : current))
    onChange?.()
  }

  return { state, error, start, cancel, remove, activeBookId: () => running.current?.bookId ?? null }
}

/** Claims what the device has already, and loads the rest file by file. What arrived stays, however it ends. */
async function downloadBook(
  book: CatalogBook,
  signal: AbortSignal,
  onProgress: (progress: BookDownloadProgress) => void,
  onChange?: () => void,
): Promise<BookDownloadResult> {
  const entries = new Map((await listSavedFiles()).map(entry => [entry.id, entry]))
  const files = bookFilesOf(book)
  const isCurrent = ({ id, version_id }: CatalogResource) =>
    entries.has(id) && !isStaleCopy(entries.get(id), version_id)
  const unclaimed = files.filter(file => isCurrent(file) && !entries.get(file.id)?.bookIds.includes(book.id))
  for (const file of unclaimed) await claimSavedFile(file.id, book.id)
  if (unclaimed.length) onChange?.()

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
          total: sumOf([loaded, total ?? file.byte_size, ...later]),
        })
      }
      report(0, null)
      const { entry, size } = await downloadAndSave(file, book.id, { signal, onProgress: report })
      if (!entry) return { status: 'failed', error: noRoomText }
      loaded += size
      onChange?.()
    }
    return { status: 'done', error: null }
  } catch (error) {
    if (signal.aborted || isCancellation(error)) return { status: 'cancelled', error: null }
    return { status: 'failed', error: downloadErrorText() }
  }
}

const sumOf = (sizes: (number | null)[]) =>
  sizes.reduce((sum, size) => (sum === null || size === null ? null : sum + size), 0)
