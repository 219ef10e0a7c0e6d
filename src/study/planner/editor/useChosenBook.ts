import { bookRefOf } from '@/library/data/bookRecords'
import { useLibraryBooks } from '@/library/data/libraryQueries'
import type { CatalogBook } from '@/library/data/libraryRecords'
import { catalogBookLabel } from '../data/usePlannerData'
import type { BookPlace } from './editorForm'

export const bookFieldsOf = (book: CatalogBook) => ({
  bookId: book.id,
  bookRef: bookRefOf(book),
  bookLabel: catalogBookLabel(book),
})

export type ChosenBook = ReturnType<typeof useChosenBook>

/**
 * Looks the form's book up in the catalogue. A prefill knows only its ref and a planned task only its id, so `place` has
 * the missing fields filled in. If the catalogue doesn't have the book, it stays as it is.
 */
export function useChosenBook(given: BookPlace) {
  const { books: catalogue } = useLibraryBooks()
  const entry = catalogue.find(book => book.id === given.bookId || bookRefOf(book) === given.bookRef)
  return { catalogue, entry, place: entry ? { ...given, ...bookFieldsOf(entry) } : given }
}
