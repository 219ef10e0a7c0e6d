/*
 * Opens the reader for a stack entry, using the book that `currentBook` finds for it, and writes
 * the reached page back to that entry as the student reads.
 */
import { isMultiVolume } from '@/books/store/volumes'
import { routeChanged } from '@/core/history/pageHistory'
import { noteReachedPlace } from '@/core/nav/navEntry'
import { ReaderScreen } from '@/reader/ReaderScreen'
import { useReaderPage } from '@/reader/useReaderPage'
import { currentBook } from '../books/currentBook'
import type { PageProps } from './pageProps'

export function ReaderPage({ entry, books }: PageProps<'reader'>) {
  const props = useReaderPage({ ...entry, book: currentBook(entry.book, books) }, books)
  function onPageReached(page: number) {
    // The route of an attachment names only its book.
    if (entry.attachment) return
    // Only a multi-volume book takes the resource from the reader; otherwise the entry's own is
    // kept, with null for a missing one.
    const resourceId = isMultiVolume(props.book) ? props.resourceId : (entry.resourceId ?? null)
    noteReachedPlace(entry, { page, resourceId })
    routeChanged()
  }
  return <ReaderScreen {...props} onPageReached={onPageReached} />
}
