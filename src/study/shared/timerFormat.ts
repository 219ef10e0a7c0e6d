import { twoDigits } from '@/core/format/clock'
import { toPersianDigits } from '@/core/format/persian'

interface ClockParts {
  hours: number
  minutes: number
  seconds: number
}

export function clockParts(seconds: number): ClockParts {
  const whole = Math.max(0, Math.floor(seconds))
  return { hours: Math.floor(whole / 3600), minutes: Math.floor(whole / 60) % 60, seconds: whole % 60 }
}

/** As ۲۴:۵۹, and from an hour on as ۱:۰۲:۰۵. */
export function formatTimerClock(total: number) {
  const { hours, minutes, seconds } = clockParts(total)
  return toPersianDigits(`${hours ? `${hours}:` : ''}${twoDigits(minutes)}:${twoDigits(seconds)}`)
}
