/*
 * Builds the sectioned rows of the switcher for one level of the reading path: volumes, chapters
 * or lessons. The level picks the branch, and the query narrows chapters and lessons before their
 * rows are made, while volumes are listed in full. Chapters and lessons share one row builder, so
 * both mark the current row and label their pages by the same rules. The page in a row stays a
 * page of the volume's file, and printed numbers appear only in its text.
 */
import { groupChaptersByVolume, matchesQuery } from '@/books/store/bookLookup'
import { bookVolumes, volumeLabel } from '@/books/store/volumes'
import { countLabel, joinParts, spanText } from '@/core/format/lines'
import type { BookRecord } from '@/core/nav/bookRecord'
import type { PrintedPageLabels } from '../state/printedPages'
import { goftarHasPage, type OutlineSpan, type ReaderChapter, type ReaderOutline } from '../state/readerOutline'
import type { ReaderCrumb } from '../toolbar/readingPath'

/** Where the student is. */
export interface SwitcherPlace {
  book: BookRecord
  outline: ReaderOutline
  page: number
  volumeId: string | null
  volumeOnDevice?: (volumeId: string) => boolean | undefined
}

export interface SwitcherRow {
  id: string
  number?: number
  title: string
  line: string
  isCurrent: boolean
  /** It is null for a whole volume. */
  page: number | null
  volumeId: string | null
}

interface SwitcherSection {
  heading?: string
  rows: SwitcherRow[]
}

/** Returns the volumes, or the chapters or lessons that match the query, as the switcher lists them. */
export function switcherSections(
  kind: ReaderCrumb['kind'],
  place: SwitcherPlace,
  numbering: PrintedPageLabels,
  query: string,
): SwitcherSection[] {
  const { book, outline } = place
  if (kind === 'volume') return [{ rows: volumeRows(place) }]

  // A row is current when the open page lies inside its span and in the same volume, so a page
  // between two spans marks none. The label uses the numbering of the span's own volume: where
  // file page 5 carries printed page 1, page 12 reads as 8.
  const rowOf = (span: OutlineSpan): SwitcherRow => ({
    id: span.id,
    title: span.title,
    line: `از صفحهٔ ${numbering.of(span.resourceId).label(span.page)}`,
    isCurrent: goftarHasPage(span, place.page, place.volumeId),
    page: span.page,
    volumeId: span.resourceId,
  })

  function chapterRow(chapter: ReaderChapter): SwitcherRow {
    const row = rowOf(chapter)
    const { label } = numbering.of(chapter.resourceId)
    // If this comes back empty, the line gives the chapter's page range in place of its first page
    // and lesson count.
    const lessons = countLabel(chapter.goftars.length, 'گفتار')
    const line = lessons ? `${row.line}، ${lessons}` : `صفحهٔ ${spanText(label(chapter.page), label(chapter.endPage))}`
    return { ...row, number: chapter.idx, line }
  }

  if (kind === 'chapter') {
    const matching = outline.chapters.filter(chapter => matchesQuery(chapter.title, query))
    return groupChaptersByVolume(matching, book.volumes).map(({ volume, items }) => ({
      heading: volume?.label,
      rows: items.map(chapterRow),
    }))
  }
  // The chapter's title is part of the text that is matched, so a query may name the chapter as
  // well as the lesson. Chapters left without rows, including those that have no lessons, are
  // dropped so that no heading stands alone.
  return outline.chapters
    .map(chapter => ({
      heading: joinParts([volumeLabel(book, chapter.resourceId), chapter.title], ' — '),
      rows: chapter.goftars.filter(goftar => matchesQuery(`${goftar.title} ${chapter.title}`, query)).map(rowOf),
    }))
    .filter(section => section.rows.length > 0)
}

function volumeRows({ book, volumeId, volumeOnDevice }: SwitcherPlace) {
  return bookVolumes(book).map(({ resourceId, label, pages }, index): SwitcherRow => {
    const isCurrent = resourceId === volumeId
    const isOnDevice = volumeOnDevice?.(resourceId)
    // Undefined means that nobody knows where the file is, also when there is no callback, and the
    // line then makes no claim about it. The open volume says that the student is here, whatever
    // the answer.
    const reach = isOnDevice !== undefined && (isOnDevice ? 'روی این دستگاه' : 'نیاز به اینترنت')
    const line = joinParts([countLabel(pages, 'صفحه'), isCurrent ? 'اینجایی' : reach])
    return { id: resourceId, number: index + 1, title: label, line, isCurrent, page: null, volumeId: resourceId }
  })
}
