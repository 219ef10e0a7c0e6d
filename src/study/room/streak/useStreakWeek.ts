import type { LoadState } from '@/core/api/useLoadState'
import { sum } from '@/core/sum'
import { dayNumberKey } from '@/core/time/tehranDays'
import { weekdayShortNames } from '../../data/days/calendar'
import type { StudyDay } from '../../data/records/replies'
import type { FocusSession } from '../../data/records/timer'
import { useStudyStore } from '../../data/store/studyStore'
import { dailyFocusSeconds } from './dailyFocusSeconds'
import { litDaySet, persianMonthEnds, weekdayFromSaturday } from './streakDays'
import { computeStreak, type FlameStatus, icePerMonth } from './streakState'
import { useStudyHistory } from './useStudyHistory'

export interface WeekDay {
  label: string
  minutes: number
  isToday: boolean
  isFuture: boolean
}

export interface RunDay extends WeekDay {
  day: number
  frozen: boolean
  /** By the server's count. Minutes light a day too. */
  lit: boolean
}

export interface FreezeInfo {
  status: FlameStatus
  left: number
  perMonth: number
  /** Days on ice up to now. */
  frozenDays: number
  /** The day on which there is new ice, as 2026-04-21. */
  renews: string
}

export interface StreakWeek {
  /** Saturday to Friday. */
  days: WeekDay[]
  /** The seven days that tell of the run. */
  run: RunDay[]
  weekMinutes: number
  todayMinutes: number
  streak: number
  freeze: FreezeInfo
  everFocused: boolean
  /** Whether the server's history is part of it. */
  server: LoadState
}

/** The study week and the flame; for a book, or several, what this device knows of the rounds on them. */
export function useStreakWeek(todaySeconds: number, bookIds?: number | readonly number[]): StreakWeek {
  const sessions = useStudyStore(state => state.sessions)
  const { today, days, everFocused, load } = useStudyHistory()
  if (bookIds !== undefined) {
    const wanted = [bookIds].flat()
    const ofBooks = sessions.filter(({ bookId }) => bookId !== null && wanted.includes(bookId))
    return { ...buildStreakWeek(today, ofBooks), server: load }
  }
  const week = buildStreakWeek(today, sessions, todaySeconds, days)
  return { ...week, everFocused: week.everFocused || everFocused, server: load }
}

export function buildStreakWeek(
  today: number,
  sessions: readonly FocusSession[],
  todaySeconds = 0,
  history: readonly StudyDay[] = [],
): Omit<StreakWeek, 'server'> {
  const seconds = dailyFocusSeconds(sessions, today, todaySeconds, history)
  const lit = litDaySet(history)
  const streak = computeStreak(seconds, today, lit)

  const dayAt = (offset: number): RunDay => {
    const day = today + offset
    return {
      day,
      label: weekdayShortNames[weekdayFromSaturday(day)]!,
      minutes: Math.round((seconds.get(day) ?? 0) / 60),
      isToday: offset === 0,
      isFuture: offset > 0,
      frozen: streak.frozen.includes(day),
      lit: lit.has(day),
    }
  }
  const sevenFrom = (offset: number) => Array.from({ length: 7 }, (_, index) => dayAt(offset + index))
  const days = sevenFrom(-weekdayFromSaturday(today))

  return {
    days,
    // A young run from its first day on, an old one up to today.
    run: sevenFrom(streak.start === null ? 0 : Math.max(streak.start - today, -6)),
    weekMinutes: Math.round(sum(days.map(({ day }) => seconds.get(day) ?? 0)) / 60),
    todayMinutes: dayAt(0).minutes,
    streak: streak.days,
    freeze: {
      status: streak.status,
      left: streak.left,
      perMonth: icePerMonth,
      frozenDays: streak.status === 'frozen' ? today - streak.last! - 1 : 0,
      renews: dayNumberKey(persianMonthEnds(today, 1)[0]! + 1),
    },
    everFocused: todaySeconds > 0 || sessions.some(({ elapsedSeconds }) => elapsedSeconds > 0),
  }
}
