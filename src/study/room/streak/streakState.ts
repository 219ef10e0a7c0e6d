import { litTodayStatuses, persianMonthOf } from './streakDays'

// The flame burns on through missed days as long as there is ice for them: three pieces in each Persian month, taken
// by themselves. What was spent stays spent, also when the flame went out in the end. Days are day numbers.

export const icePerMonth = 3

/**
 * new: never lit. back, saved, done: lit today, after a break, after days on ice, or after yesterday. at_risk: lit
 * until yesterday. frozen: kept by ice since. lost: gone out.
 */
export type FlameStatus = 'new' | 'back' | 'saved' | 'done' | 'at_risk' | 'frozen' | 'lost'

export interface StreakState {
  status: FlameStatus
  /** Lit days in the current run. */
  days: number
  start: number | null
  /** The last lit day, and the one before it. */
  last: number | null
  prev: number | null
  /** Days of the run that ice kept, oldest first. */
  frozen: number[]
  /** Without a run, the length of the last one. */
  lost: number
  /** Ice of this month, and what was left of its own month's on the last lit day. */
  left: number
  leftAtLast: number
  /** The last day on which studying still keeps the run. */
  saveBy: number | null
}

/** Takes the focus seconds of each day, and the days that the server counts as lit for other work. */
export function computeStreak(
  secondsByDay: ReadonlyMap<number, number>,
  today: number,
  serverLit: ReadonlySet<number> = new Set(),
): StreakState {
  const studied = [...secondsByDay].flatMap(([day, seconds]) => (seconds > 0 ? day : []))
  const lit = new Set([...studied, ...serverLit].filter(day => day <= today))

  const ice = new Map<string, number>()
  let iceAtLast = new Map<string, number>()
  let run = { days: 0, start: null as number | null, frozen: [] as number[] }
  let last: number | null = null
  let prev: number | null = null
  let lost = 0
  for (let day = lit.size ? Math.min(...lit) : today; day <= today; day++) {
    if (lit.has(day)) {
      run = run.days ? { ...run, days: run.days + 1 } : { days: 1, start: day, frozen: [] }
      prev = last
      last = day
      iceAtLast = new Map(ice)
    } else if (run.days && day < today) {
      if (takeIce(ice, day)) run.frozen.push(day)
      else {
        lost = run.days
        run = { days: 0, start: null, frozen: [] }
      }
    }
  }

  return {
    status: flameStatus(today, run.days, last, prev),
    ...run,
    last,
    prev,
    lost: run.days ? 0 : lost,
    left: iceLeft(ice, today),
    leftAtLast: last === null ? icePerMonth : iceLeft(iceAtLast, last),
    saveBy: run.days && last !== null ? lastSavingDay(last, iceAtLast) : null,
  }
}

const iceLeft = (spent: ReadonlyMap<string, number>, day: number) => icePerMonth - (spent.get(persianMonthOf(day)) ?? 0)

/** Spends a piece of the day's month; false when none is left. */
function takeIce(spent: Map<string, number>, day: number) {
  const left = iceLeft(spent, day)
  if (left) spent.set(persianMonthOf(day), icePerMonth - left + 1)
  return left > 0
}

function lastSavingDay(last: number, iceAtLast: ReadonlyMap<string, number>) {
  const spent = new Map(iceAtLast)
  let day = last + 1
  while (takeIce(spent, day)) day++
  return day
}

function flameStatus(today: number, days: number, last: number | null, prev: number | null): FlameStatus {
  if (last === null) return 'new'
  if (last < today) {
    if (!days) return 'lost'
    return last === today - 1 ? 'at_risk' : 'frozen'
  }
  if (prev === null || prev === today - 1) return 'done'
  return days === 1 ? 'back' : 'saved'
}

export const isLitToday = (status: FlameStatus) => litTodayStatuses.includes(status)
