import { toPdfPage, toPrintedPage } from '@/books/store/volumes'
import { type ExamSection, examSectionSchema } from '@/exams/data/examRecords'
import { primaryVolumesOf } from '@/library/data/bookRecords'
import type { CatalogBook, CatalogTopic } from '@/library/data/libraryRecords'
import type { Account } from '../core/state'
import { findBook } from '../library/catalog'
import type { KeptTask } from '../study/state'

/** Printed pages of one volume of a book. */
interface BudgetRange {
  from: number
  to: number
  volume: string
}

// A place is a page of one volume, as volume:page. The page numbers of a book begin again in its next volume.

const placesIn = ({ from, to, volume }: BudgetRange) =>
  Array.from({ length: Math.max(0, to - from + 1) }, (_, index) => `${volume}:${from + index}`)

export const pageOf = (place: string) => Number(place.split(':')[1])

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

/** A section with the places of its budget, and with those that are not covered yet. They stay on the server. */
export type TrackedSection = ExamSection & { places: string[]; missing: string[] }

/** Returns a section with its progress. Each page counts once, however often and in whichever way it was covered. */
export function sectionWithProgress(
  student: Account,
  { id, book, ranges, pages: length = 0 }: Budget,
  fields: Omit<Partial<ExamSection>, 'id'> & { subject: string },
): TrackedSection {
  const places = [...new Set(ranges.flatMap(placesIn))]
  const done = Object.values(student.study.tasks).filter(task => task.is_completed)
  const isWhole = student.exams.marks.includes(id) || done.some(task => isForWhole(task, id))
  const pages = places.length || length
  const read = places.filter(place => isRead(student, book, place))
  const missing = isWhole ? [] : placesBeside(done, id, places, read)
  const covered = isWhole ? pages : places.length - missing.length
  const parsed = examSectionSchema.parse({
    ...fields,
    ...{ id, pages, covered, percent: percentOf(covered, pages) },
    ranges: ranges.map(({ from, to }) => ({ from, to })),
    ...(book && { book_id: book.id, book_ref: book.slug, book_name: book.short_label || book.label }),
  })
  return { ...parsed, places, missing }
}

/** What a task of the planner says about the pages that it stands for. */
export type TaskScope = Pick<
  KeptTask,
  'title' | 'topic_id' | 'exam_section_id' | 'exam_links' | 'book_id' | 'page_from' | 'page_to'
>

/** The title under which a plan puts a lesson into the planner. */
export const lessonTitle = (book: CatalogBook, lesson: CatalogTopic) => `${book.label}: ${lesson.label}`

/** Returns the places of a task's pages. A task names no volume, so in a book of several only a lesson's is known. */
export function placesOf({ title, topic_id, book_id, page_from, page_to }: TaskScope): string[] {
  const book = book_id === null || page_from === null ? undefined : findBook(String(book_id))
  if (!book) return []
  const volumes = primaryVolumesOf(book)
  const isOfTask = (topic: CatalogTopic) => topic.id === topic_id || lessonTitle(book, topic) === title
  const volume = volumes.length > 1 ? book.topics.find(isOfTask)?.resource_id : volumes[0]?.id
  return volume ? placesIn({ from: page_from!, to: page_to ?? page_from!, volume }) : []
}

/** A task without pages stands for its own whole section, but says nothing about those that it is only linked to. */
const isForWhole = ({ exam_section_id, page_from }: TaskScope, id: string) =>
  exam_section_id === id && page_from === null

/**
 * Returns the places that are neither read nor stood for by a task. `id` is the section's. A task for the same pages of
 * the book counts too.
 */
function placesBeside(tasks: readonly TaskScope[], id: string, places: readonly string[], read: string[] = []) {
  const isForSection = ({ exam_section_id, exam_links }: TaskScope) =>
    exam_section_id === id || exam_links?.includes(id)
  const own = tasks.filter(isForSection)
  const known = new Set([...read, ...tasks.filter(task => !isForSection(task)).flatMap(placesOf)])
  const left = places.filter(place => !known.has(place))
  // The section's own tasks name no volume. As on the exam's page, each takes a number that is there twice only once.
  // What is known comes first, because the student mostly ticks the task for it as well.
  const placesOfPage = new Map<number, string[]>()
  for (const place of [...places.filter(place => known.has(place)), ...left]) {
    placesOfPage.set(pageOf(place), [...(placesOfPage.get(pageOf(place)) ?? []), place])
  }
  return left.filter(place => {
    const page = pageOf(place)
    return placesOfPage.get(page)!.indexOf(place) >= own.filter(task => hasPage(task, page)).length
  })
}

export const hasPage = ({ page_from, page_to }: TaskScope, page: number) =>
  page_from !== null && page_from <= page && page <= (page_to ?? page_from)

/** Returns what is missing of a section, or of the given places of it, besides what the tasks stand for. */
export function missingBeside(tasks: readonly TaskScope[], section: TrackedSection, missing = section.missing) {
  if (tasks.some(task => isForWhole(task, section.id))) return { count: 0, places: [] }
  const places = placesBeside(tasks, section.id, missing)
  // A budget that names no pages has only a length.
  return { count: section.ranges.length ? places.length : section.pages - section.covered, places }
}

/** Tells whether the student has read each page of a lesson, or has noted it as read. */
export function isLessonRead(student: Account, book: CatalogBook, lesson: CatalogTopic) {
  const places = lesson.page_start === null ? [] : placesIn(chapterRange(book, lesson))
  return places.length > 0 && places.every(place => isRead(student, book, place))
}

/** The reading record counts the pages of the file, while budgets name printed ones. */
function isRead({ reading }: Account, book: CatalogBook | undefined, place: string) {
  const [volume = '', page] = place.split(':')
  if (!book) return false
  const filePage = toPdfPage(Number(page), volumeOf(book, volume)?.printed_page_start)
  return (reading.books[book.slug ?? book.id]?.volumes[volume]?.[filePage]?.[0] ?? 0) > 0
}
