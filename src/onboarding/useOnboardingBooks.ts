import { bookFitsPlacement } from '@/books/store/bookLookup'
import { toBookRecords } from '@/library/data/bookRecords'
import { useLibraryBooks } from '@/library/data/libraryQueries'
import type { StudentPlacement } from './placement'

/** The books of the catalogue, and which of them a student needs. */
export function useOnboardingBooks() {
  const { books: catalog, isLoading, error, refetch } = useLibraryBooks()
  const books = toBookRecords(catalog)
  return {
    books,
    isLoading,
    /** The books could not be loaded, which is not the same as having none. */
    failed: error !== null && !books.length,
    retry: () => void refetch(),
    forPlacement: (placement: StudentPlacement | null) => books.filter(book => bookFitsPlacement(book, placement)),
  }
}
