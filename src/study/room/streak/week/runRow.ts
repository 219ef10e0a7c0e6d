import type { RunDay } from '../useStreakWeek'

// The seven-day row of flames, joined by links. `lit` joins two studied days, `ice` two days kept by ice, and `melt` one
// of each. `fade` says that the run began before the row. A day that still has to be studied is joined by a dashed link:
// `pending`, or `thaw` when the day before was kept by ice.
export type RunLinkKind = 'lit' | 'ice' | 'melt' | 'fade' | 'pending' | 'thaw'

export type RunDayLook = 'lit' | 'frozen' | 'reward' | 'waiting' | 'quiet'

export interface RunColumn {
  day: RunDay
  look: RunDayLook
  /** Seven lit days in a row are complete on this day, and rewarded. */
  isReward: boolean
  /** Today still has to be studied, and yesterday was kept by ice. */
  waitsOnIce: boolean
  startLink: RunLinkKind | null
  endLink: RunLinkKind | null
}

const rewardedDays = 7

export const isLitDay = ({ isFuture, minutes, lit }: RunDay) => !isFuture && (minutes > 0 || lit)
const isFrozenDay = (day: RunDay) => !day.isFuture && day.frozen && !isLitDay(day)
const isActive = (day: RunDay) => isLitDay(day) || isFrozenDay(day)

export function buildRunRow(run: readonly RunDay[], streak: number, hasReward: boolean): RunColumn[] {
  const rewardIndex = hasReward ? findRewardIndex(run, streak) : -1
  const beganEarlier = streak > run.filter(isLitDay).length
  return run.map((day, index) => {
    const [before, next] = [run[index - 1], run[index + 1]]
    const isReward = index === rewardIndex
    const waitsOnIce = day.isToday && !isActive(day) && before !== undefined && isFrozenDay(before)
    return {
      day,
      look: lookOf(day, isReward, streak),
      isReward,
      waitsOnIce,
      startLink: linkBetween(before, day) ?? (index === 0 && beganEarlier && isActive(day) ? 'fade' : null),
      endLink: linkBetween(day, next),
    }
  })
}

function lookOf(day: RunDay, isReward: boolean, streak: number): RunDayLook {
  if (isLitDay(day)) return 'lit'
  if (isFrozenDay(day)) return 'frozen'
  if (isReward) return 'reward'
  return day.isToday && streak > 0 ? 'waiting' : 'quiet'
}

/** The link from a day to the one after it. Both halves of it are drawn, one in each column. */
function linkBetween(day: RunDay | undefined, next: RunDay | undefined): RunLinkKind | null {
  if (!day || !next || !isActive(day)) return null
  if (!isActive(next)) {
    if (!next.isToday) return null
    return isFrozenDay(day) ? 'thaw' : 'pending'
  }
  const frozen = [day, next].filter(isFrozenDay).length
  return frozen === 2 ? 'ice' : frozen === 1 ? 'melt' : 'lit'
}

/** The day that completes the seven if the student studies every day from today on, or -1. */
function findRewardIndex(run: readonly RunDay[], streak: number) {
  const today = run.findIndex(day => day.isToday)
  if (today < 0 || streak > rewardedDays) return -1
  const isTodayLit = isLitDay(run[today]!)
  if (streak === rewardedDays) return isTodayLit ? today : -1
  return today + rewardedDays - streak - (isTodayLit ? 0 : 1)
}

export type RunTone = 'ember' | 'ice'

export const runColors: Record<RunTone, string> = { ember: '#FF8A3D', ice: '#4FB8F0' }

/** The background of a link that runs in the CSS direction from a day of one tone to a day of another. */
export function runLinkColor(from: RunTone, to: RunTone, direction: string) {
  if (from === to) return runColors[from]
  return `linear-gradient(${direction}, ${runColors[from]} 25%, ${runColors[to]} 75%)`
}
