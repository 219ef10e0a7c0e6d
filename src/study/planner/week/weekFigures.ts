import { canOpenBook } from '@/books/status/bookStatus'
import { sum } from '@/core/sum'
import { bookRefOf } from '@/library/data/bookRecords'
import type { CatalogBook } from '@/library/data/libraryRecords'
import { addDays } from '../../data/days/calendar'
import type { FocusSession } from '../../data/records/timer'
import { withoutOverdue } from '../data/agendas'
import { type StudyLog, studiedOn } from '../data/studyLog'
import type { PlannerData } from '../data/usePlannerData'
import { dayPlanSummary } from '../plannerTime'

export interface WeekDaySummary {
  day: string
  planned: number
  done: number
  total: number
  studied: number
}

const studyDayMinutes = 10
const leastBarMinutes = 60

export function weekFigures(
  week: readonly string[],
  data: Pick<PlannerData, 'agendaOf' | 'log' | 'roundMinutes' | 'today'>,
) {
  const days = week.map((day): WeekDaySummary => {
    const { planned, done, total } = dayPlanSummary(withoutOverdue(data.agendaOf(day)), data.roundMinutes)
    return { day, planned, done, total, studied: studiedOn(data.log, day) }
  })
  const sumOf = (figure: Exclude<keyof WeekDaySummary, 'day'>) => days.reduce((sum, day) => sum + day[figure], 0)
  const daysOver = week.filter(day => day < data.today)
  const before = studiedOn(data.log, ...daysOver.map(day => addDays(day, -7)))
  return {
    days,
    studied: studiedOn(data.log, ...week),
    planned: sumOf('planned'),
    done: sumOf('done'),
    total: sumOf('total'),
    studyDays: days.filter(day => day.studied >= studyDayMinutes).length,
    /** The change against the week before, in percent. A week that has begun is compared by its days that are over. */
    change: before > 0 ? Math.round((100 * studiedOn(data.log, ...daysOver)) / before) - 100 : null,
    /** The minutes that fill a day's bar. */
    scale: Math.max(leastBarMinutes, ...days.flatMap(day => [day.studied, day.planned])),
  }
}

export type WeekFigures = ReturnType<typeof weekFigures>

/**
 * Returns true if the student has also studied on another device. Only the rounds of this one tell their book, so no book
 * can then be called neglected.
 */
export function wasStudiedElsewhere(log: StudyLog, days: readonly string[]) {
  const ownMinutes = sum(days.flatMap(day => [...log.bookMinutesOn(day).values()]))
  return studiedOn(log, ...days) - ownMinutes >= studyDayMinutes
}

/** Returns the books of the shelf that can be read, in its order, on which no round has ended since the week began. */
export function neglectedBooks(
  shelf: readonly string[],
  catalogue: readonly CatalogBook[],
  sessions: readonly FocusSession[],
  saturday: string,
) {
  const weekStart = Date.parse(`${saturday}T00:00:00+03:30`)
  const studied = new Set(
    sessions.filter(({ completedAt }) => Date.parse(completedAt) >= weekStart).map(({ bookId }) => bookId),
  )
  return shelf
    .flatMap(ref => catalogue.find(book => bookRefOf(book) === ref) ?? [])
    .filter(book => canOpenBook(book) && !studied.has(book.id))
}
