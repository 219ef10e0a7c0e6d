import type { BookDownloadError, BookDownloadProgress } from '@/library/data/downloads/bookDownload'
import type { OpenerState } from '@/library/data/downloads/resourceOpener'
import type { CatalogBook } from '@/library/data/libraryRecords'

/** The progress of opening or downloading a book's files. */
export interface HeroState {
  phase: 'idle' | 'downloading' | 'opening' | 'failed'
  /** Both sizes are in bytes. The total is null while it is unknown. */
  received: number
  total: number | null
  error: string | null
  resourceId?: string | null
}

export const idleHeroState: HeroState = { phase: 'idle', received: 0, total: null, error: null }

/** What is being opened and downloaded right now. The whole app has one opener and one download. */
export interface ReadingState {
  opener: OpenerState
  /** The book that the opener's state belongs to. */
  openerBookId: string | null
  download: BookDownloadProgress | null
  downloadError: BookDownloadError | null
  /** The book to open in the reader when its download finishes. */
  waitingBookId: number | null
  /** The error of a failed download that should have opened the reader. */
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
  return failure?.bookId === book.id ? { ...idleHeroState, phase: 'failed', error: failure.message } : idleHeroState
}

/** The state of the book's download. */
export function bookDownloadOf(state: ReadingState, book: Pick<CatalogBook, 'id'>): HeroState {
  const { download, downloadError, failure } = state
  if (download?.bookId === book.id) return { ...idleHeroState, ...download, phase: 'downloading' }
  const hasFailed = downloadError?.bookId === book.id && failure?.bookId !== book.id
  return hasFailed ? { ...idleHeroState, phase: 'failed', error: downloadError.message } : idleHeroState
}
