import { sum } from '@/core/sum'
import { minuteMs } from '@/core/time/durations'
import { startOfTehranDay } from '@/core/time/tehranDays'
import { planRoundMinutes } from '@/exams/plan/examPlan'
import {
  type AgendaItem,
  addDays,
  dayAgenda,
  daysBetween,
  relativeDayLabel,
  weekdayIndex,
} from '@/study/data/days/calendar'
import type { CounselPlan } from '@/zerivu/counsel/counselPlan'
import { tehranDay } from '../core/clock'
import type { ApiServer } from '../core/server'
import type { Account } from '../core/state'
import { placesOf, type TaskScope } from '../exams/budget'
import { preparationDays, type TrackedSitting } from '../exams/examAnswers'
import { rememberedValues } from '../memory/memoryProfile'
import { studyRecord } from '../study/studyRecord'
import {
  examWork,
  isMissing,
  isWithin,
  missingOnPage,
  placesAmong,
  scopeOf,
  sittingsAhead,
  type Work,
  withLinks,
} from './examWork'
import { booksOf, isHardBook, lessonsInTurn } from './lessonWork'
import { startInTime, startTimes } from './startTimes'

// A plan by plain rules: first what is missing for the exams ahead, then the student's unread lessons, the hard subjects
// first, in the hours that the student has.

const minutesOfHours: Partial<Record<string, number>> = { h1: 50, h2: 100, h4: 200, h6: 300 }
const minutesOfSpan: Partial<Record<string, number>> = { m25: 25, m50: 50, m90: 90 }
/** When a day's work begins if the student names only a part of the day, or none. */
const usualHour = 17
const hourOfFreeTime: Partial<Record<string, number>> = { morning: 7, noon: 13, evening: usualHour, night: 20 }
const weekdays = ['sat', 'sun', 'mon', 'tue', 'wed', 'thu', 'fri']

interface PlanRequest {
  /** From the first to the last day of the plan. */
  dates: readonly string[]
  /** Lets the new plan take the place of what is planned for the same books up to its last day. */
  anew: boolean
  phases: boolean
  /** The sitting up to which the student wants to plan. */
  sitting?: TrackedSitting
}

interface ExamWork {
  exam: TrackedSitting
  /** The work is of no use from this day on. */
  examDay: string
  queue: Work[]
}

interface PlannedDay {
  date: string
  work: Work[]
}

export function writePlan(
  server: ApiServer,
  student: Account,
  { dates, anew, phases, sitting }: PlanRequest,
): CounselPlan | null {
  const now = server.clock.now()
  const today = tehranDay(now)
  const dayAfter = addDays(dates.at(-1)!, 1)
  const hours = hoursOf(student)
  const ahead = sittingsAhead(server, student)
  const sections = ahead.flatMap(exam => exam.sections)
  const unread = lessonsInTurn(student, hours.span)

  // A day that the student asks for by itself is planned even if it is usually free, and so are the last before an exam.
  const isFree = dates.length === 1 || !dates.some(hours.isStudyDay)
  const studyDates = isFree ? dates : dates.filter(hours.isStudyDay)
  const isInTime = ({ day }: TrackedSitting) => !day || studyDates.some(date => date < day)
  const isNear = ({ day }: TrackedSitting) => day && addDays(day, -preparationDays) < dayAfter
  const open = openTasks(student)
  /** Tells whether the student has missed tasks for the exam, which would otherwise stay behind. */
  const isLate = ({ sections }: TrackedSitting) =>
    open.some(task => task.due_date! < today && sections.some(({ id }) => id === task.exam_section_id))
  const exams = ahead.filter(exam => isInTime(exam) && (exam.id === sitting?.id || isNear(exam) || isLate(exam)))

  /**
   * Returns the coming exams for which a task was planned, first the one that it belongs to. The student's own tasks can
   * be linked to exams too, but belong to none.
   */
  const examsOf = ({ exam_section_id, exam_links }: OpenTask) => {
    const named = exam_section_id ? [exam_section_id, ...(exam_links ?? [])] : []
    return named.flatMap(id => ahead.find(exam => exam.sections.some(section => section.id === id)) ?? [])
  }
  const isOfPlan = (task: OpenTask) => {
    const own = examsOf(task)
    if (own.length === 0) return unread.some(({ bookId }) => bookId === task.book_id)
    // Lessons don't make up for an exam's pages, and an exam before the first study day needs its tasks where they are.
    return own.some(exam => exams.includes(exam)) && (task.due_date! < today || own.every(isInTime))
  }
  const done = Object.values(student.study.tasks).filter(task => task.is_completed)
  /** Tells whether earlier tasks have the same pages for the same exam, so that the student wants to read them again. */
  const isRepetition = (task: OpenTask, exam: TrackedSitting) => {
    const earlier = [...done, ...open.filter(({ due_date }) => due_date! < task.due_date!)]
    const first = exam.sections.flatMap(section => missingOnPage(earlier, section).places)
    return !placesAmong(sections, task).some(place => first.includes(place))
  }
  // The plan for an exam has all of its pages, so lessons and other exams' tasks with them would be in the planner twice.
  const pagesOfSitting = sitting?.sections.flatMap(({ places }) => places) ?? []
  const isShared = (task: OpenTask) => {
    const [exam] = examsOf(task)
    if (!exam || exam.id === sitting?.id || !isInTime(exam)) return false
    const places = placesAmong(sections, task)
    // What else the task has is planned anew, unless its exam is too far away for this plan.
    const isPlannedAnew = exams.includes(exam)
      ? places.some(place => pagesOfSitting.includes(place))
      : isWithin(places, pagesOfSitting)
    return isPlannedAnew && !isRepetition(task, exam)
  }
  const replaceable = open.filter(
    task =>
      (task.due_date! < (anew ? dayAfter : today) && isOfPlan(task)) ||
      (unread.some(({ title }) => title === task.title) && isWithin(placesOf(task), pagesOfSitting)) ||
      isShared(task),
  )
  const kept = open.filter(task => !replaceable.includes(task))

  const isNew = ({ title }: Work) => !kept.some(task => task.title === title)
  const planned: TaskScope[] = []
  // While the exam's day is not announced, its work has to fit into the plan.
  const forExams = exams.map((exam): ExamWork => ({ exam, examDay: exam.day ?? dayAfter, queue: [] }))
  // What exams share belongs to the one that the student asks for.
  const inTurn = forExams.toSorted((a, b) => Number(b.exam.id === sitting?.id) - Number(a.exam.id === sitting?.id))
  for (const own of inTurn) {
    const { exam } = own
    const isAskedFor = exam.id === sitting?.id
    const inTime = kept.filter(({ due_date }) => !exam.day || due_date! < exam.day)
    const tasks = [...inTime, ...(isAskedFor ? done : planned)]
    const queue = examWork(exam, sections, tasks, isAskedFor, hours.minutes, now)
      .filter(work => isAskedFor || isNew(work))
      .map(work => withLinks(work, sections))
    planned.push(...queue.map(scopeOf))
    for (const work of queue) {
      // It has to be read before the first exam that needs it.
      const first = forExams.find(other => other === own || isMissing(other.exam, work, sections))
      first!.queue.push(work)
    }
  }
  const taken = [...done, ...kept, ...planned].flatMap(task => placesAmong(sections, task))
  const lessons = unread.filter(lesson => isNew(lesson) && !isWithin(placesOf(scopeOf(lesson)), taken))

  const days = studyDates.flatMap((date): PlannedDay[] => {
    const rounds = sum(kept.filter(({ due_date }) => due_date === date).map(task => task.estimated_pomodoros))
    const free = hours.minutes - planRoundMinutes * rounds
    const work = takeDay(date, free, forExams, lessons, hours.isStudyDay)
    return work.length > 0 ? [{ date, work }] : []
  })
  if (days.length === 0) return null

  const placed = days.flatMap(({ work }) => work)
  const unplaced = forExams.flatMap(({ queue }) => queue)
  // A task for an exam stays if the days had no room for its pages.
  const replaced = replaceable.filter(
    task => successorOf(task, placed) && !unplaced.some(work => isForSamePages(work, task)),
  )
  return {
    title: sitting ? `برنامه تا ${sitting.title}` : titleOf(dates, today),
    days: itemsOf(server, student, days, replaced, hours),
    added: false,
    basis: basisOf(student, sitting ?? exams[0]),
    ...(phases && { phases: phasesAfter(dayAfter, student) }),
  }
}

/** Returns what the student has said about when she studies. */
function hoursOf(student: Account) {
  const one = (dimension: string) => rememberedValues(student, dimension)[0] ?? ''
  const minutes = minutesOfHours[one('habit.daily_hours')] ?? 100
  const studyDays = rememberedValues(student, 'habit.study_days')
  const startHour = one('habit.start_hour')
  const freeHours = rememberedValues(student, 'habit.free_time').flatMap(time => hourOfFreeTime[time] ?? [])
  const freeHour = freeHours.length > 0 ? Math.min(...freeHours) : usualHour
  return {
    minutes,
    /** How long a lesson takes. */
    span: Math.min(minutes, minutesOfSpan[one('habit.focus_span')] ?? 50),
    isStudyDay: (day: string) => studyDays.length === 0 || studyDays.includes(weekdays[weekdayIndex(day)]!),
    isHourly: one('habit.plan_style') === 'hourly',
    /** Returns the minute at which work of these lengths begins. At night, much work begins earlier, so that it fits. */
    startOf: (lengths: readonly number[], agenda: readonly AgendaItem[]) =>
      startHour ? 60 * Number(startHour) : startInTime(lengths, 60 * freeHour, 60 * usualHour, agenda),
  }
}

/** Takes a day's work out of what is left: first that for exams, then lessons. */
function takeDay(
  date: string,
  minutes: number,
  exams: readonly ExamWork[],
  lessons: Work[],
  isStudyDay: (day: string) => boolean,
) {
  const work: Work[] = []
  for (const exam of exams.filter(({ examDay }) => date < examDay)) {
    const free = minutes - minutesOf(work)
    work.push(...takeWithin(exam.queue, Math.max(free, minutesDueOn(date, exam, isStudyDay))))
  }
  return [...work, ...takeWithin(lessons, minutes - minutesOf(work))]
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
  const days = Array.from({ length: daysBetween(date, examDay) }, (_, index) => addDays(date, index))
  return minutesOf(queue) / Math.max(1, days.filter(isStudyDay).length)
}

/** Returns the work that can take the task's place. */
const successorOf = ({ book_id, exam_section_id }: OpenTask, work: readonly Work[]) =>
  work.find(({ bookId, examSectionId }) => (book_id === null ? examSectionId === exam_section_id : bookId === book_id))

const isForSamePages = ({ examSectionId, pageFrom, pageTo }: Work, { exam_section_id, page_from, page_to }: OpenTask) =>
  exam_section_id === examSectionId &&
  (page_from === null || pageFrom === null || (page_from <= pageTo! && pageFrom <= (page_to ?? page_from)))

/** Gives the work its times of day, around what stays in the planner, and names the tasks that it replaces. */
function itemsOf(
  server: ApiServer,
  student: Account,
  days: readonly PlannedDay[],
  replaced: readonly OpenTask[],
  { isHourly, startOf }: ReturnType<typeof hoursOf>,
): CounselPlan['days'] {
  const now = server.clock.now()
  const today = tehranDay(now)
  const minuteOfNow = 10 * Math.ceil((now - startOfTehranDay(now)) / minuteMs / 10)
  const { tasks, routines } = studyRecord(server, student)
  const staying = tasks.filter(({ id }) => !replaced.some(task => task.id === id))
  const placed = days.flatMap(({ work }) => work)
  return days.map(({ date, work }) => {
    const lengths = work.map(({ minutes }) => minutes)
    const agenda = dayAgenda(date, staying, routines, today)
    const earliest = Math.max(startOf(lengths, agenda), date === today ? minuteOfNow : 0)
    const starts = startTimes(lengths, earliest, agenda)
    const items = work.map((item, index) => ({
      ...item,
      start: isHourly ? starts[index]! : null,
      replaces: replaced
        .filter(task => successorOf(task, placed) === item)
        .map(({ id, title, due_date }) => ({ id, title, date: due_date! })),
    }))
    return { date, items }
  })
}

function titleOf(dates: readonly string[], today: string) {
  if (dates.length === 1) return `برنامهٔ ${relativeDayLabel(dates[0]!, today)}`
  return dates.length > 7 ? 'برنامهٔ دو هفتهٔ پیش رو' : 'برنامهٔ این هفته'
}

type OpenTask = ReturnType<typeof openTasks>[number]

const openTasks = ({ study }: Account) =>
  Object.entries(study.tasks)
    .map(([id, task]) => ({ id, ...task }))
    .filter(task => !task.is_completed && !task.is_skipped && task.due_date && !task.routine_id)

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
