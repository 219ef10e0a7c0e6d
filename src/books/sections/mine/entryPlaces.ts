import type { BookRecord } from '@/core/nav/bookRecord'
import { isOwnFileMark, type PageMark, textMarkupKinds } from '@/study/marks/pageMark'
import type { BookChapter } from '../../progress/bookChapters'
import { chapterPlaceLabel, printedPageText } from '../../progress/pageNumbering'
import { chapterAtPlace } from '../../progress/readingSummary'
import { bookVolumes, hasVolume, resolveVolumeId, volumeIndex } from '../../store/volumes'

/** Where a note or a mark is. A note on the whole book has no page. */
export interface EntryPlace {
  page: number | null
  resourceId?: string | null
}

/** Returns the functions that tell in which volume, chapter and printed page of the book a note or a mark lies. */
export function entryPlaces(book: BookRecord, chapters: readonly BookChapter[], primaryId: string | null) {
  const isOnBookText = ({ resourceId }: EntryPlace) =>
    !resourceId || resourceId === primaryId || hasVolume(book, resourceId)
  const fileOrder = (entry: EntryPlace) =>
    isOnBookText(entry) ? Math.max(0, volumeIndex(book, entry.resourceId)) : bookVolumes(book).length + 1

  return {
    isOnBookText,
    volumeOf: (entry: EntryPlace) =>
      entry.page !== null && isOnBookText(entry) ? resolveVolumeId(book, entry.resourceId) : null,
    chapterLabelOf({ page, resourceId }: EntryPlace) {
      if (page === null) return 'کل کتاب'
      const chapter = chapterAtPlace(book, chapters, page, resourceId)
      return chapter && chapterPlaceLabel(book, chapter)
    },
    printedPageOf: ({ page, resourceId }: EntryPlace) =>
      page === null ? null : printedPageText(book, resolveVolumeId(book, resourceId), page),
    /** Returns the marks on text, in the order of the book's volumes and then of its other files. */
    highlightsOf: (marks: readonly PageMark[]) =>
      marks
        .filter(mark => textMarkupKinds.includes(mark.kind) && !isOwnFileMark(mark))
        .sort((a, b) => fileOrder(a) - fileOrder(b) || a.page - b.page),
  }
}

export type EntryPlaces = ReturnType<typeof entryPlaces>
