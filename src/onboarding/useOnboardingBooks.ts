import { bookFitsPlacement } from '@/books/store/bookLookup'
import { useLoadState } from '@/core/api/useLoadState'
import { toBookRecords } from '@/library/data/bookRecords'
import { useLibraryBooks } from '@/library/data/libraryQueries'
import type { StudentPlacement } from './placement'

/** The books of the catalogue, and which of them a student needs. */
export function useOnboardingBooks() {
  const { books: catalog, isLoading, error, refetch } = useLibraryBooks()
  const books = toBookRecords(catalog)
  const isError = error !== null
  const data = isLoading || isError ? undefined : catalog
  const load = useLoadState({ data, isError, isPaused: false, isFetching: isLoading })
  return {
    books,
    isLoading: load === 'loading',
    /** The books could not be loaded, which is not the same as having none. Late ones may still come. */
    failed: load === 'offline' && !books.length,
    isTrying: isLoading,
    retry: () => void refetch(),
    forPlacement: (placement: StudentPlacement | null) => books.filter(book => bookFitsPlacement(book, placement)),
  }
}
