import { dayMs, hourMs } from './durations'

/** Tehran's offset from UTC. It is the same all year, because Iran has no daylight saving time. */
export const tehranOffsetMs = 3.5 * hourMs

/** Returns the instant at which the Tehran day that contains `now` began. */
export const startOfTehranDay = (now: number) => Math.floor((now + tehranOffsetMs) / dayMs) * dayMs - tehranOffsetMs
