import { twoDigits } from '@/core/format/persian'
import { sum } from '@/core/sum'
import { minuteMs } from '@/core/time/durations'
import { startOfTehranDay } from '@/core/time/tehranDays'
import { type AgendaItem, addDays } from '../data/days/calendar'
import { sessionSecondsOnDay } from '../data/days/today'
import type { StudyRoutine, StudyTask } from '../data/records/tasks'
import type { FocusSession } from '../data/records/timer'

// The planner counts lengths in minutes. A time of day is the minutes since midnight, from 0 to 1439.

export const minutesOfDay = 1440
export const sixOClock = 360

export const plannedTaskMinutes = (task: Pick<StudyTask, 'estimated_pomodoros'>, roundMinutes: number) =>
  Math.max(1, task.estimated_pomodoros) * Math.max(5, roundMinutes)

/** The minutes of the rounds that are still to be studied. A task can have none left before the student ticks it. */
export const openTaskMinutes = (task: StudyTask, roundMinutes: number) =>
  task.is_completed ? 0 : Math.max(0, task.estimated_pomodoros - task.completed_pomodoros) * Math.max(5, roundMinutes)

export interface DayLoad {
  /** The minutes of all items. */
  planned: number
  /** The minutes that are still to be studied. */
  open: number
  done: number
  total: number
}

export const totalTaskMinutes = (tasks: readonly StudyTask[], roundMinutes: number) =>
  tasks.reduce((total, task) => total + plannedTaskMinutes(task, roundMinutes), 0)

export function dayPlanSummary(items: readonly AgendaItem[], roundMinutes: number): DayLoad {
  const tasks = items.map(({ task }) => task)
  return {
    planned: totalTaskMinutes(tasks, roundMinutes),
    open: sum(tasks.map(task => openTaskMinutes(task, roundMinutes))),
    done: tasks.filter(task => task.is_completed).length,
    total: tasks.length,
  }
}

/** Estimates how many minutes the student can study in a day. Returns null if too few past days had any real study. */
export function usualDailyCapacity(dailyMinutes: readonly number[]): number | null {
  const studied = dailyMinutes.filter(minutes => minutes >= 10).sort((a, b) => a - b)
  if (studied.length < 3) return null
  const median = studied[Math.floor(studied.length / 2)]!
  return Math.max(60, 5 * Math.round((median * 1.25) / 5))
}

/**
 * Returns the unrounded minutes studied on the day by book id, with free study under null. Books that weren't studied
 * have no entry.
 */
export function minutesPerBookOnDay(sessions: readonly FocusSession[], day: string): Map<number | null, number> {
  const minutes = new Map<number | null, number>()
  for (const session of sessions) {
    const seconds = sessionSecondsOnDay(session, day)
    if (seconds > 0) minutes.set(session.bookId, (minutes.get(session.bookId) ?? 0) + seconds / 60)
  }
  return minutes
}

/** Returns the minutes since midnight for a text that begins with a clock time, and null for any other text. */
export function parseClockMinutes(text: string): number | null {
  const match = /^(\d{1,2}):(\d{2})/.exec(text)
  if (!match) return null
  const minutes = 60 * Number(match[1]) + Number(match[2])
  return minutes < minutesOfDay ? minutes : null
}

export function formatClockMinutes(minutes: number) {
  const wrapped = ((Math.round(minutes) % minutesOfDay) + minutesOfDay) % minutesOfDay
  return `${twoDigits(Math.floor(wrapped / 60))}:${twoDigits(wrapped % 60)}`
}

export const tehranMinutesNow = (instant = Date.now()) => Math.floor((instant - startOfTehranDay(instant)) / minuteMs)

/** How much of the day has passed, from 0 to 1. */
export const dayProgress = (minute: number, start = sixOClock) =>
  Math.min(Math.max((minute - start) / (minutesOfDay - start), 0), 1)

/** The hour map normally begins at 06:00, but at midnight if any slot starts earlier than that. */
export const startsBeforeSix = (slot: { start: number }) => slot.start < sixOClock

export const letGoAfterDays = 7

/** A task that is overdue by more than a week counts as abandoned. */
export const isLetGoTask = (task: Pick<StudyTask, 'due_date'>, day: string) =>
  task.due_date !== null && task.due_date < addDays(day, -letGoAfterDays)

export function routineOrder(a: StudyRoutine, b: StudyRoutine) {
  const [startA, startB] = [a.start_time ?? '99', b.start_time ?? '99']
  return Number(b.is_active) - Number(a.is_active) || (startA < startB ? -1 : startA > startB ? 1 : 0)
}

interface Topic {
  id: string
  label: string
  parent_id: string | null
}

export function topicLabelWithParent(topic: Topic, topics: readonly Topic[]) {
  const parent = topics.find(other => other.id === topic.parent_id)
  return parent ? `${parent.label}، ${topic.label}` : topic.label
}
