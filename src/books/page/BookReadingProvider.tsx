import { type ReactNode, useRef, useState } from 'react'
import type { BookRecord } from '@/core/nav/bookRecord'
import { useNavStack } from '@/core/nav/navStack'
import type { CatalogBook, CatalogResource } from '@/library/data/libraryRecords'
import { getSavedFile, useOfflineFiles } from '@/library/data/offlineFiles'
import { type BookDownloadError, useBookDownload } from '@/library/data/useBookDownload'
import { useResourceOpener } from '@/library/data/useResource'
import { markResourceSeen } from '../store/resourceMarks'
import { BookReadingContext } from './bookReading'

interface Opening {
  book: BookRecord
  resource: CatalogResource
  page: number | null
}

/**
 * Opens and downloads books for all book pages. It is mounted above them, so a download continues when the student
 * leaves the page.
 */
export function BookReadingProvider({ children }: { children: ReactNode }) {
  const { entries, reload } = useOfflineFiles()
  const bookDownload = useBookDownload(reload)
  const opening = useRef<Opening>(null)
  const [openerBookId, setOpenerBookId] = useState<string | null>(null)
  const opener = useResourceOpener(() => showInReader(opening.current), reload)

  /** The book to open in the reader when its download finishes. */
  const waiting = useRef<{ entityId: number; opening: Opening }>(null)
  const [waitingBookId, setWaitingBookId] = useState<number | null>(null)
  const [failure, setFailure] = useState<BookDownloadError | null>(null)

  function open(next: Opening, entityId: number | undefined) {
    // Another file may still be loading. It is cancelled, because the student wants this one now.
    if (opener.state.phase !== 'idle' && opening.current?.resource.id !== next.resource.id) opener.cancel()
    opening.current = next
    setOpenerBookId(next.book.id)
    void opener.open(next.resource, entityId ?? 0)
  }

  function wait(next: typeof waiting.current) {
    waiting.current = next
    setWaitingBookId(next?.entityId ?? null)
  }

  async function download(entity: CatalogBook) {
    const { status, error } = await bookDownload.start(entity)
    if (status === 'busy' || waiting.current?.entityId !== entity.id) return
    const { opening } = waiting.current
    wait(null)
    if (status === 'done') showInReader(opening)
    else if (error) setFailure({ bookId: entity.id, message: error })
  }

  async function openAfterDownload(next: Opening, entity: CatalogBook) {
    setFailure(null)
    if (navigator.onLine === false || (await getSavedFile(next.resource.id))) return open(next, entity.id)
    const running = bookDownload.activeBookId()
    if (running !== null && running !== entity.id) await bookDownload.cancel()
    wait({ entityId: entity.id, opening: next })
    if (running !== entity.id) await download(entity)
  }

  function cancelDownload() {
    wait(null)
    void bookDownload.cancel()
  }

  const value = {
    files: entries,
    state: {
      opener: opener.state,
      openerBookId,
      download: bookDownload.state,
      downloadError: bookDownload.error,
      waitingBookId,
      failure,
    },
    openResource: (book: BookRecord, resource: CatalogResource, page: number | null) => {
      setFailure(null)
      open({ book, resource, page }, book.entityId)
    },
    openAfterDownload: (book: BookRecord, entity: CatalogBook, resource: CatalogResource, page: number | null) =>
      void openAfterDownload({ book, resource, page }, entity),
    cancelReading: (entity: CatalogBook) => (waitingBookId === entity.id ? cancelDownload() : opener.cancel()),
    download: (entity: CatalogBook) => void download(entity),
    cancelDownload,
    removeDownload: (entity: CatalogBook) => void bookDownload.remove(entity),
  }
  return <BookReadingContext value={value}>{children}</BookReadingContext>
}

/** Opens the reader only if the book's page is still in the stack, so a student who has left isn't pulled back. */
function showInReader(opening: Opening | null) {
  const { stack, openReaderAt } = useNavStack.getState()
  if (!opening || !stack.some(entry => entry.kind === 'book' && entry.book.id === opening.book.id)) return
  const { book, resource, page } = opening
  if (resource.role !== 'primary') markResourceSeen(book.id, resource.id)
  openReaderAt(book, { page, resourceId: resource.id })
}
