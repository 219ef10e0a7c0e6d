import { clamp } from '@/core/clamp'
import { toPersianDigits } from '@/core/format/persian'
import { datePartsOf } from '@/core/format/times'
import { sum } from '@/core/sum'
import {
  type ExamSitting,
  examProgramSchema,
  examSittingSchema,
  type MyExam,
  myExamSchema,
} from '@/exams/data/examRecords'
import { chapterUnit } from '@/exams/editor/sectionScope'
import { examFormats, examKindStyles, examKinds } from '@/exams/examLabels'
import { daysUntilSitting, isCustomExam, isExamOver } from '@/exams/followedExams'
import { addDays, daysBetween } from '@/study/data/days/calendar'
import { tehranDay } from '../core/clock'
import type { ApiServer } from '../core/server'
import type { Account } from '../core/state'
import { findBook } from '../library/catalog'
import { gradeIdOf, majorIdOf } from '../onboarding/catalog'
import {
  chapterRange,
  chaptersOf,
  firstVolume,
  missingBeside,
  percentOf,
  sectionWithProgress,
  type TrackedSection,
  wholeBook,
} from './budget'
import { type SampleProgram, type SampleSection, type SampleSitting, samplePrograms } from './programs'
import type { FollowedProgram, StoredExam, StoredSection } from './state'

const maxExams = 3
const maxOwnExams = 3

export const preparationDays = 14
const todayOf = ({ clock }: ApiServer) => tehranDay(clock.now())

/** The programmes begin around the day on which they are first asked for, so that there is always something ahead. */
function dayOf(server: ApiServer, inDays: number | null) {
  if (inDays === null) return null
  if (!server.state.exams.first_day) {
    server.state.exams.first_day = todayOf(server)
    server.changed()
  }
  return addDays(server.state.exams.first_day, inDays)
}

function lastDayOf(day: string | null, { days = 1 }: SampleSitting) {
  return day && days > 1 ? addDays(day, days - 1) : null
}

const persianYear = new Intl.DateTimeFormat('en-u-ca-persian', { year: 'numeric' })

/** It begins with Mehr, and the six months before that have 186 days. */
const schoolYear = (day: string) => {
  const year = Number(datePartsOf(persianYear, Date.parse(addDays(day, -186))).year)
  return toPersianDigits(`${year}–${year + 1}`)
}

function fitsStudent({ profile }: Account, { grades, majors }: SampleProgram) {
  const isOfMajor = !majors || majors.some(major => majorIdOf(major) === profile.major_id)
  return isOfMajor && grades.some(grade => gradeIdOf(grade) === profile.grade_id)
}

export function programAnswer(server: ApiServer, student: Account, program: SampleProgram) {
  const today = todayOf(server)
  const { id, provider, color, eligibility, choices, sittings } = program
  const days = sittings.flatMap(({ inDays }) => dayOf(server, inDays) ?? [])
  return examProgramSchema.parse({
    ...{ id, provider, color, eligibility, choices },
    title: program.title.replace('{year}', schoolYear(today)),
    kind: 'mock',
    fits: fitsStudent(student, program),
    sittings: sittings.length,
    next_day: days.find(day => day >= today),
    provider_order: samplePrograms.findIndex(other => other.provider === provider),
    sort_order: samplePrograms.indexOf(program),
  })
}

function programSection(student: Account, sittingId: string, index: number, section: SampleSection) {
  const { subject, questions, text, required, pages } = section
  const book = section.book ? findBook(section.book) : undefined
  const chapters = book ? chaptersOf(book) : []
  // It begins again when a book has no more chapters.
  const chapter = chapters[index % Math.max(1, chapters.length)]
  const budget = {
    id: `${sittingId}-${section.book ?? subject}`,
    book,
    ranges: book && chapter ? [chapterRange(book, chapter)] : [],
    pages,
  }
  return sectionWithProgress(student, budget, {
    ...{ subject, questions: questions ?? null, scope_text: text ?? null, required: required ?? null },
    topic_ids: chapter ? [chapter.id] : [],
  })
}

/** An option that is not among the picks is the first one of its choice. */
function pickedOptions({ choices = [] }: SampleProgram, picks: FollowedProgram['picks']) {
  return choices.flatMap(({ key, rule, options }) => (rule === 'all' ? options : (picks[key] ?? options.slice(0, 1))))
}

export type TrackedSitting = Omit<ExamSitting, 'sections'> & { sections: TrackedSection[] }

function trackedSitting(fields: object, sections: TrackedSection[]): TrackedSitting {
  const [pages, covered] = [sum(sections.map(({ pages }) => pages)), sum(sections.map(({ covered }) => covered))]
  const totals = { percent: percentOf(covered, pages), pages_left: pages - covered }
  return { ...examSittingSchema.parse({ ...fields, ...totals }), sections }
}

function programSittings(server: ApiServer, student: Account, program: SampleProgram, picks: FollowedProgram['picks']) {
  const picked = pickedOptions(program, picks)
  const included = program.sections.filter(({ option }) => !option || picked.includes(option))
  return program.sittings.map((sitting, index) => {
    const id = `${program.id}-${index + 1}`
    const day = dayOf(server, sitting.inDays)
    const day_end = lastDayOf(day, sitting)
    const fields = {
      ...{ id, day, day_end, day_note: sitting.note, kind: 'mock', format: 'test', format_label: 'تستی' },
      title: `مرحلهٔ ${toPersianDigits(index + 1)}`,
      total_questions: sum(included.map(({ questions = 0 }) => questions)),
      duration_min: program.minutes,
      days_left: day && daysUntilSitting(todayOf(server), day, day_end),
    }
    return trackedSitting(
      fields,
      included.map(section => programSection(student, id, index, section)),
    )
  })
}

function ownSection(student: Account, section: StoredSection) {
  const { id, subject, questions, note, whole_book, units } = section
  const book = section.book_id === null ? undefined : findBook(String(section.book_id))
  // The student chooses among the chapters of the whole book, while their own numbers begin again in each volume.
  const chapters = book ? chaptersOf(book).filter((_, index) => units.includes(chapterUnit(index + 1))) : []
  const named = section.ranges.map(range => ({ ...range, volume: firstVolume(book) }))
  const ofChapters = book ? chapters.map(chapter => chapterRange(book, chapter)) : []
  const ranges = book && whole_book ? wholeBook(book) : [...named, ...ofChapters]
  return sectionWithProgress(
    student,
    { id, book, ranges },
    {
      ...{ subject: subject || book?.short_label || book?.label || '', questions, whole_book },
      scope_text: note ?? (units.length ? units.join('، ') : null),
      topic_ids: chapters.map(chapter => chapter.id),
    },
  )
}

function ownSittings(server: ApiServer, student: Account, exam: StoredExam) {
  return exam.sittings.map(({ id, day, day_end = null, title, format, duration_min, sections }) => {
    const fields = {
      ...{ id, day, day_end, format, duration_min: duration_min ?? null, kind: exam.kind, kind_label: 'امتحان' },
      title: title || exam.title,
      format_label: examFormats.find(({ key }) => key === format)!.label,
      days_left: daysUntilSitting(todayOf(server), day, day_end),
    }
    return trackedSitting(
      fields,
      sections.map(section => ownSection(student, section)),
    )
  })
}

const ownProgram = ({ id, title, kind, color, sittings }: StoredExam) =>
  examProgramSchema.parse({
    ...{ id, title, kind, color: color ?? examKindStyles[kind].color, custom: true, sittings: sittings.length },
    provider: examKinds.find(({ key }) => key === kind)!.label,
  })

function paceOf(lead: number): MyExam['pace'] {
  if (Math.abs(lead) <= 10) return 'on_time'
  return lead > 0 ? 'ahead' : 'behind'
}

/**
 * A sitting is prepared for during its last two weeks, or from the day on which the student chose the exam. What the
 * planner has for today or later isn't expected yet, so that a plan that is being carried out is never behind.
 */
function progressOf({ study }: Account, sittings: TrackedSitting[], since = '') {
  const [next] = sittings
    .filter(({ days_left }) => days_left !== null && days_left >= 0)
    .sort((a, b) => a.days_left! - b.days_left!)
  const pages = sum(next?.sections.map(section => section.pages) ?? [])
  if (!next || pages === 0) return { next_id: next?.id ?? null, pace: null, expected_percent: null }
  const today = addDays(next.day!, -next.days_left!)
  const start = [addDays(next.day!, -preparationDays), since].sort()[1]!
  const expected = 100 * clamp(daysBetween(start, today) / Math.max(1, daysBetween(start, next.day!)))

  const ahead = Object.values(study.tasks).filter(
    ({ due_date, is_completed, is_skipped }) =>
      !is_completed && !is_skipped && due_date && due_date >= today && due_date < next.day!,
  )
  const unplanned = sum(next.sections.map(section => missingBeside(ahead, section).count))
  const planned = next.pages_left - unplanned
  const expectedByPlan = Math.min(expected, (100 * (pages - planned)) / pages)
  return { next_id: next.id, pace: paceOf(next.percent - expectedByPlan), expected_percent: expectedByPlan }
}

/** The student's exams, with what only the server knows of their sections. */
export function trackedExams(server: ApiServer, student: Account) {
  const { followed, own } = student.exams
  const programmes = followed.flatMap(({ program_id, since, ...choices }) => {
    const program = samplePrograms.find(({ id }) => id === program_id)
    if (!program) return []
    const sittings = programSittings(server, student, program, choices.picks)
    const progress = progressOf(student, sittings, since)
    return { ...choices, since, program: programAnswer(server, student, program), sittings, ...progress }
  })
  const owned = own.map(exam => {
    const sittings = ownSittings(server, student, exam)
    const { target_percent, since } = exam
    const progress = progressOf(student, sittings, since)
    return { program: ownProgram(exam), picks: {}, target_percent, since, sittings, ...progress }
  })
  return [...programmes, ...owned]
}

/** Exams that are over stay in the list, and the app counts them. So each of them raises the limit of its kind by one. */
export function myExamsAnswer(server: ApiServer, student: Account) {
  const exams = trackedExams(server, student).map(exam => myExamSchema.parse(exam))
  const over = exams.filter(isExamOver)
  const own = over.filter(isCustomExam).length
  return { exams, max_exams: maxExams + over.length - own, max_custom: maxOwnExams + own }
}
