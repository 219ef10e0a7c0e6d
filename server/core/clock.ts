import { dayMs } from '@/core/time/durations'
import { startOfTehranDay, tehranOffsetMs } from '@/core/time/tehranDays'
import type { ServerState } from './state'

export interface Clock {
  now: () => number
  /** An instant as the API writes it; without one, now. */
  iso: (at?: number) => string
  set: (now: number) => void
}

export function createClock(state: () => ServerState): Clock {
  const now = () => Date.now() + state().clock_offset
  return {
    now,
    iso: (at = now()) => new Date(at).toISOString(),
    set: at => {
      state().clock_offset = at - Date.now()
    },
  }
}

/** The day of an instant in Tehran, as 2026-03-21. */
export const tehranDay = (at: number) => new Date(at + tehranOffsetMs).toISOString().slice(0, 10)

/** The midnight in Tehran that began the week of an instant; weeks begin on Saturday. */
export function startOfTehranWeek(at: number) {
  const midnight = startOfTehranDay(at)
  const sinceSaturday = (new Date(midnight + tehranOffsetMs).getUTCDay() + 1) % 7
  return midnight - sinceSaturday * dayMs
}
