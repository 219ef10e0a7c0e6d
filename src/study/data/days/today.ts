import { useQuery } from '@tanstack/react-query'
import { useEffect, useState, useSyncExternalStore } from 'react'
import { subscribeDayChange } from '@/core/time/boundaries'
import { useOnline } from '@/ui/env/signals'
import type { TodayStats } from '../records/replies'
import type { FocusSession } from '../records/timer'
import { useStudyStore } from '../store/studyStore'
import { studyBootstrapQuery } from '../sync/bootstrapQuery'
import { agendaProgress, dayAgenda, tehranDayKey } from './calendar'

// Today's figures: what the server has counted, and what only this device knows yet.

/** Today's key; its user is drawn again when the day changes. */
export const useTodayKey = () => useSyncExternalStore(subscribeDayChange, tehranDayKey, tehranDayKey)

const dayMs = 86_400_000
const startOfDay = (day: string) => Date.parse(`${day}T00:00:00+03:30`)

export const tehranDayStart = (instant: number) => startOfDay(tehranDayKey(instant))

/** Gives each day, by its start, the seconds that an unbroken span up to the end spent in it. */
export function splitSecondsByDay(end: number, seconds: number, dayStart: (instant: number) => number) {
  const days = new Map<number, number>()
  let left = Math.max(0, Math.floor(seconds))
  let cursor = end
  while (left > 0 && Number.isFinite(cursor)) {
    const start = dayStart(cursor - 1)
    const piece = Math.min(left, Math.max(1, Math.ceil((cursor - start) / 1000)))
    days.set(start, (days.get(start) ?? 0) + piece)
    left -= piece
    cursor = start
  }
  return days
}

export function sessionSecondsOnDay(session: FocusSession, day: string) {
  const start = startOfDay(day)
  const end = Date.parse(session.completedAt)
  // Most of a year's rounds lie on other days; those that cannot be read do too.
  const touchesDay = end > start && end - 1000 * session.elapsedSeconds < start + dayMs
  if (!touchesDay) return 0
  return splitSecondsByDay(end, session.elapsedSeconds, tehranDayStart).get(start) ?? 0
}

export const sessionRounds = (session: FocusSession) => session.rounds ?? (session.isFullPomodoro ? 1 : 0)

/**
 * Whether an answer of that time, in ms, has the round in its sums. Another window may have sent it since. A time yet to
 * come is from before the clock was set back, and says nothing.
 */
export const isCountedIn = ({ synced, syncedAt = 0 }: FocusSession, answeredAt: number, now = Date.now()) =>
  synced && (syncedAt <= answeredAt || syncedAt > now)

const sum = (values: number[]) => values.reduce((total, value) => total + value, 0)

/**
 * Focus time and rounds of the day, with the server's sums and when they came. Null: the server has not answered, so the
 * device's own rounds are all there is.
 */
export function todayFocus(
  sessions: readonly FocusSession[],
  counted: TodayStats | null,
  today: string,
  answeredAt = Date.now(),
) {
  const start = startOfDay(today)
  const ofToday = sessions
    .filter(session => Date.parse(session.completedAt) >= start)
    .map(session => ({
      session,
      seconds: sessionSecondsOnDay(session, today),
      finishedToday: tehranDayKey(Date.parse(session.completedAt)) === today,
    }))
    .filter(({ seconds, finishedToday }) => seconds > 0 || finishedToday)
  const own = counted ? ofToday.filter(({ session }) => !isCountedIn(session, answeredAt)) : ofToday
  const ownSeconds = sum(own.map(({ seconds }) => seconds))
  const ownRounds = sum(own.filter(({ finishedToday }) => finishedToday).map(({ session }) => sessionRounds(session)))
  return {
    // With the server's part the total is in whole minutes, so it stays when the server has counted the rest.
    focus_seconds: counted ? 60 * Math.round((counted.focus_seconds + ownSeconds) / 60) : ownSeconds,
    completed_pomodoros: (counted?.completed_pomodoros ?? 0) + ownRounds,
  }
}

const stallAfter = 4000

/** Changes wait that the server should have heard of by now. */
function useSyncStalled(isPending: boolean) {
  const isOnline = useOnline()
  const [isLate, setLate] = useState(false)
  useEffect(() => {
    if (!isPending) return
    const clock = setTimeout(() => setLate(true), stallAfter)
    return () => {
      clearTimeout(clock)
      setLate(false)
    }
  }, [isPending])
  return isPending && (!isOnline || isLate)
}

export function useStudyToday() {
  const today = useTodayKey()
  const tasks = useStudyStore(state => state.tasks)
  const routines = useStudyStore(state => state.routines)
  const sessions = useStudyStore(state => state.sessions)
  const pendingCount = useStudyStore(state => state.pendingCount)
  const storageAvailable = useStudyStore(state => state.storageAvailable)
  const storageBusy = useStudyStore(state => state.storageBusy)
  const syncStalled = useSyncStalled(pendingCount > 0)
  const bootstrap = useQuery(studyBootstrapQuery)
  // After midnight, the last answer is still about yesterday.
  const isOfToday = tehranDayKey(bootstrap.dataUpdatedAt) === today

  const { done, total } = agendaProgress(dayAgenda(today, tasks, routines, today))
  const stats: TodayStats = {
    ...todayFocus(sessions, (isOfToday && bootstrap.data?.today) || null, today, bootstrap.dataUpdatedAt),
    completed_tasks: done,
    task_count: total,
  }
  const isLoading = bootstrap.isLoading && tasks.length === 0
  return { stats, tasks, pendingCount, syncStalled, storageAvailable, storageBusy, isLoading }
}
