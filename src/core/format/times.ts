import { localDaysBetween } from '../time/localDays'
import { twoDigits } from './clock'
import { toPersianDigits } from './persian'

function hoursAndMinutes(minutes: number) {
  const total = Math.max(0, Math.round(minutes))
  return { hours: toPersianDigits(Math.floor(total / 60)), rest: toPersianDigits(total % 60), total }
}

export function formatMinutesShort(minutes: number) {
  const { hours, rest, total } = hoursAndMinutes(minutes)
  if (total < 60) return `${rest} د`
  return total % 60 === 0 ? `${hours} س` : `${hours} س ${rest} د`
}

export function formatMinutesLong(minutes: number) {
  const { hours, rest, total } = hoursAndMinutes(minutes)
  if (total < 60) return `${rest} دقیقه`
  return total % 60 === 0 ? `${hours} ساعت` : `${hours} ساعت و ${rest} دقیقه`
}

/** Formats the device's time of day, with no zero before the hour. */
export function formatTimeOfDay(instant: number | string) {
  const date = new Date(instant)
  return toPersianDigits(`${date.getHours()}:${twoDigits(date.getMinutes())}`)
}

/** Formats an instant as today (with the time), yesterday, or days or weeks ago, in the device's time zone. */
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
