import { createContext, useContext } from 'react'
import type { BookRecord } from '@/core/nav/bookRecord'
import type { CatalogBook, CatalogResource } from '@/library/data/libraryRecords'
import type { OfflineFileEntry } from '@/library/data/offlineFiles'
import type { BookDownloadError, BookDownloadProgress } from '@/library/data/useBookDownload'
import type { OpenerState } from '@/library/data/useResource'

/** How opening, or downloading, a book's files stands. */
export interface HeroState {
  phase: 'idle' | 'downloading' | 'opening' | 'failed'
  /** In bytes; the total is null while it is not known. */
  received: number
  total: number | null
  error: string | null
  resourceId?: string | null
}

const idle: HeroState = { phase: 'idle', received: 0, total: null, error: null }

/** What is read or downloaded at the moment; there is one of each for the whole app. */
export interface ReadingState {
  opener: OpenerState
  /** The book that the opener works for. */
  openerBookId: string | null
  download: BookDownloadProgress | null
  downloadError: BookDownloadError | null
  /** Its download is to end in the reader. */
  waitingBookId: number | null
  /** A download that was to end in the reader, and failed. */
  failure: BookDownloadError | null
}

/** The state of the book's read button. */
export function readActionOf(state: ReadingState, book: Pick<CatalogBook, 'id'>, bookRef: string): HeroState {
  const { opener, download, failure } = state
  if (state.waitingBookId === book.id) {
    const own = download?.bookId === book.id ? download : null
    return {
      phase: 'downloading',
      received: own?.received ?? 0,
      total: own?.total ?? null,
      error: null,
      resourceId: own?.resourceId,
    }
  }
  if (state.openerBookId === bookRef && opener.phase !== 'idle') return opener
  return failure?.bookId === book.id ? { ...idle, phase: 'failed', error: failure.message } : idle
}

/** The state of the book's download. */
export function bookDownloadOf(state: ReadingState, book: Pick<CatalogBook, 'id'>): HeroState {
  const { download, downloadError, failure } = state
  if (download?.bookId === book.id) return { ...idle, ...download, phase: 'downloading' }
  const hasFailed = downloadError?.bookId === book.id && failure?.bookId !== book.id
  return hasFailed ? { ...idle, phase: 'failed', error: downloadError.message } : idle
}

export interface BookReading {
  state: ReadingState
  files: Record<string, OfflineFileEntry>
  /** Opens a file of the book in the reader, from the device or after its download. */
  openResource: (book: BookRecord, resource: CatalogResource, page: number | null) => void
  /** The same for a book of several files, of which all are downloaded first. */
  openAfterDownload: (book: BookRecord, entity: CatalogBook, resource: CatalogResource, page: number | null) => void
  cancelReading: (entity: CatalogBook) => void
  download: (entity: CatalogBook) => void
  cancelDownload: () => void
  removeDownload: (entity: CatalogBook) => void
}

export const BookReadingContext = createContext<BookReading | null>(null)

export function useBookReading(): BookReading {
  const reading = useContext(BookReadingContext)
  if (!reading) throw new Error('Books are read inside the root screen.')
  return reading
}
