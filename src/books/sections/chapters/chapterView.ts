/*
 * Works out what a chapter's screen and rows show: its span of pages and its tiles. There is one
 * tile for each shelf, in the given order, and the notes come last.
 */
import { toPersianDigits } from '@/core/format/persian'
import type { BookTile } from '../../controls/BookTileGrid'
import type { ResourceShelfSummary } from '../../page/useBookPageController'
import { type BookChapter, topicInChapter } from '../../progress/bookChapters'
import { chapterPages } from '../../progress/readingSummary'
import { shelfParam } from '../sectionRoutes'

/** Returns the chapter's first and last PDF page, or 0 for one that is unknown. */
export function chapterSpan(chapter: BookChapter) {
  const pages = chapterPages(chapter)
  // A start or end of 0 counts as missing and falls back to the chapter's list of pages. With a
  // start of 0 and pages 5 to 9, `from` is 5.
  return { from: chapter.start || (pages[0] ?? 0), to: chapter.end || (pages.at(-1) ?? 0) }
}

export function chapterTiles(
  chapter: BookChapter,
  shelves: readonly ResourceShelfSummary[],
  /** Null if the notes can't be read. */
  noteCount: number | null,
): BookTile[] {
  // The tile is wide after an even number of shelves, such as 4, and normal after 3. A count of 0
  // or null adds no number, but only 0 says that there are no notes.
  const notes: BookTile = {
    section: 'mine',
    title: 'یادداشت من',
    icon: 'note',
    tone: 'gold',
    wide: shelves.length % 2 === 0,
    sub: noteCount === 0 ? 'هنوز یادداشتی نیست' : 'یادداشت‌های این فصل',
    ...(noteCount && { count: { value: noteCount } }),
  }
  return [...shelves.map(shelf => shelfTile(chapter, shelf)), notes]
}

function shelfTile(chapter: BookChapter, { key, label, icon, tone, topicIds }: ResourceShelfSummary): BookTile {
  const tile = { section: 'materials', param: shelfParam(key, chapter.id), title: label, icon, tone } as const
  // Resources of the chapter or its goftars come first, and those for the whole book are mentioned
  // only if there are none. One own and two book-wide resources show a count of 1; without the own
  // one, the text mentions 2.
  const own = topicIds.filter(topicId => topicInChapter(chapter, topicId)).length
  if (own > 0) return { ...tile, sub: 'برای این فصل', count: { value: own } }
  const bookWide = topicIds.filter(topicId => topicId === null).length
  return { ...tile, sub: bookWide > 0 ? `${toPersianDigits(bookWide)} مورد برای کل کتاب` : 'هنوز چیزی نیست' }
}
