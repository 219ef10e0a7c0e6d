import { joinParts, spanText } from '@/core/format/lines'
import { toPersianDigits } from '@/core/format/persian'
import type { BookRecord } from '@/core/nav/bookRecord'
import { pdfPageInVolume, printedPageInVolume, resolveVolumeId, volumeLabel } from '../store/volumes'
import { type BookChapter, wholeBookLabel } from './bookChapters'

// Page numbers and places as they are printed in the book.

export type PageNumbering = Pick<BookRecord, 'volumes' | 'printedPageStart'>
type VolumeId = string | null | undefined

/** A page before printed page 1 keeps the number that it has in the file. */
const printedPageNumber = (numbering: PageNumbering, volumeId: VolumeId, page: number) =>
  printedPageInVolume(numbering, volumeId, page) ?? page

export const printedPageText = (numbering: PageNumbering, volumeId: VolumeId, page: number) =>
  toPersianDigits(printedPageNumber(numbering, volumeId, page))

/** A span of PDF pages as printed ones. An end that the outline doesn't give is 0, and shows as a dash. */
export function pageSpanText(numbering: PageNumbering, volumeId: VolumeId, from: number, to: number) {
  const printed = (page: number) => (page > 0 ? printedPageText(numbering, volumeId, page) : '—')
  return `ص ${spanText(printed(from), printed(to))}`
}

export const pdfPageFromPrinted: (numbering: PageNumbering, volumeId: VolumeId, printed: number) => number =
  pdfPageInVolume

export const volumeLabelOf = (numbering: PageNumbering, resourceId: VolumeId) =>
  volumeLabel(numbering, resolveVolumeId(numbering, resourceId))

export function chapterPlaceLabel(numbering: PageNumbering, chapter: BookChapter) {
  const place = chapter.idx > 0 && `فصل ${toPersianDigits(chapter.idx)}`
  return joinParts([volumeLabelOf(numbering, chapter.resourceId), place]) || wholeBookLabel
}
