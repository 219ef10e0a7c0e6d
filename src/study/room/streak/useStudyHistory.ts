import { useQuery } from '@tanstack/react-query'
import { useState, useSyncExternalStore } from 'react'
import { useLoadState } from '@/core/api/useLoadState'
import { subscribeMinuteChange } from '@/core/time/boundaries'
import { tehranDayNumber } from '@/core/time/tehranDays'
import { readKeptHistory } from '../../data/days/keptHistory'
import type { StudyBootstrap, StudyDay } from '../../data/records/replies'
import { studyBootstrapQuery } from '../../data/sync/bootstrapQuery'

const pickHistory = ({ days, ever_focused, today }: StudyBootstrap) => ({
  days,
  everFocused: ever_focused,
  todaySeconds: today.focus_seconds,
})
const nothing = { days: [] as StudyDay[], everFocused: false, todaySeconds: 0 }

const currentDay = () => tehranDayNumber(Date.now())

/** What the server knows of the student's days, and whether it has answered yet. */
export function useStudyHistory() {
  // A timer that waits for midnight is late on a computer that has slept, so the day is read every minute.
  const today = useSyncExternalStore(subscribeMinuteChange, currentDay, currentDay)
  const query = useQuery({ ...studyBootstrapQuery, select: pickHistory })
  const [kept] = useState(() => (query.data ? null : readKeptHistory()))
  const known = query.data ?? { ...nothing, ...kept }
  return {
    ...known,
    today,
    // After midnight, the last answer is still about yesterday.
    todaySeconds: tehranDayNumber(query.dataUpdatedAt) >= today ? known.todaySeconds : 0,
    load: useLoadState(query),
    isSettled: query.isSuccess || query.isError,
  }
}
