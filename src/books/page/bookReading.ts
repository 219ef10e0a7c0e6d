import { create } from 'zustand'
import type { BookRecord } from '@/core/nav/bookRecord'
import { useNavStack } from '@/core/nav/navStack'
import {
  type BookDownloadError,
  cancelBookDownload,
  downloadingBookId,
  startBookDownload,
  useBookDownload,
} from '@/library/data/downloads/bookDownload'
import { noRoomText } from '@/library/data/downloads/fileDownload'
import { createResourceOpener } from '@/library/data/downloads/resourceOpener'
import type { CatalogBook, CatalogResource } from '@/library/data/libraryRecords'
import { getSavedFile } from '@/library/data/offlineFiles'
import { markResourceSeen } from '../store/resourceMarks'
import type { ReadingState } from './heroState'

// All book pages open and download their files through this module, so a download continues when its page is left.

/** A file of a book, and the page at which the reader should show it. */
interface Opening {
  book: BookRecord
  resource: CatalogResource
  page: number | null
}

const opener = createResourceOpener()
const { useResourceOpener } = opener

const useRequests = create(() => ({
  /** What the opener was last asked for. */
  opening: null as Opening | null,
  /** What to open when the download of its book finishes. */
  waiting: null as Opening | null,
  failure: null as BookDownloadError | null,
}))
const { getState, setState } = useRequests

const isWaitedFor = (entity: CatalogBook) => getState().waiting?.book.entityId === entity.id

export function useReadingState(): ReadingState {
  const { opening, waiting, failure } = useRequests()
  const { progress, error } = useBookDownload()
  return {
    opener: useResourceOpener(),
    openerBookId: opening?.book.id ?? null,
    download: progress,
    downloadError: error,
    waitingBookId: waiting?.book.entityId ?? null,
    failure,
  }
}

/** Opens a file in the reader, from the device or after its download. */
export function openResource(opening: Opening) {
  // Another file may still be loading. It is cancelled, because the student wants this one now.
  if (getState().opening?.resource.id !== opening.resource.id) opener.cancel()
  // A book that was waited for goes on downloading, but must not take the reader away from this file when it ends.
  setState({ opening, waiting: null, failure: null })
  // The request is read again at the end, because a second tap on the same file may have asked for another page.
  void opener.open(opening.resource, opening.book.entityId ?? 0, () => showInReader(getState().opening ?? opening))
}

/** Like `openResource`, for a book of several files. If the file isn't saved yet, it downloads them all first. */
export async function openAfterDownload(opening: Opening, entity: CatalogBook) {
  if (navigator.onLine === false || (await getSavedFile(opening.resource.id))) return openResource(opening)
  // This also clears an earlier failure of the opener, which would otherwise show again after the download.
  opener.cancel()
  setState({ waiting: opening })
  await downloadBook(entity)
}

/** The latest request for a download. The one before it takes a moment to end, and then has no say any more. */
let latest: { bookId: number } | null = null

/** Only one book downloads at a time, so another one gives way, even if it was to open in the reader. */
export async function downloadBook(entity: CatalogBook) {
  setState({ failure: null, waiting: isWaitedFor(entity) ? getState().waiting : null })
  if (downloadingBookId() === entity.id) return
  const request = { bookId: entity.id }
  latest = request
  await cancelBookDownload()
  if (latest !== request) return
  const { status, error } = await startBookDownload(entity)
  const { waiting } = getState()
  if (latest !== request || !waiting) return
  setState({ waiting: null, failure: error ? { bookId: entity.id, message: error } : null })
  if (status === 'done') showInReader(waiting)
  // A device without room for the book can still show the volume that the student wants.
  if (error === noRoomText) openResource(waiting)
}

export function cancelDownloadOf(entity: CatalogBook) {
  if (isWaitedFor(entity)) setState({ waiting: null })
  if (latest?.bookId === entity.id) latest = null
  if (downloadingBookId() === entity.id) void cancelBookDownload()
}

/** Stops whatever the book's read button is showing. */
export function cancelReading(entity: CatalogBook) {
  if (isWaitedFor(entity)) cancelDownloadOf(entity)
  else opener.cancel()
}

/** Opens the reader only if the book's page is still the topmost one, so a student who has left isn't pulled back. */
function showInReader({ book, resource, page }: Opening) {
  const { stack, openReaderAt } = useNavStack.getState()
  if (stack.findLast(entry => entry.kind === 'book')?.book.id !== book.id) return
  if (resource.role !== 'primary') markResourceSeen(book.id, resource.id)
  openReaderAt(book, { page, resourceId: resource.id })
}
