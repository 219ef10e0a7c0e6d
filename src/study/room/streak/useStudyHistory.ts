import { useQuery } from '@tanstack/react-query'
import { queryLoadState } from '@/economy/walletSummary'
import type { StudyBootstrap, StudyDay } from '../../data/records/replies'
import { studyBootstrapQuery } from '../../data/sync/bootstrapQuery'
import { useLocalDay } from './useLocalDay'

const pickHistory = ({ days, ever_focused, today }: StudyBootstrap) => ({
  days,
  everFocused: ever_focused,
  todaySeconds: today.focus_seconds,
})
const nothing = { days: [] as StudyDay[], everFocused: false, todaySeconds: 0 }

/** What the server knows of the student's days, and how far it has told. */
export function useStudyHistory() {
  const today = useLocalDay()
  const query = useQuery({ ...studyBootstrapQuery, select: pickHistory })
  const known = query.data ?? nothing
  return {
    ...known,
    today,
    // After midnight, the last answer is still about yesterday.
    todaySeconds: query.dataUpdatedAt >= today ? known.todaySeconds : 0,
    load: queryLoadState(query),
    isSettled: query.isSuccess || query.isError,
  }
}
