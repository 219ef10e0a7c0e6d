import { toPdfPage, toPrintedPage } from '@/books/store/volumes'
import { type ExamSection, examSectionSchema } from '@/exams/data/examRecords'
import { primaryVolumesOf } from '@/library/data/bookRecords'
import type { CatalogBook, CatalogTopic } from '@/library/data/libraryRecords'
import type { Account } from '../core/state'

/** Printed pages of one volume of a book. */
interface BudgetRange {
  from: number
  to: number
  volume: string
}

export const percentOf = (part: number, whole: number) => (whole ? Math.round((100 * part) / whole) : 0)

const volumeOf = (book: CatalogBook, id: string | null) =>
  primaryVolumesOf(book).find(volume => volume.id === id) ?? primaryVolumesOf(book)[0]

export const chaptersOf = (book: CatalogBook) => book.topics.filter(({ parent_id }) => parent_id === null)

export function chapterRange(book: CatalogBook, chapter: CatalogTopic): BudgetRange {
  const volume = volumeOf(book, chapter.resource_id)
  const printed = (page: number | null) => toPrintedPage(page ?? 1, volume?.printed_page_start) ?? 1
  return { from: printed(chapter.page_start), to: printed(chapter.page_end), volume: volume?.id ?? '' }
}

/** Pages that the student named without a volume are those of the first one. */
export const firstVolume = (book: CatalogBook | undefined) => (book && primaryVolumesOf(book)[0]?.id) ?? ''

export function wholeBook(book: CatalogBook): BudgetRange[] {
  return chaptersOf(book).map(chapter => chapterRange(book, chapter))
}

interface Budget {
  id: string
  book: CatalogBook | undefined
  ranges: BudgetRange[]
  /** The length of a budget that names no pages. */
  pages?: number
}

/** Returns a section with its progress. Each page counts once, however often and in whichever way it was covered. */
export function sectionWithProgress(
  student: Account,
  { id, book, ranges, pages: length = 0 }: Budget,
  fields: Omit<Partial<ExamSection>, 'id'> & { subject: string },
): ExamSection {
  const budget = new Map(
    ranges.flatMap(({ from, to, volume }) =>
      Array.from({ length: Math.max(0, to - from + 1) }, (_, index) => [`${volume}:${from + index}`, from + index]),
    ) as [string, number][],
  )
  const isWhole = student.exams.marks.includes(id) || hasWholeTask(student, id)
  const pages = budget.size || length
  const readPages = [...budget].filter(
    ([place, page]) => isTaskDone(student, id, book, page) || isRead(student, book, place),
  )
  const covered = isWhole ? pages : readPages.length
  return examSectionSchema.parse({
    ...fields,
    ...{ id, pages, covered, percent: percentOf(covered, pages) },
    ranges: ranges.map(({ from, to }) => ({ from, to })),
    ...(book && { book_id: book.id, book_ref: book.slug, book_name: book.short_label || book.label }),
  })
}

const doneTasks = ({ study }: Account) => Object.values(study.tasks).filter(task => task.is_completed)

/** A task without pages stands for its own whole section, but says nothing about those that it is only linked to. */
const hasWholeTask = (student: Account, id: string) =>
  doneTasks(student).some(({ exam_section_id, page_from }) => exam_section_id === id && page_from === null)

const isTaskDone = (student: Account, id: string, book: CatalogBook | undefined, page: number) =>
  doneTasks(student).some(({ exam_section_id, exam_links, book_id, page_from, page_to }) => {
    const isForSection = exam_section_id === id || exam_links?.includes(id) || (book && book_id === book.id)
    return isForSection && page_from !== null && page_from <= page && page <= (page_to ?? page_from)
  })

/** The reading record counts the pages of the file, while budgets name printed ones. */
function isRead({ reading }: Account, book: CatalogBook | undefined, place: string) {
  const [volume = '', page] = place.split(':')
  if (!book) return false
  const filePage = toPdfPage(Number(page), volumeOf(book, volume)?.printed_page_start)
  return (reading.books[book.slug ?? book.id]?.volumes[volume]?.[filePage]?.[0] ?? 0) > 0
}
