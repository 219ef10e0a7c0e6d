import type { BookRecord, BookVolume } from '@/core/nav/bookRecord'
import { sum } from '@/core/sum'

// A book's volumes, and the page numbers printed in them. Elsewhere a page is one of the file.

type VolumesOf = Pick<BookRecord, 'volumes' | 'printedPageStart'> | null | undefined
type VolumeId = string | null | undefined

const noVolumes: BookVolume[] = []

export const bookVolumes = (book: VolumesOf) => book?.volumes ?? noVolumes
export const isMultiVolume = (book: VolumesOf) => bookVolumes(book).length > 1
export const firstVolumeId = (book: VolumesOf) => bookVolumes(book)[0]?.resourceId ?? null
export const volumeIndex = (book: VolumesOf, id: VolumeId) =>
  bookVolumes(book).findIndex(volume => volume.resourceId === id)
export const findVolume = (book: VolumesOf, id: VolumeId) =>
  (id && bookVolumes(book).find(volume => volume.resourceId === id)) || null
export const hasVolume = (book: VolumesOf, id: VolumeId) => findVolume(book, id) !== null
export const resolveVolumeId = (book: VolumesOf, id: VolumeId) =>
  findVolume(book, id)?.resourceId ?? firstVolumeId(book)

export function nextVolume(book: VolumesOf, id: VolumeId) {
  const index = volumeIndex(book, id)
  return (index >= 0 && bookVolumes(book)[index + 1]) || null
}

/** Null for a book of one volume, which needs no label. */
export const volumeLabel = (book: VolumesOf, id: VolumeId) =>
  isMultiVolume(book) ? (findVolume(book, id)?.label ?? null) : null

/** The page of the file that carries printed page 1; absent when both count alike. */
type PageStart = number | null | undefined

/** Null for a page before printed page 1. */
export function toPrintedPage(page: number, start: PageStart) {
  if (!start || start <= 1) return page
  return page < start ? null : page - start + 1
}

export const toPdfPage = (printed: number, start: PageStart) => (!start || start <= 1 ? printed : printed + start - 1)

/** Each volume counts for itself: one without a start does not take the book's. */
function pageStartOf(book: VolumesOf, id: VolumeId): PageStart {
  const volume = findVolume(book, id)
  return volume ? volume.printedPageStart : book?.printedPageStart
}

export const printedPageInVolume = (book: VolumesOf, id: VolumeId, page: number) =>
  toPrintedPage(page, pageStartOf(book, id))
export const pdfPageInVolume = (book: VolumesOf, id: VolumeId, printed: number) =>
  toPdfPage(printed, pageStartOf(book, id))

/** The pages that there are to read. The book's own page counts them alike. */
export const lessonPages = ({ lessons = [], pages }: BookRecord) =>
  sum(lessons.map(([, from, to]) => to - from + 1)) || pages
