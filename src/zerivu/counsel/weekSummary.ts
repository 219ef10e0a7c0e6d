import { formatMinutesLong } from '@/core/format/durations'
import type { StreakWeek, WeekDay } from '@/study/room/streak/useStreakWeek'

type StudyWeek = Pick<StreakWeek, 'days' | 'weekMinutes' | 'todayMinutes'>

/** How many of the days up to today have study time, and the minutes of an average day. */
export function weekAverage({ days, weekMinutes }: Pick<StudyWeek, 'days' | 'weekMinutes'>) {
  const past = days.filter(({ isFuture }) => !isFuture)
  return {
    studied: past.filter(({ minutes }) => minutes > 0).length,
    past: past.length,
    minutes: Math.round(weekMinutes / Math.max(1, past.length)),
  }
}

/** A week with little study time isn't drawn as if it were full. */
const leastScale = 30

/** How much of each day's track is filled, from 0 to 1. */
export function weekBars(days: readonly WeekDay[]) {
  const scale = Math.max(leastScale, ...days.map(({ minutes }) => minutes))
  return days.map(({ minutes }) => (minutes > 0 ? Math.max(0.1, minutes / scale) : 0))
}

export function weekNudge({ weekMinutes, todayMinutes }: Pick<StudyWeek, 'weekMinutes' | 'todayMinutes'>) {
  if (weekMinutes === 0) return 'این هفته هنوز چیزی ثبت نشده؛ با یه برنامهٔ کوتاه شروع کنیم.'
  if (todayMinutes === 0) return 'امروز هنوز نخوندی؛ برنامه‌اش با من.'
  return `امروز ${formatMinutesLong(todayMinutes)} خوندی؛ بقیهٔ روز رو با هم بچینیم؟`
}
