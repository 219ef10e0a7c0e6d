import { bookRefOf } from '@/library/data/bookRecords'
import { useLibraryBooks } from '@/library/data/libraryQueries'
import type { CatalogTopic } from '@/library/data/libraryRecords'
import { useLibraryBook } from '@/library/data/useLibraryBook'
import { type BookTopic, buildBookChapters } from '../progress/bookChapters'

/** Returns a book's topics and chapters. Until the book itself has loaded, they come from the catalogue's list. */
export function useBookOutline(ref: string | null) {
  const detail = useLibraryBook(ref)
  const entity = useLibraryBooks().books.find(known => bookRefOf(known) === ref) ?? null
  const topics = (detail.book ?? entity)?.topics.map(toBookTopic) ?? []
  return { detail, entity, topics, chapters: buildBookChapters(topics) }
}

const toBookTopic = (topic: CatalogTopic): BookTopic => ({
  id: topic.id,
  label: topic.label,
  number: topic.number,
  parentId: topic.parent_id,
  pageStart: topic.page_start,
  pageEnd: topic.page_end,
  resourceId: topic.resource_id,
})
