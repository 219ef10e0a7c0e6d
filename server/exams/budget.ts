import { toPdfPage, toPrintedPage } from '@/books/store/volumes'
import { type ExamSection, examSectionSchema } from '@/exams/data/examRecords'
import { primaryVolumesOf } from '@/library/data/bookRecords'
import type { CatalogBook, CatalogTopic } from '@/library/data/libraryRecords'
import type { Account } from '../core/state'
import type { KeptTask } from '../study/state'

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

/** A section with the printed pages of its budget that are not covered yet. They stay on the server. */
export type TrackedSection = ExamSection & { missing: number[] }

/** Returns a section with its progress. Each page counts once, however often and in whichever way it was covered. */
export function sectionWithProgress(
  student: Account,
  { id, book, ranges, pages: length = 0 }: Budget,
  fields: Omit<Partial<ExamSection>, 'id'> & { subject: string },
): TrackedSection {
  const budget = new Map(
    ranges.flatMap(({ from, to, volume }) =>
      Array.from({ length: Math.max(0, to - from + 1) }, (_, index) => [`${volume}:${from + index}`, from + index]),
    ) as [string, number][],
  )
  const done = Object.values(student.study.tasks).filter(task => task.is_completed)
  const isWhole = student.exams.marks.includes(id) || done.some(task => isForWhole(task, id))
  const pages = budget.size || length
  const section = { id, book_id: book?.id ?? null }
  const missing = [...budget]
    .filter(([place, page]) => !isWhole && !isRead(student, book, place) && !done.some(coversPage(section, page)))
    .map(([, page]) => page)
  const covered = isWhole ? pages : budget.size - missing.length
  const parsed = examSectionSchema.parse({
    ...fields,
    ...{ id, pages, covered, percent: percentOf(covered, pages) },
    ranges: ranges.map(({ from, to }) => ({ from, to })),
    ...(book && { book_id: book.id, book_ref: book.slug, book_name: book.short_label || book.label }),
  })
  return { ...parsed, missing }
}

/** What a task of the planner says about the pages that it stands for. */
export type TaskScope = Pick<KeptTask, 'exam_section_id' | 'exam_links' | 'book_id' | 'page_from' | 'page_to'>

/** A task without pages stands for its own whole section, but says nothing about those that it is only linked to. */
const isForWhole = ({ exam_section_id, page_from }: TaskScope, id: string) =>
  exam_section_id === id && page_from === null

/** `id` is the section's. A task for the same pages of the book counts too. */
export const coversPage =
  ({ id, book_id: book }: Pick<ExamSection, 'id' | 'book_id'>, page: number) =>
  ({ exam_section_id, exam_links, book_id, page_from, page_to }: TaskScope) => {
    const isForSection = exam_section_id === id || exam_links?.includes(id) || (book !== null && book_id === book)
    return isForSection && page_from !== null && page_from <= page && page <= (page_to ?? page_from)
  }

/** Returns what is missing of a section besides what the tasks stand for. */
export function missingBeside(tasks: readonly TaskScope[], section: TrackedSection) {
  if (tasks.some(task => isForWhole(task, section.id))) return { count: 0, pages: [] }
  const pages = section.missing.filter(page => !tasks.some(coversPage(section, page)))
  // A budget that names no pages has only a length.
  return { count: section.ranges.length ? pages.length : section.pages - section.covered, pages }
}

/** The reading record counts the pages of the file, while budgets name printed ones. */
function isRead({ reading }: Account, book: CatalogBook | undefined, place: string) {
  const [volume = '', page] = place.split(':')
  if (!book) return false
  const filePage = toPdfPage(Number(page), volumeOf(book, volume)?.printed_page_start)
  return (reading.books[book.slug ?? book.id]?.volumes[volume]?.[filePage]?.[0] ?? 0) > 0
}
