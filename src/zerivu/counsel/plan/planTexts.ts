import { hoursMinutesText } from '@/core/format/durations'
import { spanText } from '@/core/format/lines'
import { toPersianDigits } from '@/core/format/persian'
import { daysBetween, persianDayNumber, persianMonthName, weekdayIndex, weekdayNames } from '@/study/data/days/calendar'

const roundMinutes = 25

/** The focus rounds that a plan's item takes. */
export const minutesToRounds = (minutes: number) => Math.min(8, Math.max(1, Math.round(minutes / roundMinutes)))

/** As 1:05, or 45′ below an hour. */
export function formatShortMinutes(minutes: number) {
  const whole = Math.max(0, Math.round(minutes))
  if (whole < 60) return `${toPersianDigits(whole)}′`
  return hoursMinutesText(whole)
}

export function planDayLabel(day: string, today: string) {
  const days = daysBetween(today, day)
  if (Number.isNaN(days)) return day
  return ['امروز', 'فردا'][days] ?? weekdayNames[weekdayIndex(day)] ?? day
}

/** Writes the two days with one month where they share it. */
export function phaseRange(from: string, to: string) {
  // The pattern of a day is known, but not that the calendar has it.
  if (Number.isNaN(daysBetween(from, to))) return ''
  const [first, last] = [from, to].map(day => ({ number: persianDayNumber(day), month: persianMonthName(day) }))
  const start = first!.month === last!.month && from !== to ? first!.number : `${first!.number} ${first!.month}`
  return spanText(start, `${last!.number} ${last!.month}`)
}

/** Leaves out a note in parentheses at the title's end. */
export const dropTrailingNote = (title: string) => title.replace(/\s*\([^()]*\)\s*$/, '').trim() || title
