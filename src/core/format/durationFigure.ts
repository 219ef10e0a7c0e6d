import { hoursMinutesText } from './clock'
import { toPersianDigits } from './persian'

/** Returns minutes as a figure with its unit: ۴۵ دقیقه, ۱:۳۰ ساعت or ۲ ساعت. */
export function durationFigure(minutes: number) {
  const whole = Math.max(0, Math.round(minutes))
  if (whole < 60) return { n: toPersianDigits(whole), unit: 'دقیقه' }
  return { n: whole % 60 ? hoursMinutesText(whole) : toPersianDigits(whole / 60), unit: 'ساعت' }
}
