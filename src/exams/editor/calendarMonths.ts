import { datePartsOf } from '@/core/format/times'
import { addDays, persianMonthName } from '@/study/data/days/calendar'

const lastDayAhead = 420

export interface CalendarMonth {
  label: string
  days: string[]
}

const yearFormat = new Intl.DateTimeFormat('fa-IR-u-ca-persian', { timeZone: 'UTC', year: 'numeric' })

// Formatted together, the year would come first.
const monthLabel = (day: string) =>
  `${persianMonthName(day)} ${datePartsOf(yearFormat, Date.parse(`${day}T12:00:00Z`)).year}`

/** Returns the days on which an exam can be, by month. The first month begins with today. */
export function examCalendarMonths(today: string): CalendarMonth[] {
  const months: CalendarMonth[] = []
  for (let ahead = 0; ahead <= lastDayAhead; ahead++) {
    const day = addDays(today, ahead)
    const label = monthLabel(day)
    const month = months.at(-1)
    if (month?.label === label) month.days.push(day)
    else months.push({ label, days: [day] })
  }
  return months
}
