import { toPrintedPage } from '@/books/store/volumes'
import { clamp } from '@/core/clamp'
import { toPersianDigits } from '@/core/format/persian'
import { examProgramSchema, examSectionSchema, examSittingSchema, type MyExam } from '@/exams/data/examRecords'
import { primaryResourceOf } from '@/library/data/bookRecords'
import { addDays, daysBetween } from '@/study/data/days/calendar'
import { tehranDay } from '../core/clock'
import type { ApiServer } from '../core/server'
import type { Account } from '../core/state'
import { findBook } from '../library/catalog'
import { type SampleProgram, type SampleSubject, samplePrograms } from './programs'
import type { FollowedProgram } from './state'

const preparationDays = 14
const percentOf = (part: number, whole: number) => (whole ? Math.round((100 * part) / whole) : 0)
const sum = (values: number[]) => values.reduce((total, value) => total + value, 0)

/** Counts the pages of a range that a mark or the student's finished tasks cover. */
function coveredPages({ exams, study }: Account, sectionId: string, from: number, to: number) {
  const pages = Array.from({ length: to - from + 1 }, (_, index) => from + index)
  if (exams.marks.includes(sectionId)) return pages.length
  const done = Object.values(study.tasks).filter(
    task => task.is_completed && (task.exam_section_id === sectionId || task.exam_links?.includes(sectionId)),
  )
  return pages.filter(page =>
    done.some(({ page_from, page_to, exam_section_id }) =>
      // A piece without pages stands for its own whole section, but says nothing about those it is only linked to.
      page_from === null ? exam_section_id === sectionId : page_from <= page && page <= (page_to ?? page_from),
    ),
  ).length
}

/** The n-th sitting covers the n-th chapter of each book, and begins again when a book has no more. */
function sectionOf(student: Account, sittingId: string, index: number, [subject, bookRef, questions]: SampleSubject) {
  const book = findBook(bookRef)!
  const chapters = book.topics.filter(topic => topic.parent_id === null)
  const chapter = chapters[index % chapters.length]!
  const printed = (page: number | null) => toPrintedPage(page ?? 1, primaryResourceOf(book)?.printed_page_start) ?? 1
  const [from, to] = [printed(chapter.page_start), printed(chapter.page_end)]
  const id = `${sittingId}-${bookRef}`
  const pages = to - from + 1
  const covered = coveredPages(student, id, from, to)
  return examSectionSchema.parse({
    ...{ id, subject, questions, pages, covered, percent: percentOf(covered, pages) },
    ...{ book_id: book.id, book_ref: bookRef, book_name: book.short_label || book.label },
    ranges: [{ from, to }],
    topic_ids: [chapter.id],
  })
}

function sittingsOf(server: ApiServer, student: Account, program: SampleProgram) {
  return program.sittingDays.map((inDays, index) => {
    const id = `${program.id}-${index + 1}`
    const day = addDays(server.state.exams.first_day, inDays)
    const sections = program.subjects.map(subject => sectionOf(student, id, index, subject))
    const [pages, covered] = [sum(sections.map(({ pages }) => pages)), sum(sections.map(({ covered }) => covered))]
    return examSittingSchema.parse({
      ...{ id, day, sections, kind: 'mock', format: 'test', format_label: 'تستی' },
      title: `مرحلهٔ ${toPersianDigits(index + 1)}`,
      days_left: daysBetween(tehranDay(server.clock.now()), day),
      percent: percentOf(covered, pages),
      pages_left: pages - covered,
    })
  })
}

export function programAnswer(server: ApiServer, { sittingDays, ...program }: SampleProgram) {
  const today = tehranDay(server.clock.now())
  const days = sittingDays.map(inDays => addDays(server.state.exams.first_day, inDays))
  return examProgramSchema.parse({
    ...program,
    kind: 'mock',
    sittings: days.length,
    next_day: days.find(day => day >= today),
  })
}

function paceOf(lead: number): MyExam['pace'] {
  if (Math.abs(lead) <= 10) return 'on_time'
  return lead > 0 ? 'ahead' : 'behind'
}

function examAnswer(server: ApiServer, student: Account, { program_id, ...choices }: FollowedProgram): MyExam {
  const program = samplePrograms.find(({ id }) => id === program_id)!
  const sittings = sittingsOf(server, student, program)
  const next = sittings.find(({ days_left }) => days_left! >= 0)
  const expected = next ? 100 * clamp(1 - next.days_left! / preparationDays) : null
  return {
    ...choices,
    program: programAnswer(server, program),
    subject_targets: {},
    sittings,
    next_id: next?.id ?? null,
    pace: next ? paceOf(next.percent - expected!) : null,
    expected_percent: expected,
  }
}

export const myExamsAnswer = (server: ApiServer, student: Account) => ({
  exams: student.exams.followed.map(followed => examAnswer(server, student, followed)),
  max_exams: 3,
  max_custom: 0,
})
