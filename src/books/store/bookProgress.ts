import { z } from 'zod'
import { toPersianDigits } from '@/core/format/persian'
import { formatRelativeDay } from '@/core/format/times'
import type { BookRecord, LessonSpan } from '@/core/nav/bookRecord'
import { readStored, readText, writeText } from '@/core/storage/localStore'
import { readPageCounts } from './pageCounts'
import { readReadingPosition } from './positions'
import { notifyPositionChange, readAsOf, useReadingPositionsVersion } from './readingVersion'
import { bookVolumes } from './volumes'

// How much of a book was read at least once, measured on the pages of its lessons.

const spanSchema = z.tuple([z.string(), z.number(), z.number()]).refine(([, from, to]) => from > 0 && to >= from)
const spanListSchema = z.array(z.unknown())

const outlineKey = (bookId: string) => `study.outline.${bookId}`

export function saveOutlineSpans(bookId: string, spans: readonly LessonSpan[]) {
  const text = JSON.stringify(spans)
  if (!bookId || !spans.length || text === readText(outlineKey(bookId))) return
  writeText(outlineKey(bookId), text)
  notifyPositionChange()
}

const readOutlineSpans = (bookId: string) =>
  (readStored(outlineKey(bookId), spanListSchema) ?? []).flatMap(span => {
    const read = spanSchema.safeParse(span).data
    return read ? [read] : []
  })

type MeasuredBook = Pick<BookRecord, 'id' | 'pages' | 'volumes' | 'lessons'>

/** From 0 to 100; any reading shows at least 1. */
export function bookProgressPercent(book: MeasuredBook): number {
  const ids = bookVolumes(book).map(volume => volume.resourceId)
  // The catalogue may not tell the lessons, but the book's own page has then stored them.
  const spans = book.lessons?.length ? book.lessons : readOutlineSpans(book.id)
  let read = 0
  let total = spans.length ? 0 : Math.max(0, book.pages)
  for (const volume of ids.length ? ids : ['']) {
    const counts = readPageCounts(book.id, volume, ids[0])
    if (!spans.length) {
      read += Object.keys(counts).length
      continue
    }
    const pages = pagesOfSpans(spans.filter(span => span[0] === volume))
    total += pages.size
    for (const page of pages) if (counts[page]) read++
  }
  if (read <= 0 || total <= 0) return 0
  return Math.min(100, Math.max(1, Math.round((read / total) * 100)))
}

function pagesOfSpans(spans: readonly LessonSpan[]) {
  const pages = new Set<number>()
  for (const [, from, to] of spans) for (let page = from; page <= to; page++) pages.add(page)
  return pages
}

export function bookProgressLabel(book: MeasuredBook, now = Date.now()): string {
  const percent = bookProgressPercent(book)
  if (!percent) return 'شروع نشده'
  const at = readReadingPosition(book.id)?.at
  return `٪${toPersianDigits(percent)}${at === undefined ? '' : `، ${formatRelativeDay(at, now)}`}`
}

export function useBookProgress(book: MeasuredBook) {
  const version = useReadingPositionsVersion()
  return readAsOf(version, () => ({
    percent: bookProgressPercent(book),
    lastReadAt: readReadingPosition(book.id)?.at ?? null,
  }))
}

export function useStartedBookIds(books: readonly MeasuredBook[]): ReadonlySet<string> {
  const version = useReadingPositionsVersion()
  return readAsOf(version, () => new Set(books.filter(book => bookProgressPercent(book) > 0).map(book => book.id)))
}

export const useStartedBookCount = (books: readonly MeasuredBook[]) => useStartedBookIds(books).size
