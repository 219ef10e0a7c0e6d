import type { MyExam } from '@/exams/data/examRecords'
import type { CatalogBook, CatalogTopic } from '@/library/data/libraryRecords'
import { addDays, relativeDayLabel, weekdayIndex } from '@/study/data/days/calendar'
import type { CounselPlan, CounselPlanItem } from '@/zerivu/counsel/counselPlan'
import { tehranDay } from '../core/clock'
import type { ApiServer } from '../core/server'
import type { Account } from '../core/state'
import { myExamsAnswer } from '../exams/examAnswers'
import { findBook } from '../library/catalog'
import { rememberedValues } from '../memory/memoryProfile'

// A plan by plain rules: the student's unread lessons, the hard subjects first, in the hours that the student has.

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
const roundMinutes = 25

interface PlanRequest {
  /** From the first to the last day of the plan. */
  dates: readonly string[]
  /** Lets the new plan take the place of what is planned for the same books up to its last day. */
  anew: boolean
  phases: boolean
}

interface Lesson extends Pick<CounselPlanItem, 'title' | 'bookId' | 'bookLabel'> {
  slug: string | null
  pages: ReturnType<typeof pagesOf>
}

export function writePlan(
  server: ApiServer,
  student: Account,
  { dates, anew, phases }: PlanRequest,
): CounselPlan | null {
  const today = tehranDay(server.clock.now())
  const unread = lessonsInTurn(student)
  const open = openTasks(student)
  const isReplaceable = (day: string) => day < today || (anew && day <= dates.at(-1)!)
  const replaceable = open.filter(
    ({ due_date, book_id }) => isReplaceable(due_date!) && unread.some(({ bookId }) => bookId === book_id),
  )
  const kept = open.filter(task => !replaceable.includes(task))
  const lessons = unread.filter(({ title }) => !kept.some(task => task.title === title))
  if (lessons.length === 0) return null

  const one = (dimension: string) => rememberedValues(student, dimension)[0] ?? ''
  const dayMinutes = minutesOfHours[one('habit.daily_hours')] ?? 100
  const span = Math.min(dayMinutes, minutesOfSpan[one('habit.focus_span')] ?? 50)
  const studyDays = rememberedValues(student, 'habit.study_days')
  const isStudyDay = (day: string) => studyDays.length === 0 || studyDays.includes(weekdays[weekdayIndex(day)]!)
  const startHour = one('habit.plan_style') === 'hourly' ? Number(one('habit.start_hour') || 17) : null
  const exam = nextExam(server, student)

  const plan: CounselPlan['days'] = []
  // A day that the student asks for by itself is planned even if it is usually free.
  for (const date of dates.length > 1 ? dates.filter(isStudyDay) : dates) {
    const taken = kept
      .filter(({ due_date }) => due_date === date)
      .reduce((sum, task) => sum + roundMinutes * task.estimated_pomodoros, 0)
    const places = Math.floor((dayMinutes - taken) / span)
    const items = lessons.splice(0, Math.max(0, places)).map(({ slug, pages, ...lesson }, place): CounselPlanItem => {
      const replaced = replaceable.filter(task => task.book_id === lesson.bookId)
      for (const task of replaced) replaceable.splice(replaceable.indexOf(task), 1)
      return {
        ...lesson,
        ...pages,
        minutes: span,
        start: startHour === null ? null : clockAt(60 * startHour + place * (span + breakMinutes)),
        examSectionId: exam?.sections.find(({ book_ref }) => book_ref === slug)?.id ?? null,
        examLinks: [],
        replaces: replaced.map(({ id, title, due_date }) => ({ id, title, date: due_date! })),
      }
    })
    if (items.length > 0) plan.push({ date, items })
  }
  if (plan.length === 0) return null
  return {
    title: titleOf(dates, today),
    days: plan,
    added: false,
    basis: basisOf(student, exam),
    ...(phases && { phases: phasesAfter(addDays(dates.at(-1)!, 1), student) }),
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

const openTasks = ({ study }: Account) =>
  Object.entries(study.tasks)
    .map(([id, task]) => ({ id, ...task }))
    .filter(task => !task.is_completed && !task.is_skipped && task.due_date && !task.routine_id)

function booksOf({ library }: Account): CatalogBook[] {
  return library.shelf.flatMap(slug => findBook(slug) ?? [])
}

const isHardBook = (student: Account) => {
  const words = rememberedValues(student, 'subject.weak').flatMap(id => subjectWords[id] ?? [])
  return ({ label }: CatalogBook) => words.some(word => word.test(label))
}

/** Returns the unread lessons, one of each book in turn. Hard books come first, and twice as often. */
function lessonsInTurn(student: Account): Lesson[] {
  const books = booksOf(student)
  const unread = new Map(books.map(book => [book.id, unreadLessons(student, book)]))
  const turns = [...books.filter(isHardBook(student)), ...books]
  const lessons: Lesson[] = []
  while ([...unread.values()].some(left => left.length > 0)) {
    for (const { id } of turns) lessons.push(...(unread.get(id)?.splice(0, 1) ?? []))
  }
  return lessons
}

function unreadLessons({ study }: Account, { id, slug, label, topics }: CatalogBook): Lesson[] {
  const hasLessons = (chapter: CatalogTopic) => topics.some(({ parent_id }) => parent_id === chapter.id)
  return topics
    .filter(topic => !hasLessons(topic) && !(`${slug}:${topic.id}` in study.lessons))
    .map(topic => ({ slug, title: `${label}: ${topic.label}`, bookId: id, bookLabel: label, pages: pagesOf(topic) }))
}

function pagesOf({ page_start, page_end }: CatalogTopic) {
  if (!page_start || !page_end || page_end < page_start) return { pageFrom: null, pageTo: null }
  return { pageFrom: page_start, pageTo: page_end }
}

/** Returns the next sitting of the exams that the student prepares for. */
function nextExam(server: ApiServer, student: Account) {
  const exams = myExamsAnswer(server, student).exams as unknown as MyExam[]
  const sittings = exams.flatMap(({ next_id, sittings: all }) => all.filter(({ id }) => id === next_id))
  return sittings.sort((a, b) => (a.days_left ?? 0) - (b.days_left ?? 0))[0]
}

function basisOf(student: Account, exam: ReturnType<typeof nextExam>) {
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
