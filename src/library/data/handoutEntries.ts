import { bookRefOf } from './bookRecords'
import type { CatalogBook, CatalogResource, HandoutEntry } from './libraryRecords'

export const toHandoutEntry = (book: CatalogBook, resource: CatalogResource): HandoutEntry => ({
  resource,
  book_id: book.id,
  book_ref: bookRefOf(book),
  book_label: book.label,
  book_short_label: book.short_label,
  grades: book.grades,
  topic_label: book.topics.find(topic => topic.id === resource.topic_id)?.label ?? null,
})

/** The handouts that the catalogue itself lists, for as long as the server's list of them has not come. */
export const handoutsOf = (books: readonly CatalogBook[]): HandoutEntry[] =>
  books.flatMap(book => book.resources.filter(({ handout }) => handout).map(handout => toHandoutEntry(book, handout)))
