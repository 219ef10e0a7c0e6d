import { dayNumberKey } from '@/core/time/tehranDays'
import type { StudyDay } from '../../data/records/replies'
import type { FocusSession } from '../../data/records/timer'
import { useStudyStore } from '../../data/store/studyStore'
import { dailyFocusSeconds } from './dailyFocusSeconds'
import { litDaySet, persianMonthEnds, persianMonthOf } from './streakDays'
import { computeStreak, type FlameStatus, icePerMonth, type StreakState } from './streakState'
import { useStudyHistory } from './useStudyHistory'

/** The flame with what another program needs to go on counting without the app. Dates are Tehran's, as 2026-03-21. */
export interface StreakStatus {
  last: string | null
  prev: string | null
  run: number
  todayMinutes: number
  status: FlameStatus
  lost: number
  leftAtLast: number
  /** Last days of six Persian months, from that of the last lit day on. */
  monthEnds: string[]
  ahead: AheadDay[]
}

/** A day on which the student could still come back. */
interface AheadDay {
  /** Days after the last lit one. */
  away: number
  /** Ice left on it. */
  left: number
}

/** Null until the device's data has been read and the server has answered or failed. */
export function useStreakStatus(): StreakStatus | null {
  const hydrated = useStudyStore(state => state.hydrated)
  const sessions = useStudyStore(state => state.sessions)
  const { today, days, todaySeconds, isSettled } = useStudyHistory()
  return hydrated && isSettled ? buildStreakStatus(today, sessions, todaySeconds, days) : null
}

function buildStreakStatus(
  today: number,
  sessions: readonly FocusSession[],
  todaySeconds: number,
  history: readonly StudyDay[],
): StreakStatus {
  const seconds = dailyFocusSeconds(sessions, today, todaySeconds, history)
  const streak = computeStreak(seconds, today, litDaySet(history))
  const { status, days, last, prev, lost, leftAtLast } = streak
  const key = (day: number | null) => (day === null ? null : dayNumberKey(day))
  return {
    last: key(last),
    prev: key(prev),
    run: days,
    todayMinutes: Math.round((seconds.get(today) ?? 0) / 60),
    status,
    lost,
    leftAtLast,
    monthEnds: persianMonthEnds(last ?? today, 6).map(dayNumberKey),
    ahead: daysAhead(streak),
  }
}

export function daysAhead({ last, saveBy, leftAtLast }: Pick<StreakState, 'last' | 'saveBy' | 'leftAtLast'>) {
  const ahead: AheadDay[] = []
  if (last === null || saveBy === null) return ahead
  let left = leftAtLast
  for (let missed = last + 1; missed < saveBy; missed++) {
    if (persianMonthOf(missed) !== persianMonthOf(missed - 1)) left = icePerMonth
    left--
    const isNewMonth = persianMonthOf(missed + 1) !== persianMonthOf(missed)
    ahead.push({ away: missed + 1 - last, left: isNewMonth ? icePerMonth : left })
  }
  return ahead
}
