import { canOpenBook } from '@/books/status/bookStatus'
import { toPersianDigits } from '@/core/format/persian'
import type { BookRecord } from '@/core/nav/bookRecord'
import type { StudyTask } from '../data/records/tasks'

/** Where the student stopped reading a book. */
export interface ReadingSpot {
  /** The page number as printed in the volume. */
  page: number | null
  /** Null unless the book has several volumes. */
  volumeLabel: string | null
  /** When the book was last read, in ms since the epoch. */
  at: number
}

export interface PlanSuggestion {
  /** The book's ref. */
  key: string
  bookRef: string
  title: string
  line: string
  rounds: number
  cover: readonly [string, string]
}

function suggestion(book: BookRecord, verb: string, place: string, rounds: number): PlanSuggestion {
  const [first, second, third] = book.palette
  return {
    key: book.id,
    bookRef: book.id,
    title: `${verb} ${book.shortTitle || book.title}`,
    line: `${place} • ${toPersianDigits(rounds)} دور`,
    rounds,
    cover: [first, third ?? second],
  }
}

function placeOf({ page, volumeLabel }: ReadingSpot) {
  if (page === null) return 'از همانجا که بودی'
  return `از صفحهٔ ${toPersianDigits(page)}${volumeLabel ? ` ${volumeLabel}` : ''}`
}

/**
 * Suggests up to two books for an empty plan: the most recently read ones or, if none has been started, the first ones.
 * They are books of the shelf, and only for an empty shelf any of the catalogue. Those with an open task are left out,
 * and those that can't be opened.
 */
export function planStartSuggestions(
  tasks: readonly StudyTask[],
  catalogue: readonly BookRecord[],
  shelf: readonly string[],
  spotOf: (book: BookRecord) => ReadingSpot | null,
): PlanSuggestion[] {
  const planned = new Set(tasks.filter(task => !task.is_completed && !task.is_skipped).map(task => task.book_ref))
  const books = shelf.length ? catalogue.filter(book => shelf.includes(book.id)) : catalogue
  const free = books.filter(book => canOpenBook(book) && !planned.has(book.id))
  const begun = free
    .flatMap(book => {
      const spot = spotOf(book)
      return spot ? [{ book, spot }] : []
    })
    .sort((a, b) => b.spot.at - a.spot.at)
  if (begun.length) return begun.slice(0, 2).map(({ book, spot }) => suggestion(book, 'ادامهٔ', placeOf(spot), 2))
  return free.slice(0, 2).map(book => suggestion(book, 'شروع', 'از اول کتاب', 1))
}
