import { useLibraryBook } from '@/library/data/libraryQueries'
import type { CatalogTopic } from '@/library/data/libraryRecords'
import { type BookTopic, buildBookChapters } from '../progress/bookChapters'

/** Returns a book's topics and chapters. Both are empty until the book has loaded. */
export function useBookOutline(ref: string | null) {
  const detail = useLibraryBook(ref)
  const topics = detail.book?.topics.map(toBookTopic) ?? []
  return { detail, topics, chapters: buildBookChapters(topics) }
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
