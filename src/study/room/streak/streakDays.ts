import { datePartsOf } from '@/core/format/times'
import { dayMs } from '@/core/time/durations'
import { isDayKey } from '../../data/days/calendar'
import type { StudyDay } from '../../data/records/replies'

// The streak counts Tehran's days, as the server does. Here a day is its number, as `tehranDayNumber` returns it.

/** Statuses of a streak whose flame is lit today. */
export const litTodayStatuses: readonly string[] = ['done', 'back', 'saved']

const persianMonth = new Intl.DateTimeFormat('en-US-u-ca-persian-nu-latn', {
  timeZone: 'UTC',
  year: 'numeric',
  month: 'numeric',
})
const months = new Map<number, string>()

/** Year and month of the Persian calendar, as 1405-1. */
export function persianMonthOf(dayNumber: number): string {
  let name = months.get(dayNumber)
  if (!name) {
    const { year, month } = datePartsOf(persianMonth, dayNumber * dayMs)
    name = `${year}-${month}`
    months.set(dayNumber, name)
  }
  return name
}

/** The next last days of Persian months, from the given day on. */
export function persianMonthEnds(start: number, count: number): number[] {
  const ends: number[] = []
  for (let day = start; ends.length < count; day++) {
    if (persianMonthOf(day) !== persianMonthOf(day + 1)) ends.push(day)
  }
  return ends
}

/** 0 for Saturday up to 6 for Friday. Day 0 was a Thursday. */
export const weekdayFromSaturday = (dayNumber: number) => (dayNumber + 5) % 7

/** The day number of a date such as 2026-03-21, or null. */
export const parseDayKey = (key: string): number | null => (isDayKey(key) ? Date.parse(key) / dayMs : null)

/** The days whose flame was lit. */
export function litDaySet(days: readonly StudyDay[]): Set<number> {
  return new Set(days.flatMap(day => (day.lit ? (parseDayKey(day.date) ?? []) : [])))
}

// How the flame is shown

export const flameSizes = {
  md: { box: 52, flame: 28, ring: 5 },
  sm: { box: 44, flame: 24, ring: 4 },
} as const

export const flamePillStyles = {
  lit: 'bg-ember-quiet text-ember-text',
  unlit: 'bg-ink/7 text-mut',
  frozen: 'bg-info-quiet text-info',
} as const

const glow = (color: string) => `radial-gradient(130% 100% at 100% 0, ${color}, transparent 58%)`

/** Background of a card, by the flame's state. */
export const streakBackdrops = {
  lit: glow('rgb(255 138 61 / 15%)'),
  frozen: glow('rgb(79 184 240 / 14%)'),
  unlit: undefined,
  pending: undefined,
} as const
