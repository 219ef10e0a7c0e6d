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
import { placesOf, type TaskScope, type TrackedSection } from '../exams/budget'
import { preparationDays, type TrackedSitting } from '../exams/examAnswers'
import { rememberedValues } from '../memory/memoryProfile'
import { studyRecord } from '../study/studyRecord'
import {
  examWork,
  isWithin,
  lossOf,
  missingOnPage,
  placesAmong,
  scopeOf,
  sittingsAhead,
  type Work,
  withLinks,
} from './examWork'
import { booksOf, isHardBook, isLesson, lessonsInTurn } from './lessonWork'
import { minutesOfDay, startInTime, startTimes } from './startTimes'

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
  /** Lets the new plan take the place of what plans have put into the planner up to its last day. */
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
  /** The places that are planned for it now, in tasks that the new plan replaces. The student may have read some of them. */
  replanned: ReadonlySet<string>
}

interface PlannedDay {
  date: string
  work: Work[]
}

/** Returns null if there is nothing to plan, or no time for it. `staying` are the ids of tasks that must not be replaced. */
export function writePlan(
  server: ApiServer,
  student: Account,
  request: PlanRequest,
  staying: readonly string[] = [],
): CounselPlan | null {
  const { dates, anew, phases, sitting } = request
  const now = server.clock.now()
  const today = tehranDay(now)
  const dayAfter = addDays(dates.at(-1)!, 1)
  const hours = hoursOf(student)
  const ahead = sittingsAhead(server, student)
  const sections = ahead.flatMap(exam => exam.sections)
  const unread = lessonsInTurn(student, hours.span)

  const minuteOfNow = 10 * Math.ceil((now - startOfTehranDay(now)) / minuteMs / 10)
  const hasRoundToday = minuteOfNow + planRoundMinutes <= minutesOfDay
  const possible = dates.filter(date => date > today || hasRoundToday)
  // A day that the student asks for by itself is planned even if it is usually free, and so are the last before an exam.
  const isFree = dates.length === 1 || !possible.some(hours.isStudyDay)
  const studyDates = isFree ? possible : possible.filter(hours.isStudyDay)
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
    if (own.length === 0) return isLesson(task)
    return own.some(exam => exams.includes(exam))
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
    const hasPages = placesAmong(sections, task).some(place => pagesOfSitting.includes(place))
    return exam && exam.id !== sitting?.id && hasPages && !isRepetition(task, exam)
  }
  const replaceable = open.filter(
    task =>
      !staying.includes(task.id) &&
      // What the student has counted for a goal of her own would be lost with the task.
      task.metrics.length === 0 &&
      ((task.due_date! < (anew ? dayAfter : today) && isOfPlan(task)) ||
        (unread.some(({ title }) => title === task.title) && isWithin(placesOf(task), pagesOfSitting)) ||
        isShared(task)),
  )
  const kept = open.filter(task => !replaceable.includes(task))

  const isNew = ({ title }: Work) => !kept.some(task => task.title === title)
  const planned: TaskScope[] = []
  // While the exam's day is not announced, its work has to fit into the plan.
  const forExams = exams.map((exam): ExamWork => {
    const ofExams = replaceable.filter(task => examsOf(task).includes(exam) && isBefore(task.due_date!, exam))
    const replanned = new Set(ofExams.flatMap(task => placesAmong(sections, task)))
    return { exam, examDay: exam.day ?? dayAfter, queue: [], replanned }
  })
  // What exams share belongs to the one that the student asks for.
  const inTurn = forExams.toSorted((a, b) => Number(b.exam.id === sitting?.id) - Number(a.exam.id === sitting?.id))
  for (const own of inTurn) {
    const { exam } = own
    const isAskedFor = exam.id === sitting?.id
    const tasks = [...done, ...kept.filter(({ due_date }) => isBefore(due_date!, exam)), ...planned]
    const elsewhere = new Set(tasks.flatMap(placesOf))
    const missing = new Set(exam.sections.flatMap(section => section.missing))
    // The exam's page would sell again what it offers and the plan leaves out, or what was planned and is left out now.
    const isWanted = (place: string) =>
      isAskedFor || own.replanned.has(place) || (missing.has(place) && !elsewhere.has(place))
    const queue = examWork(exam, sections, tasks, isWanted, hours.minutes, now)
      .filter(work => isAskedFor || isNew(work))
      .map(work => withLinks(work, sections))
    planned.push(...queue.map(scopeOf))
    for (const work of queue) {
      // It has to be read before the first exam that needs it.
      const first = forExams.find(other => other === own || isNeeded(other, work, sections))
      first!.queue.push(work)
    }
  }
  const taken = [...done, ...kept, ...planned].flatMap(task => placesAmong(sections, task))
  const lessons = unread.filter(lesson => isNew(lesson) && !isWithin(placesOf(scopeOf(lesson)), taken))

  const { tasks, routines } = studyRecord(server, student)
  /** Returns what a day has without these tasks, and its first minute that isn't over. */
  const dayWithout = (removed: readonly OpenTask[]) => {
    const ids = new Set(removed.map(({ id }) => id))
    const others = tasks.filter(({ id }) => !ids.has(id))
    return (date: string) => ({
      agenda: dayAgenda(date, others, routines, today),
      from: date === today ? minuteOfNow : 0,
    })
  }
  /** Returns how many of the student's minutes a day has beside these tasks. */
  const freeMinutes = (date: string, tasks: readonly OpenTask[]) =>
    hours.minutes -
    planRoundMinutes * sum(tasks.filter(({ due_date }) => due_date === date).map(task => task.estimated_pomodoros))
  const dayToFill = dayWithout(replaceable)
  const days = studyDates.flatMap((date, index): PlannedDay[] => {
    const { agenda, from } = dayToFill(date)
    const room: DayRoom = {
      date,
      nextDate: studyDates[index + 1] ?? dayAfter,
      minutes: freeMinutes(date, kept),
      hasTime: work => !startTimes(lengthsOf(work), from, agenda).includes(null),
    }
    const work = takeDay(room, forExams, lessons, hours.isStudyDay)
    return work.length > 0 ? [{ date, work }] : []
  })
  if (days.length === 0) return null

  const placed = days.flatMap(({ work }) => work)
  // A task stays if an exam would lose pages with it, because the days have no room for them or come too late. Only lessons
  // give way where the planner has more of them than the student has hours.
  const losses = ahead.map(exam => {
    const keptInTime = kept.filter(({ due_date }) => isBefore(due_date!, exam))
    const newInTime = days.filter(({ date }) => isBefore(date, exam)).flatMap(({ work }) => work.map(scopeOf))
    const isLoss = lossOf(exam, sections, done, [...keptInTime, ...newInTime])
    return (task: OpenTask) => isBefore(task.due_date!, exam) && isLoss(task)
  })
  const ofLessons = open.filter(task => !task.exam_section_id)
  const needed = replaceable.filter(
    task =>
      losses.some(isLoss => isLoss(task)) && (task.exam_section_id || freeMinutes(task.due_date!, ofLessons) >= 0),
  )
  // What is still ahead would now be planned twice in part, so the rest is planned around it.
  const neededAhead = needed.filter(({ due_date }) => due_date! >= today).map(({ id }) => id)
  if (neededAhead.length > 0) return writePlan(server, student, request, [...staying, ...neededAhead])

  const replaced = replaceable.filter(task => successorOf(task, placed) && !needed.includes(task))
  return {
    title: sitting ? `برنامه تا ${sitting.title}` : titleOf(dates, today),
    days: itemsOf(days, replaced, hours, dayWithout(replaced)),
    added: false,
    basis: basisOf(student, sitting ?? exams[0]),
    ...(phases && { phases: phasesAfter(dayAfter, student) }),
  }
}

const isBefore = (date: string, { day }: TrackedSitting) => !day || date < day

/** Tells whether the exam needs some of the work's pages, which may be planned for another one. */
function isNeeded({ exam, replanned }: ExamWork, work: Work, all: readonly TrackedSection[]) {
  const missing = exam.sections.flatMap(section => section.missing)
  return placesAmong(all, scopeOf(work)).some(place => missing.includes(place) || replanned.has(place))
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

interface DayRoom {
  date: string
  /** The next day of the plan, or the one after it. */
  nextDate: string
  /** What is left of the student's hours. */
  minutes: number
  /** Tells whether the work can be done before the day ends. */
  hasTime: (work: readonly Work[]) => boolean
}

/** Takes a day's work out of what is left: first that for exams, then lessons. */
function takeDay(
  { date, nextDate, minutes, hasTime }: DayRoom,
  exams: readonly ExamWork[],
  lessons: Work[],
  isStudyDay: (day: string) => boolean,
) {
  const work: Work[] = []
  /** Takes out of the queue what comes first and fits into the minutes. On the last day before an exam it can get late. */
  const take = (queue: Work[], most: number, isLastDay = false) => {
    let left = most
    while (queue[0] && queue[0].minutes <= left && (isLastDay || hasTime([...work, queue[0]]))) {
      left -= queue[0].minutes
      work.push(queue.shift()!)
    }
  }
  for (const exam of exams.filter(({ examDay }) => date < examDay)) {
    const most = Math.max(minutes - minutesOf(work), minutesDueOn(date, exam, isStudyDay))
    take(exam.queue, most, nextDate >= exam.examDay)
  }
  take(lessons, minutes - minutesOf(work))
  return work
}

const lengthsOf = (work: readonly Work[]) => work.map(({ minutes }) => minutes)

const minutesOf = (work: readonly Work[]) => sum(lengthsOf(work))

/** Returns the day's share of an exam's work, all of which has to fit before the exam, also into too few hours. */
function minutesDueOn(date: string, { examDay, queue }: ExamWork, isStudyDay: (day: string) => boolean) {
  const days = Array.from({ length: daysBetween(date, examDay) }, (_, index) => addDays(date, index))
  return minutesOf(queue) / Math.max(1, days.filter(isStudyDay).length)
}

/** Returns the work that can take the task's place. */
const successorOf = ({ book_id, exam_section_id }: OpenTask, work: readonly Work[]) =>
  work.find(({ bookId, examSectionId }) => (book_id === null ? examSectionId === exam_section_id : bookId === book_id))

/** Gives the work its times of day, around what stays in the planner, and names the tasks that it replaces. */
function itemsOf(
  days: readonly PlannedDay[],
  replaced: readonly OpenTask[],
  { isHourly, startOf }: ReturnType<typeof hoursOf>,
  dayOf: (date: string) => { agenda: AgendaItem[]; from: number },
): CounselPlan['days'] {
  const placed = days.flatMap(({ work }) => work)
  return days.map(({ date, work }) => {
    const lengths = lengthsOf(work)
    const { agenda, from } = dayOf(date)
    const starts = startTimes(lengths, Math.max(startOf(lengths, agenda), from), agenda)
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
