import { bookRefOf } from '@/library/data/bookRecords'
import { catalog } from '../library/catalog'

/** Devices send the ids alone. */
export function bookNames({ book_id, topic_id }: { book_id: number | null; topic_id: string | null }) {
  const book = catalog.find(({ id }) => id === book_id)
  return {
    book_ref: book ? bookRefOf(book) : null,
    book_label: book ? book.short_label || book.label : null,
    topic_label: book?.topics.find(({ id }) => id === topic_id)?.label ?? null,
  }
}
