import { twoDigits } from '@/core/format/clock'

/** Returns hours, minutes and seconds as they are shown. The hours are left out when there are none. */
export function clockParts(totalSeconds: number): string[] {
  const hours = Math.floor(totalSeconds / 3600)
  const rest = [Math.floor((totalSeconds % 3600) / 60), totalSeconds % 60].map(twoDigits)
  return hours > 0 ? [String(hours), ...rest] : rest
}
