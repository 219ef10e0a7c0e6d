import { persianDayNumber, persianMonthName } from '@/study/data/days/calendar'

/** Day and month of a day key; empty for one that is missing or can't be read. */
export function formatExamDay(day: string | null | undefined) {
  if (!day || Number.isNaN(Date.parse(`${day}T12:00:00Z`))) return ''
  return `${persianDayNumber(day)} ${persianMonthName(day)}`
}

export function examDayParts(day: string | null | undefined) {
  return day && formatExamDay(day) ? { day: persianDayNumber(day), month: persianMonthName(day) } : null
}
