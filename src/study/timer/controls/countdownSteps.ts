import { formatMinutesLong } from '@/core/format/durations'
import { clampFocusMinutes } from '../../data/records/preferences'

/** One minute at a time below ten, from there on to the next five. */
export function stepCountdown(minutes: number, direction: 1 | -1) {
  const step = minutes < 10 || (minutes === 10 && direction < 0) ? 1 : 5
  const next = direction > 0 ? Math.floor(minutes / step) * step + step : Math.ceil(minutes / step) * step - step
  return clampFocusMinutes(next)
}

export const countdownHint = (minutes: number) => (minutes < 60 ? 'از ۱ دقیقه تا ۳ ساعت' : formatMinutesLong(minutes))
