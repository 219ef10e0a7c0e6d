import { toPersianDigits } from './persian'

export const twoDigits = (value: number) => String(value).padStart(2, '0')
export const pad2Persian = (value: number) => toPersianDigits(twoDigits(value))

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

/** Formats the device's time of day, as in ۰۹:۰۵. */
export function clockTimeText(instant: number | string) {
  const time = new Date(instant)
  return `${pad2Persian(time.getHours())}:${pad2Persian(time.getMinutes())}`
}
