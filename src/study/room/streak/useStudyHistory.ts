import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { useLoadState } from '@/core/api/useLoadState'
import { useLocalDay } from '@/core/time/useLocalDay'
import { readKeptHistory } from '../../data/days/keptHistory'
import type { StudyBootstrap, StudyDay } from '../../data/records/replies'
import { studyBootstrapQuery } from '../../data/sync/bootstrapQuery'

const pickHistory = ({ days, ever_focused, today }: StudyBootstrap) => ({
  days,
  everFocused: ever_focused,
  todaySeconds: today.focus_seconds,
})
const nothing = { days: [] as StudyDay[], everFocused: false, todaySeconds: 0 }

/** What the server knows of the student's days, and whether it has answered yet. */
export function useStudyHistory() {
  const today = useLocalDay()
  const query = useQuery({ ...studyBootstrapQuery, select: pickHistory })
  const [kept] = useState(() => (query.data ? null : readKeptHistory()))
  const known = query.data ?? { ...nothing, ...kept }
  return {
    ...known,
    today,
    // After midnight, the last answer is still about yesterday.
    todaySeconds: query.dataUpdatedAt >= today ? known.todaySeconds : 0,
    load: useLoadState(query),
    isSettled: query.isSuccess || query.isError,
  }
}
