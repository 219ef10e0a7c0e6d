import { bookRefOf, toBookTopic } from '@/library/data/bookRecords'
import { useLibraryBooks } from '@/library/data/libraryQueries'
import { useLibraryBook } from '@/library/data/useLibraryBook'
import { buildBookChapters } from '../progress/bookChapters'

/** Returns a book's topics and chapters. Until the book itself has loaded, they come from the catalogue's list. */
export function useBookOutline(ref: string | null) {
  const detail = useLibraryBook(ref)
  const entity = useLibraryBooks().books.find(known => bookRefOf(known) === ref) ?? null
  const topics = (detail.book ?? entity)?.topics.map(toBookTopic) ?? []
  return { detail, entity, topics, chapters: buildBookChapters(topics) }
}
