import { datePartsOf } from '@/core/format/times'
import { dayMs } from '@/core/time/durations'
import { nameBasedId } from '../records/nameBasedId'
import type { StudyRoutine, StudyTask, TaskMetric } from '../records/tasks'

// A day is a key such as 2026-03-21 and begins at midnight in Tehran. Weeks begin on Saturday.

export const everyDayMask = 127
export const weekdayShortNames = ['ش', 'ی', 'د', 'س', 'چ', 'پ', 'ج'] as const
export const weekdayNames = ['شنبه', 'یکشنبه', 'دوشنبه', 'سه‌شنبه', 'چهارشنبه', 'پنجشنبه', 'جمعه'] as const

const tehranDate = new Intl.DateTimeFormat('en-US', {
  timeZone: 'Asia/Tehran',
  year: 'numeric',
  month: '2-digit',
  day: '2-digit',
})
const halfHourMs = 1_800_000
const keysByHalfHour = new Map<number, string>()

/**
 * Returns the Tehran day of an instant. It is called for thousands of records at a time and formatting is slow, so the
 * result is cached per half hour. Tehran's midnight always falls on a UTC half hour, so no slot spans two days.
 */
export function tehranDayKey(instant = Date.now()): string {
  const slot = Math.floor(instant / halfHourMs)
  let key = keysByHalfHour.get(slot)
  if (!key) {
    const { year, month, day } = datePartsOf(tehranDate, slot * halfHourMs)
    key = `${year}-${month}-${day}`
    keysByHalfHour.set(slot, key)
  }
  return key
}

// Day arithmetic uses noon, so that no time zone offset can move a date to the day before or after.
const noonOf = (day: string) => Date.parse(`${day}T12:00:00Z`)

/**
 * Days from outside are checked with this, because the rules below throw for a day that doesn't exist. Some browsers
 * take 30 February for a day in March.
 */
export const isDayKey = (text: string) =>
  /^\d{4}-\d{2}-\d{2}$/.test(text) && new Date(noonOf(text)).getUTCDate() === Number(text.slice(8))

export const addDays = (day: string, days: number) => new Date(noonOf(day) + days * dayMs).toISOString().slice(0, 10)

/** The result is negative if `to` is the earlier day. */
export const daysBetween = (from: string, to: string) => Math.round((noonOf(to) - noonOf(from)) / dayMs)

/** Returns 0 for Saturday, up to 6 for Friday. */
export const weekdayIndex = (day: string) => (new Date(noonOf(day)).getUTCDay() + 1) % 7

export function weekDaysOf(day: string): string[] {
  const saturday = addDays(day, -weekdayIndex(day))
  return Array.from({ length: 7 }, (_, index) => addDays(saturday, index))
}

const persian = (options: Intl.DateTimeFormatOptions) =>
  new Intl.DateTimeFormat('fa-IR-u-ca-persian', { timeZone: 'UTC', ...options })
const dayNumber = persian({ day: 'numeric' })
const monthName = persian({ month: 'long' })
const dayAndMonth = persian({ day: 'numeric', month: 'long' })

export const persianDayNumber = (day: string) => dayNumber.format(noonOf(day))
export const persianMonthName = (day: string) => monthName.format(noonOf(day))
export const formatDayAndMonth = (day: string) => dayAndMonth.format(noonOf(day))
export const formatDayLong = (day: string) => `${weekdayNames[weekdayIndex(day)]} ${formatDayAndMonth(day)}`

export function relativeDayLabel(day: string, today: string) {
  if (day === today) return 'امروز'
  if (day === addDays(today, 1)) return 'فردا'
  if (day === addDays(today, -1)) return 'دیروز'
  return formatDayLong(day)
}

/** Bit 0 of the mask is Saturday, bit 6 Friday. */
export function weekdayMaskLabel(mask: number) {
  if (mask === everyDayMask) return 'هر روز'
  if (mask === 31) return 'شنبه تا چهارشنبه'
  if (mask === 63) return 'شنبه تا پنجشنبه'
  const names = weekdayNames.filter((_, index) => mask & (1 << index))
  const last = names.pop() ?? ''
  return names.length ? `${names.join('، ')} و ${last}` : last
}

/**
 * Returns the id of a routine's task for one day. Every device derives the same id, so two devices that both store the
 * task don't create a duplicate.
 */
export const routineTaskId = (routineId: string, day: string) =>
  nameBasedId('3f6d2c1e-8b4a-5d7f-9e2c-1a4b6c8d0e2f', `${routineId}:${day}`)

export interface AgendaItem {
  task: StudyTask
  /** True for a task that was generated from a routine and is not stored yet. */
  virtual: boolean
  /** True for an unfinished task of an earlier day, which is shown on today's agenda. */
  overdue: boolean
}

function isRoutineDay(routine: StudyRoutine, day: string) {
  const hasBegun = routine.start_date <= day && (!routine.end_date || routine.end_date >= day)
  return routine.is_active && hasBegun && (routine.weekdays & (1 << weekdayIndex(day))) !== 0
}

function routineTask(routine: StudyRoutine, day: string): StudyTask {
  return {
    id: routineTaskId(routine.id, day),
    title: routine.title,
    priority: 'med',
    estimated_pomodoros: routine.estimated_pomodoros,
    completed_pomodoros: 0,
    book_id: routine.book_id,
    book_ref: routine.book_ref,
    book_label: routine.book_label,
    topic_id: routine.topic_id,
    topic_label: routine.topic_label,
    is_completed: false,
    completed_at: null,
    client_updated_at: routine.client_updated_at,
    focus_seconds: 0,
    due_date: day,
    start_time: routine.start_time,
    remind_before_minutes: routine.remind_before_minutes,
    routine_id: routine.id,
    metrics: routine.metrics.map(metric => ({ ...metric, done: 0 })),
    is_skipped: false,
    exam_section_id: null,
    exam_links: [],
    page_from: null,
    page_to: null,
  }
}

/** Returns null if the stored task is not on that day's agenda, and otherwise whether it is overdue there. */
function agendaPlace(task: StudyTask, day: string, today: string): { overdue: boolean } | null {
  if (task.is_skipped) return null
  if (task.due_date === day) return { overdue: false }
  if (day !== today) return null
  if (task.due_date) return task.due_date < day && !task.is_completed ? { overdue: true } : null
  const isOfToday =
    !task.is_completed || (task.completed_at !== null && tehranDayKey(Date.parse(task.completed_at)) === day)
  return isOfToday ? { overdue: false } : null
}

function startMinute({ start_time }: StudyTask) {
  if (!start_time) return 1440
  const [hours, minutes] = start_time.split(':').map(Number)
  return hours! * 60 + minutes!
}

const textOrder = (a: string, b: string) => (a < b ? -1 : a > b ? 1 : 0)

function agendaOrder(a: AgendaItem, b: AgendaItem) {
  return (
    Number(a.task.is_completed) - Number(b.task.is_completed) ||
    Number(b.overdue) - Number(a.overdue) ||
    startMinute(a.task) - startMinute(b.task) ||
    textOrder(a.task.client_updated_at, b.task.client_updated_at)
  )
}

export function dayAgenda(
  day: string,
  tasks: readonly StudyTask[],
  routines: readonly StudyRoutine[],
  today: string,
): AgendaItem[] {
  // Several screens run this over thousands of tasks after each change, and `flatMap` would make an array for each.
  const stored: AgendaItem[] = []
  for (const task of tasks) {
    const place = agendaPlace(task, day, today)
    if (place) stored.push({ task, virtual: false, ...place })
  }
  if (day < today) return stored.sort(agendaOrder)

  const due = routines.filter(routine => isRoutineDay(routine, day)).map(routine => routineTask(routine, day))
  // Skipped tasks count as stored too. Otherwise the routine would generate the skipped task again.
  const storedIds = due.length ? new Set(tasks.map(task => task.id)) : null
  const virtual = due.filter(task => !storedIds?.has(task.id)).map(task => ({ task, virtual: true, overdue: false }))
  return [...stored, ...virtual].sort(agendaOrder)
}

export function agendaProgress(items: readonly AgendaItem[]) {
  return { done: items.filter(item => item.task.is_completed).length, total: items.length }
}

export function dayStatus(
  day: string,
  tasks: readonly StudyTask[],
  routines: readonly StudyRoutine[],
  today: string,
): 'none' | 'open' | 'done' {
  const { done, total } = agendaProgress(dayAgenda(day, tasks, routines, today).filter(item => !item.overdue))
  if (!total) return 'none'
  return done === total ? 'done' : 'open'
}

export const metricUnitLabels: Record<TaskMetric['kind'], string> = { tests: 'تست', pages: 'صفحه', count: '' }

export const metricUnitLabel = (metric: TaskMetric) =>
  metric.kind === 'count' ? metric.label || 'تا' : metricUnitLabels[metric.kind]
