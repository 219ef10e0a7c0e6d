import { hoursMinutesText } from '@/core/format/clock'
import { toPersianDigits } from '@/core/format/persian'

/** Minutes as a figure with its unit: ۴۵ دقیقه, ۱:۳۰ ساعت or ۲ ساعت. */
export function durationFigure(minutes: number) {
  const [hours, rest] = [Math.floor(minutes / 60), minutes % 60]
  if (!hours) return { n: toPersianDigits(minutes), unit: 'دقیقه' }
  return { n: rest ? hoursMinutesText(minutes) : toPersianDigits(hours), unit: 'ساعت' }
}
