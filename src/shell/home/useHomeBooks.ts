import { canOpenBook } from '@/books/status/bookStatus'
import { bookFitsPlacement } from '@/books/store/bookLookup'
import { hasReadingPositions, useContinueReading } from '@/books/store/positions'
import { readAsOf, useReadingPositionsVersion } from '@/books/store/readingVersion'
import { useShelfLoad, useShelfStore } from '@/books/store/shelf'
import type { BookRecord } from '@/core/nav/bookRecord'
import { useOnboardingCatalog } from '@/onboarding/catalog'
import { useStudentPlacement } from '@/onboarding/useStudentPlacement'
import { homeStage } from './homeStage'

/** Picks the student's books from the catalogue: the shelf, the book read last and the books of their grade. */
export function useHomeBooks(books: BookRecord[], booksLoading: boolean) {
  const { student } = useStudentPlacement()
  const gradePending = useOnboardingCatalog().isLoading
  const shelfIds = useShelfStore(shelf => shelf.ids)
  const shelfLoad = useShelfLoad()
  const lastRead = useContinueReading(books)
  const hasRead = readAsOf(useReadingPositionsVersion(), hasReadingPositions)

  // The book added last comes first.
  const shelfBooks = shelfIds.flatMap(id => books.find(book => book.id === id) ?? []).reverse()
  const firstBook = shelfBooks.find(canOpenBook)
  const booksPending = booksLoading && !books.length
  const stage = homeStage({
    hasLastRead: lastRead !== null,
    shelfBooks: shelfBooks.length,
    shelfIds: shelfIds.length,
    hasRead,
    booksPending: !books.length,
    shelfKnown: shelfLoad === 'ready',
  })
  return {
    stage,
    /** The catalogue or the shelf could not be loaded, so there may be books that can't be shown. */
    isMissing: shelfLoad === 'missing' || !(booksLoading || books.length),
    /** Null also if it can't be opened now, while another book of the shelf can. */
    lastRead: lastRead && firstBook && !canOpenBook(lastRead.book) ? null : lastRead,
    hasRead,
    shelfBooks,
    firstBook,
    /** True if there are books on the shelf, though they may not have loaded. */
    hasShelf: shelfBooks.length > 0 || (!books.length && shelfIds.length > 0),
    /** True while the shelf or the catalogue is loading, so an empty shelf may still fill. */
    shelfPending: booksPending || shelfLoad === 'loading',
    /** True while the catalogue or the data needed to tell the student's grade is loading. */
    gradeBooksPending: booksPending || gradePending,
    /** Those that can be read now. */
    gradeBooks: books.filter(book => canOpenBook(book) && bookFitsPlacement(book, student?.placement ?? null)),
    grade: student?.placement.gradeNumber ?? null,
    gradeLabel: student?.label ?? null,
  }
}

export type HomeBooks = ReturnType<typeof useHomeBooks>
