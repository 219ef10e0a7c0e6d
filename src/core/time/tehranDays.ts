import { dayMs, hourMs } from './durations'

/** Tehran's offset from UTC. It is the same all year, because Iran has no daylight saving time. */
export const tehranOffsetMs = 3.5 * hourMs

/** Returns the number of days from 1970-01-01 to the date that it is in Tehran at the instant. */
export const tehranDayNumber = (instant: number) => Math.floor((instant + tehranOffsetMs) / dayMs)

/** Writes the date of a day number as in 2026-03-21. */
export const dayNumberKey = (dayNumber: number) => new Date(dayNumber * dayMs).toISOString().slice(0, 10)

/** Returns the instant at which the Tehran day that contains `now` began. */
export const startOfTehranDay = (now: number) => tehranDayNumber(now) * dayMs - tehranOffsetMs
