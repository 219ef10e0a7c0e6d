import { dayMs } from './durations'

// These days are those of the device's own calendar and time zone. Most others are Tehran's, see tehranDays.ts.

export const localMidnight = (instant: number) => new Date(instant).setHours(0, 0, 0, 0)

/** Returns the number of days from 1970-01-01 to the date on which the instant falls. */
export function localDayNumber(instant: number | string) {
  const date = new Date(instant)
  return Date.UTC(date.getFullYear(), date.getMonth(), date.getDate()) / dayMs
}

/** Counts the midnights between two instants. */
export const localDaysBetween = (from: number | string, to: number) => localDayNumber(to) - localDayNumber(from)
