import { tehranDayNumber } from '@/core/time/tehranDays'
import { splitSecondsByDay } from '../../data/days/today'
import type { StudyDay } from '../../data/records/replies'
import type { FocusSession } from '../../data/records/timer'
import { parseDayKey } from './streakDays'

/**
 * Focus time by day, from the device's rounds and the server's history. The server's part of a day is joined by the
 * rounds that it hasn't counted yet, so nothing counts twice and nothing is missing.
 */
export function dailyFocusSeconds(
  sessions: readonly FocusSession[],
  today: number,
  /** What a screen knows of today from elsewhere. */
  todaySeconds = 0,
  history: readonly StudyDay[] = [],
): Map<number, number> {
  const seconds = new Map<number, number>()
  const unsynced = new Map<number, number>()
  const add = (days: Map<number, number>, day: number, more: number) => days.set(day, (days.get(day) ?? 0) + more)
  const raise = (day: number, atLeast: number) => seconds.set(day, Math.max(seconds.get(day) ?? 0, atLeast))

  for (const { completedAt, elapsedSeconds, synced } of sessions) {
    for (const [midnight, share] of splitSecondsByDay(Date.parse(completedAt), elapsedSeconds)) {
      const day = tehranDayNumber(midnight)
      add(seconds, day, share)
      if (!synced) add(unsynced, day, share)
    }
  }
  for (const { date, focus_seconds } of history) {
    const day = parseDayKey(date)
    if (day !== null) raise(day, focus_seconds + (unsynced.get(day) ?? 0))
  }
  raise(today, todaySeconds)
  return seconds
}
