import type { BookChapter } from '@/books/progress/bookChapters'
import { findVolume, isMultiVolume, resolveVolumeId, volumeIndex } from '@/books/store/volumes'
import { clamp } from '@/core/clamp'
import type { BookRecord } from '@/core/nav/bookRecord'

/** A chapter or a lesson. Its span counts pages of the volume's file, and includes both ends. */
export interface OutlineSpan {
  id: string
  title: string
  shortTitle: string
  name: string
  page: number
  endPage: number
  resourceId: string | null
}

interface ReaderGoftar extends OutlineSpan {
  chapterIdx: number
  chapterTitle: string
}

export interface ReaderChapter extends OutlineSpan {
  idx: number
  goftars: ReaderGoftar[]
}

export interface ReaderOutline {
  chapters: ReaderChapter[]
  goftars: ReaderGoftar[]
}

type OutlineBook = Pick<BookRecord, 'id' | 'pages' | 'volumes'>
type VolumeId = string | null | undefined

export function buildReaderOutline(book: OutlineBook, bookChapters: readonly BookChapter[]): ReaderOutline {
  const chapters = bookChapters.map(chapter => toReaderChapter(book, chapter))
  return { chapters, goftars: chapters.flatMap(chapter => chapter.goftars) }
}

function toReaderChapter(book: OutlineBook, chapter: BookChapter): ReaderChapter {
  const { idx, title, goftars } = chapter
  const resourceId = resolveVolumeId(book, chapter.resourceId)
  const id = `${book.id}${isMultiVolume(book) ? `-v${volumeIndex(book, resourceId) + 1}` : ''}-c${idx}`
  return {
    id,
    idx,
    title,
    ...splitOutlineTitle(title),
    page: chapter.start || goftars[0]?.start || 1,
    endPage: chapter.end || goftars.at(-1)?.end || findVolume(book, resourceId)?.pages || book.pages,
    resourceId,
    goftars: (chapter.wholeUnit ? [] : goftars).map((goftar, index) => ({
      id: `${id}-g${index + 1}`,
      title: goftar.title,
      ...splitOutlineTitle(goftar.title),
      page: goftar.start,
      endPage: goftar.end,
      chapterIdx: idx,
      chapterTitle: title,
      resourceId: goftar.resourceId ? resolveVolumeId(book, goftar.resourceId) : resourceId,
    })),
  }
}

/** Splits a title such as "Chapter 2: The cell" into what stands before its first separator and what follows. */
function splitOutlineTitle(title: string) {
  const whole = title.trim()
  const [, before, after] = whole.match(/^(.*?)\s*[-–—:·]\s*(.*)$/s) ?? []
  return { shortTitle: before || whole, name: after ?? '' }
}

const isInVolume = (span: OutlineSpan, volumeId: VolumeId) => span.resourceId === (volumeId ?? null)
const holdsPage = (span: OutlineSpan, page: number) => span.page <= page && page <= span.endPage

export const goftarHasPage = (span: OutlineSpan, page: number, volumeId: VolumeId) =>
  isInVolume(span, volumeId) && holdsPage(span, page)

/** A page between two spans, such as one of exercises, belongs to the span before it. One before them all gets the first. */
const spanAt = <Span extends OutlineSpan>(spans: Span[], page: number) =>
  spans.find(span => holdsPage(span, page)) ??
  // A span whose pages are unknown starts at 0.
  spans.findLast(span => span.page > 0 && span.page <= page) ??
  spans[0]

/** Finds the chapter and the lesson of a page. */
export function locateInOutline(outline: ReaderOutline, page: number, volumeId: VolumeId) {
  const chapters = outline.chapters.filter(chapter => isInVolume(chapter, volumeId))
  const chapter = spanAt(chapters, page)
  return { chapter, goftar: chapter && spanAt(chapter.goftars, page) }
}

/** Returns the share of a span up to and including the page, in whole percent. */
export function spanPercent(page: number, start: number | null | undefined, end: number) {
  if (!start || end < start) return 0
  return Math.round(100 * clamp((page - start + 1) / (end - start + 1)))
}

/** Returns the start of the title of the lesson that holds a page, such as "Lesson 2". */
export const lessonNameAt = (outline: ReaderOutline, page: number, volumeId: VolumeId) =>
  outline.goftars.find(goftar => goftarHasPage(goftar, page, volumeId))?.title.split(/\s*[:.—]\s/)[0]
