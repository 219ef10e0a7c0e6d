import { useQuery } from '@tanstack/react-query'
import { useEffect, useState, useSyncExternalStore } from 'react'
import { sum } from '@/core/sum'
import { subscribeDayChange } from '@/core/time/boundaries'
import { dayMs } from '@/core/time/durations'
import { startOfTehranDay } from '@/core/time/tehranDays'
import { useOnline } from '@/ui/env/signals'
import { studyOverflow } from '../device/studyConnection'
import type { TodayStats } from '../records/replies'
import type { FocusSession } from '../records/timer'
import { useStudyStore } from '../store/studyStore'
import { studyBootstrapQuery } from '../sync/bootstrapQuery'
import { agendaProgress, dayAgenda, tehranDayKey } from './calendar'

// Today's figures are the server's totals plus the rounds that so far only this device knows about.

/** Returns today's day key, and re-renders the component when the day changes. */
export const useTodayKey = () => useSyncExternalStore(subscribeDayChange, tehranDayKey, tehranDayKey)

const startOfDay = (day: string) => Date.parse(`${day}T00:00:00+03:30`)

/**
 * Splits an unbroken span of `seconds` that ends at `end` across the days it touches. Returns a map from the start of
 * each day to the seconds that fall on it.
 */
export function splitSecondsByDay(end: number, seconds: number) {
  const days = new Map<number, number>()
  let leftSeconds = Math.max(0, Math.floor(seconds))
  let cursor = end
  while (leftSeconds > 0 && Number.isFinite(cursor)) {
    const start = startOfTehranDay(cursor - 1)
    const pieceSeconds = Math.min(leftSeconds, Math.max(1, Math.ceil((cursor - start) / 1000)))
    days.set(start, (days.get(start) ?? 0) + pieceSeconds)
    leftSeconds -= pieceSeconds
    cursor = start
  }
  return days
}

export function sessionSecondsOnDay(session: FocusSession, day: string) {
  const start = startOfDay(day)
  const end = Date.parse(session.completedAt)
  // Most stored rounds are on other days, so they return early. So does a round whose date can't be parsed.
  const touchesDay = end > start && end - 1000 * session.elapsedSeconds < start + dayMs
  if (!touchesDay) return 0
  return splitSecondsByDay(end, session.elapsedSeconds).get(start) ?? 0
}

export const sessionRounds = (session: FocusSession) => session.rounds ?? (session.isFullPomodoro ? 1 : 0)

/**
 * Returns whether the totals of a response that arrived at `answeredAt` already include the round. `synced` alone is
 * not enough, because another window may have sent the round after that response. A `syncedAt` in the future was
 * written before the clock was set back, so it is ignored and only `synced` decides.
 */
export const isCountedIn = ({ synced, syncedAt = 0 }: FocusSession, answeredAt: number, now = Date.now()) =>
  synced && (syncedAt <= answeredAt || syncedAt > now)

/**
 * Returns today's focus time and number of rounds. `counted` holds the server's totals and `answeredAt` is when they
 * arrived; this device's rounds that they don't include are added. If `counted` is null, only this device's rounds are
 * counted.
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
    // A total that includes the server's part is rounded to whole minutes, so that it does not jump when the server has
    // counted the remaining rounds.
    focus_seconds: counted ? 60 * Math.round((counted.focus_seconds + ownSeconds) / 60) : ownSeconds,
    completed_pomodoros: (counted?.completed_pomodoros ?? 0) + ownRounds,
  }
}

const stallAfterMs = 4000

/** Returns true when there are unsent changes and the device is offline or they have waited unusually long. */
function useSyncStalled(isPending: boolean) {
  const isOnline = useOnline()
  const [isLate, setLate] = useState(false)
  useEffect(() => {
    if (!isPending) return
    const clock = setTimeout(() => setLate(true), stallAfterMs)
    return () => {
      clearTimeout(clock)
      setLate(false)
    }
  }, [isPending])
  return isPending && (!isOnline || isLate)
}

/** Returns true when a full device can't store what it hasn't sent either. */
export function useUnsentOnFullDevice() {
  const isFull = useSyncExternalStore(studyOverflow.subscribe, studyOverflow.isInUse)
  const hasChanges = useStudyStore(state => state.pendingCount > 0)
  return useSyncStalled(isFull && hasChanges)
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
  const storageFull = useUnsentOnFullDevice()
  const bootstrap = useQuery(studyBootstrapQuery)
  // After midnight the cached response still holds yesterday's totals, which must not be shown as today's.
  const isOfToday = tehranDayKey(bootstrap.dataUpdatedAt) === today

  const { done, total } = agendaProgress(dayAgenda(today, tasks, routines, today))
  const stats: TodayStats = {
    ...todayFocus(sessions, (isOfToday && bootstrap.data?.today) || null, today, bootstrap.dataUpdatedAt),
    completed_tasks: done,
    task_count: total,
  }
  const isLoading = bootstrap.isLoading && tasks.length === 0
  return { stats, tasks, pendingCount, syncStalled, storageAvailable, storageBusy, storageFull, isLoading }
}
