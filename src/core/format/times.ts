import { localDaysBetween } from '../time/localDays'
import { pad2Persian, toPersianDigits, twoDigits } from './persian'

/** Formats the device's time of day, with no zero before the hour. */
export function formatTimeOfDay(instant: number | string) {
  const date = new Date(instant)
  return toPersianDigits(`${date.getHours()}:${twoDigits(date.getMinutes())}`)
}

/** Formats the device's time of day, as in ۰۹:۰۵. */
export function clockTimeText(instant: number | string) {
  const time = new Date(instant)
  return `${pad2Persian(time.getHours())}:${pad2Persian(time.getMinutes())}`
}

/**
 * Formats an instant as today (with the time), yesterday, or days or weeks ago, in the device's time zone. A component
 * passes `useLocalDay()` as `now`. Without it, the text is not formatted again at midnight.
 */
export function formatRelativeDay(instant: number | string, now = Date.now()) {
  const days = localDaysBetween(instant, now)
  if (days <= 0) return `امروز ${formatTimeOfDay(instant)}`
  if (days === 1) return 'دیروز'
  if (days < 7) return `${toPersianDigits(days)} روز پیش`
  if (days < 14) return 'هفتهٔ پیش'
  return `${toPersianDigits(Math.floor(days / 7))} هفته پیش`
}

let dayMonth: Intl.DateTimeFormat | undefined

/** Formats the day and month in the Persian calendar. Returns '' if the date is invalid or `Intl` fails. */
export function formatPersianDayMonth(instant: number | string | Date) {
  try {
    dayMonth ??= new Intl.DateTimeFormat('fa-IR-u-ca-persian', { day: 'numeric', month: 'long' })
    return dayMonth.format(new Date(instant))
  } catch {
    return ''
  }
}

type DateParts = Partial<Record<Intl.DateTimeFormatPartTypes, string>>

/**
 * Returns the parts of a date by their names. How a browser writes a whole date changes with its version, also for the
 * same country, so a program must not read the text.
 */
export const datePartsOf = (format: Intl.DateTimeFormat, instant: number): DateParts =>
  Object.fromEntries(format.formatToParts(instant).map(({ type, value }) => [type, value]))
