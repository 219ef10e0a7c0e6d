import { sum } from '@/core/sum'
import type { PageRange } from '@/exams/data/examRecords'
import { buildExamPlan, planRoundMinutes } from '@/exams/plan/examPlan'
import type { CatalogBook, CatalogTopic } from '@/library/data/libraryRecords'
import { addDays, daysBetween, relativeDayLabel, weekdayIndex } from '@/study/data/days/calendar'
import type { CounselPlan, CounselPlanItem } from '@/zerivu/counsel/counselPlan'
import { tehranDay } from '../core/clock'
import type { ApiServer } from '../core/server'
import type { Account } from '../core/state'
import { chapterRange, coversPage, missingBeside, type TaskScope } from '../exams/budget'
import { preparationDays, type TrackedSitting, trackedExams } from '../exams/examAnswers'
import { findBook } from '../library/catalog'
import { rememberedValues } from '../memory/memoryProfile'

// A plan by plain rules: first what is missing for the exams ahead, then the student's unread lessons, the hard subjects
// first, in the hours that the student has.

const minutesOfHours: Partial<Record<string, number>> = { h1: 50, h2: 100, h4: 200, h6: 300 }
const minutesOfSpan: Partial<Record<string, number>> = { m25: 25, m50: 50, m90: 90 }
const weekdays = ['sat', 'sun', 'mon', 'tue', 'wed', 'thu', 'fri']
/** The subjects of the memory, by the words in a book's name. */
const subjectWords: Partial<Record<string, RegExp>> = {
  maths: /ریاضی|هندسه|حسابان|آمار/,
  physics: /فیزیک/,
  chemistry: /شیمی/,
  biology: /زیست/,
  persian: /فارسی|ادبیات/,
  arabic: /عربی/,
  religion: /دین/,
  english: /زبان/,
}

const breakMinutes = 10

interface PlanRequest {
  /** From the first to the last day of the plan. */
  dates: readonly string[]
  /** Lets the new plan take the place of what is planned for the same books up to its last day. */
  anew: boolean
  phases: boolean
  /** The sitting up to which the student wants to plan. */
  sitting?: TrackedSitting
}

type Work = Omit<CounselPlanItem, 'start' | 'examLinks' | 'replaces'>

interface ExamWork {
  /** The work is of no use from this day on. Null while the day is not announced. */
  examDay: string | null
  queue: Work[]
}

export function writePlan(
  server: ApiServer,
  student: Account,
  { dates, anew, phases, sitting }: PlanRequest,
): CounselPlan | null {
  const today = tehranDay(server.clock.now())
  const lastDay = dates.at(-1)!
  const one = (dimension: string) => rememberedValues(student, dimension)[0] ?? ''
  const dayMinutes = minutesOfHours[one('habit.daily_hours')] ?? 100
  const span = Math.min(dayMinutes, minutesOfSpan[one('habit.focus_span')] ?? 50)
  const studyDays = rememberedValues(student, 'habit.study_days')
  const isStudyDay = (day: string) => studyDays.length === 0 || studyDays.includes(weekdays[weekdayIndex(day)]!)
  const startHour = one('habit.plan_style') === 'hourly' ? Number(one('habit.start_hour') || 17) : null

  const exams = sittingsAhead(server, student).filter(
    ({ id, day }) => id === sitting?.id || (day && addDays(day, -preparationDays) <= lastDay),
  )
  const sections = exams.flatMap(exam => exam.sections)
  const unread = lessonsInTurn(student, span)
  const open = openTasks(student)
  const isReplaceable = ({ due_date, book_id, exam_section_id }: OpenTask) =>
    (due_date! < today || (anew && due_date! <= lastDay)) &&
    (sections.some(({ id }) => id === exam_section_id) || unread.some(({ bookId }) => bookId === book_id))
  const replaceable = open.filter(isReplaceable)
  const kept = open.filter(task => !isReplaceable(task))
  const isNew = ({ title }: Work) => !kept.some(task => task.title === title)
  const planned: TaskScope[] = []
  const forExams = exams.map((exam): ExamWork => {
    const inTime = kept.filter(({ due_date }) => !exam.day || due_date! < exam.day)
    const queue = examWork(exam, [...inTime, ...planned], dayMinutes, server.clock.now()).filter(isNew)
    planned.push(...queue.map(scopeOf))
    return { examDay: exam.day, queue }
  })
  const lessons = unread.filter(lesson => isNew(lesson) && !isCovered(lesson, [...planned, ...kept]))

  const plan: CounselPlan['days'] = []
  // A day that the student asks for by itself is planned even if it is usually free, and so are the last before an exam.
  const isFree = dates.length === 1 || !dates.some(isStudyDay)
  for (const date of isFree ? dates : dates.filter(isStudyDay)) {
    const taken = sum(
      kept.filter(({ due_date }) => due_date === date).map(task => planRoundMinutes * task.estimated_pomodoros),
    )
    const free = dayMinutes - taken
    const work: Work[] = []
    for (const exam of forExams) {
      const minutes = Math.max(free - minutesOf(work), minutesDueOn(date, exam, isStudyDay))
      if (!exam.examDay || date < exam.examDay) work.push(...takeWithin(exam.queue, minutes))
    }
    work.push(...takeWithin(lessons, free - minutesOf(work)))
    let minute = 60 * (startHour ?? 0)
    const items = work.map((item): CounselPlanItem => {
      const replaced = replaceable.filter(({ book_id, exam_section_id }) =>
        book_id === null ? exam_section_id === item.examSectionId : book_id === item.bookId,
      )
      for (const task of replaced) replaceable.splice(replaceable.indexOf(task), 1)
      const start = startHour === null ? null : clockAt(minute)
      minute += item.minutes + breakMinutes
      return {
        ...item,
        start,
        examLinks: [],
        replaces: replaced.map(({ id, title, due_date }) => ({ id, title, date: due_date! })),
      }
    })
    if (items.length > 0) plan.push({ date, items })
  }
  if (plan.length === 0) return null
  return {
    title: sitting ? `برنامه تا ${sitting.title}` : titleOf(dates, today),
    days: plan,
    added: false,
    basis: basisOf(student, sitting ?? exams[0]),
    ...(phases && { phases: phasesAfter(addDays(lastDay, 1), student) }),
  }
}

function titleOf(dates: readonly string[], today: string) {
  if (dates.length === 1) return `برنامهٔ ${relativeDayLabel(dates[0]!, today)}`
  return dates.length > 7 ? 'برنامهٔ دو هفتهٔ پیش رو' : 'برنامهٔ این هفته'
}

const clockAt = (minute: number) => {
  const capped = Math.min(1439, minute)
  return `${String(Math.floor(capped / 60)).padStart(2, '0')}:${String(capped % 60).padStart(2, '0')}`
}

type OpenTask = ReturnType<typeof openTasks>[number]

const openTasks = ({ study }: Account) =>
  Object.entries(study.tasks)
    .map(([id, task]) => ({ id, ...task }))
    .filter(task => !task.is_completed && !task.is_skipped && task.due_date && !task.routine_id)

/** The books of the shelf that can be read now. */
function booksOf({ library }: Account): CatalogBook[] {
  return library.shelf.flatMap(slug => findBook(slug) ?? []).filter(({ status }) => status === 'ready')
}

const isHardBook = (student: Account) => {
  const words = rememberedValues(student, 'subject.weak').flatMap(id => subjectWords[id] ?? [])
  return ({ label }: CatalogBook) => words.some(word => word.test(label))
}

const minutesOf = (work: readonly Work[]) => sum(work.map(({ minutes }) => minutes))

/** Takes out of the queue what comes first and fits into the minutes. */
function takeWithin(queue: Work[], minutes: number) {
  let left = minutes
  const taken = queue.findIndex(work => {
    left -= work.minutes
    return left < 0
  })
  return queue.splice(0, taken < 0 ? queue.length : taken)
}

/** Returns the day's share of an exam's work, all of which has to fit before the exam, also into too few hours. */
function minutesDueOn(date: string, { examDay, queue }: ExamWork, isStudyDay: (day: string) => boolean) {
  if (!examDay) return 0
  const days = Array.from({ length: Math.max(0, daysBetween(date, examDay)) }, (_, index) => addDays(date, index))
  return minutesOf(queue) / Math.max(1, days.filter(isStudyDay).length)
}

/** Returns the sittings that the student can still prepare for, each with its exam's name. Those without a day come last. */
export function sittingsAhead(server: ApiServer, student: Account) {
  const daysTo = ({ days_left }: TrackedSitting) => days_left ?? Number.POSITIVE_INFINITY
  return trackedExams(server, student)
    .flatMap(({ program, sittings }) =>
      sittings.map(sitting => ({ ...sitting, exam: program.custom ? program.title : program.provider })),
    )
    .filter(sitting => daysTo(sitting) > 0)
    .sort((a, b) => (daysTo(a) < daysTo(b) ? -1 : 1))
}

/** Returns what the sitting's budget still needs besides the tasks, cut as the exam's own plan cuts it. */
function examWork(sitting: TrackedSitting, tasks: readonly TaskScope[], dayMinutes: number, now: number): Work[] {
  const sections = sitting.sections.map(section => {
    const { count, pages } = missingBeside(tasks, section)
    return { ...section, ranges: toRanges(pages), pages: count, covered: 0 }
  })
  return buildExamPlan(sections, new Map(), sitting, now)
    .days.flatMap(({ drafts }) => drafts)
    .filter(({ sectionId }) => sectionId !== null)
    .map(({ title, rounds, sectionId, bookId, bookLabel, pageFrom, pageTo }) => ({
      ...{ title, bookId, bookLabel, pageFrom, pageTo, examSectionId: sectionId },
      minutes: Math.min(dayMinutes, planRoundMinutes * rounds),
    }))
}

function toRanges(pages: readonly number[]) {
  const ranges: PageRange[] = []
  for (const page of pages) {
    const last = ranges.at(-1)
    if (last?.to === page - 1) last.to = page
    else ranges.push({ from: page, to: page })
  }
  return ranges
}

const scopeOf = ({ examSectionId, bookId, pageFrom, pageTo }: Work): TaskScope => ({
  ...{ exam_section_id: examSectionId, exam_links: [], book_id: bookId },
  ...{ page_from: pageFrom, page_to: pageTo },
})

function isCovered({ bookId, pageFrom, pageTo }: Work, tasks: readonly TaskScope[]) {
  if (pageFrom === null || pageTo === null) return false
  const pages = Array.from({ length: pageTo - pageFrom + 1 }, (_, index) => pageFrom + index)
  return pages.every(page => tasks.some(coversPage({ id: '', book_id: bookId }, page)))
}

/** Returns the unread lessons, one of each book in turn. Hard books come first, and twice as often. */
function lessonsInTurn(student: Account, minutes: number): Work[] {
  const books = booksOf(student)
  const unread = new Map(books.map(book => [book.id, unreadLessons(student, book)]))
  const turns = [...books.filter(isHardBook(student)), ...books]
  const lessons: Work[] = []
  while ([...unread.values()].some(left => left.length > 0)) {
    for (const { id } of turns) {
      const next = unread.get(id)?.splice(0, 1) ?? []
      lessons.push(...next.map(lesson => ({ ...lesson, minutes, examSectionId: null })))
    }
  }
  return lessons
}

function unreadLessons({ study }: Account, book: CatalogBook) {
  const { id, slug, label, topics } = book
  const hasLessons = (chapter: CatalogTopic) => topics.some(({ parent_id }) => parent_id === chapter.id)
  return topics
    .filter(topic => !hasLessons(topic) && !(`${slug}:${topic.id}` in study.lessons))
    .map(topic => ({ title: `${label}: ${topic.label}`, bookId: id, bookLabel: label, ...pagesOf(book, topic) }))
}

/** The planner names printed pages, and the catalogue those of the file. */
function pagesOf(book: CatalogBook, topic: CatalogTopic) {
  const { page_start, page_end } = topic
  if (!page_start || !page_end || page_end < page_start) return { pageFrom: null, pageTo: null }
  const { from, to } = chapterRange(book, topic)
  return { pageFrom: from, pageTo: to }
}

function basisOf(student: Account, exam: TrackedSitting | undefined) {
  const hours = { h1: 'روزی ۱ ساعت', h2: 'روزی ۲ ساعت', h4: 'روزی ۳ تا ۴ ساعت', h6: 'روزی ۵ ساعت' }
  const asked = rememberedValues(student, 'habit.daily_hours')[0] as keyof typeof hours | undefined
  return [
    asked && hours[asked],
    booksOf(student).some(isHardBook(student)) && 'درس‌های سختت',
    'درس‌های نخونده',
    openTasks(student).length > 0 && 'کارهای «برنامه»ت',
    exam && `آزمون ${exam.title}`,
  ].filter(text => typeof text === 'string')
}

/** The months after the plan's days, each with two books. */
function phasesAfter(day: string, student: Account): CounselPlan['phases'] {
  const labels = booksOf(student).map(({ label }) => label)
  return Array.from({ length: 5 }, (_, place) => ({
    title: ['جمع کردن درس‌های عقب‌مونده', 'دور اول تست', 'مرور فصل‌های سخت', 'آزمون‌های جامع', 'مرور آخر'][place]!,
    from: addDays(day, 30 * place),
    to: addDays(day, 30 * place + 29),
    focus: [0, 1].flatMap(offset => labels[(2 * place + offset) % labels.length] ?? []),
    goal: place === 4 ? 'آخر این ماه هر فصل رو دو بار خوندی' : undefined,
  }))
}
