import { toPersianDigits, twoDigits } from './persian'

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

/** Formats seconds as minutes and seconds, or minutes as hours and minutes: 125 becomes 2:05, in Latin digits. */
export function splitAtSixty(total: number) {
  const whole = Math.max(0, Math.floor(total))
  return `${Math.floor(whole / 60)}:${twoDigits(whole % 60)}`
}

/** Formats 75 as ۱:۱۵. There are no hours: 3725 is ۶۲:۰۵. */
export const minutesSecondsText = (seconds: number) => toPersianDigits(splitAtSixty(seconds))

/** Formats 125 as ۲:۰۵. */
export const hoursMinutesText = (minutes: number) => toPersianDigits(splitAtSixty(minutes))

/** Returns the time as minutes, and from an hour on as h:mm. */
export function studyTimeValue(seconds: number) {
  const minutes = Math.max(0, Math.floor(seconds / 60))
  if (minutes < 60) return { value: toPersianDigits(minutes), unit: 'دقیقه' }
  return { value: hoursMinutesText(minutes), unit: 'ساعت' }
}

/** Returns minutes as a figure with its unit: ۴۵ دقیقه, ۱:۳۰ ساعت or ۲ ساعت. */
export function durationFigure(minutes: number) {
  const whole = Math.max(0, Math.round(minutes))
  if (whole < 60) return { n: toPersianDigits(whole), unit: 'دقیقه' }
  return { n: whole % 60 ? hoursMinutesText(whole) : toPersianDigits(whole / 60), unit: 'ساعت' }
}
