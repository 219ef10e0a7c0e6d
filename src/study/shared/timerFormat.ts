import { toPersianDigits, twoDigits } from '@/core/format/persian'
import { splitSeconds } from '@/core/time/durations'

/** As ۲۴:۵۹, and from an hour on as ۱:۰۲:۰۵. */
export function formatTimerClock(total: number) {
  const { hours, minutes, seconds } = splitSeconds(total)
  return toPersianDigits(`${hours ? `${hours}:` : ''}${twoDigits(minutes)}:${twoDigits(seconds)}`)
}
