import { addDays, daysBetween, tehranDayKey, weekdayIndex, weekdayNames } from '@/study/data/days/calendar'

export interface PlanningDay {
  date: string
  label: string
}

export function pieceDayLabel(day: string | null, now = Date.now()): string {
  if (day === null) return 'هر وقت'
  return ['دیروز', 'امروز', 'فردا'][daysBetween(tehranDayKey(now), day) + 1] ?? weekdayNames[weekdayIndex(day)]!
}

/** Returns up to `count` days from today to the eve of the exam. Today is included even if the exam is today or past. */
export function examDaysAhead(examDay: string | null, now = Date.now(), count = 7): PlanningDay[] {
  const today = tehranDayKey(now)
  return Array.from({ length: count }, (_, index) => addDays(today, index))
    .filter(date => date === today || !examDay || date < examDay)
    .map(date => ({ date, label: pieceDayLabel(date, now) }))
}
