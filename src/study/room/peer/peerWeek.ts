import { sum } from '@/core/sum'
import type { RoomCard } from '../data/roomCard'
import { peerWeekdayLetters } from '../data/roomPeople'
import type { RunDay } from '../streak/useStreakWeek'

/** Returns the last seven days of a person's card, the minutes studied in them, and the days in a row up to now. */
export function peerWeek({ days, streak_days }: Pick<RoomCard, 'days' | 'streak_days'>) {
  const week = days.slice(-7)
  const run = week.map(
    ({ date, focus_seconds }, index): RunDay => ({
      day: index,
      // An unreadable date has no weekday.
      label: peerWeekdayLetters[new Date(`${date}T12:00:00Z`).getUTCDay()] ?? '',
      minutes: Math.floor(focus_seconds / 60),
      isToday: index === week.length - 1,
      isFuture: false,
      frozen: false,
      lit: false,
    }),
  )
  const minutes = sum(run.map(day => day.minutes))
  return { run, minutes, streak: Math.max(streak_days, runLength(run)) }
}

function runLength(run: readonly RunDay[]) {
  const studied = run.map(day => day.minutes > 0)
  // Today has only begun, so it doesn't end the run.
  if (studied.at(-1) === false) studied.pop()
  return studied.length - 1 - studied.lastIndexOf(false)
}
