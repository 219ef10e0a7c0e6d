import { isLitToday } from '@/study/room/streak/streakState'
import type { StreakStatus } from '@/study/room/streak/useStreakStatus'
import type { StreakStatusName } from '../data/widgetRecords'
import { noWidgetNumbers, type WidgetVars } from '../template/fillTemplate'

/** The part of the streak on which the widget's pictures depend. */
export type WidgetStreak = Pick<StreakStatus, 'status' | 'run' | 'todayMinutes' | 'lost' | 'ahead'>

/**
 * Returns the numbers that the widget will show once the streak has this status. `away` is how many days the last study
 * day will then be ago.
 */
export function widgetVars(status: StreakStatusName, streak: WidgetStreak, away?: number): WidgetVars {
  const { run, lost, todayMinutes, ahead } = streak
  const isLit = isLitToday(streak.status)
  switch (status) {
    case 'done':
    case 'back':
    case 'saved':
      return {
        ...noWidgetNumbers,
        streak: isLit ? run : run + 1,
        streak_lost: streak.status === 'lost' ? lost : 0,
        today_minutes: isLit ? todayMinutes : 0,
      }
    case 'at_risk':
      return { ...noWidgetNumbers, streak: run }
    case 'frozen':
      return {
        ...noWidgetNumbers,
        streak: run,
        freezes_left: ahead.find(day => day.away === away)?.left ?? 0,
        frozen_days: away === undefined ? 0 : away - 1,
      }
    case 'lost':
      return { ...noWidgetNumbers, streak_lost: run || lost }
    case 'new':
      return noWidgetNumbers
  }
}
