import { bookFitsPlacement } from '@/books/store/bookLookup'
import { hasReadingPositions, useContinueReading } from '@/books/store/positions'
import { readAsOf, useReadingPositionsVersion } from '@/books/store/readingVersion'
import { useShelfReady, useShelfStore } from '@/books/store/shelf'
import type { BookRecord } from '@/core/nav/bookRecord'
import { useOnboardingCatalog } from '@/onboarding/catalog'
import { useStudentPlacement } from '@/onboarding/useStudentPlacement'
import { homeStage } from './homeStage'

/** The student's books, out of the catalogue. */
export function useHomeBooks(books: BookRecord[], booksLoading: boolean) {
  const { student } = useStudentPlacement()
  const gradePending = useOnboardingCatalog().isLoading
  const shelfIds = useShelfStore(shelf => shelf.ids)
  const shelfKnown = useShelfReady()
  const lastRead = useContinueReading(books)
  const hasRead = readAsOf(useReadingPositionsVersion(), hasReadingPositions)

  // The book added last comes first.
  const shelfBooks = shelfIds.flatMap(id => books.find(book => book.id === id) ?? []).reverse()
  const booksPending = booksLoading && !books.length
  const stage = homeStage({
    hasLastRead: lastRead !== null,
    shelfBooks: shelfBooks.length,
    shelfIds: shelfIds.length,
    hasRead,
    booksPending,
    shelfKnown,
  })
  return {
    stage,
    lastRead,
    hasRead,
    shelfBooks,
    /** An empty shelf may yet fill. */
    shelfPending: booksPending || !shelfKnown,
    /** The books, or which of them are meant, are still on their way. */
    gradeBooksPending: booksPending || gradePending,
    gradeBooks: books.filter(book => bookFitsPlacement(book, student?.placement ?? null)),
    grade: student?.placement.gradeNumber ?? null,
    gradeLabel: student?.label ?? null,
  }
}

export type HomeBooks = ReturnType<typeof useHomeBooks>
