import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { useLoadState } from '@/core/api/useLoadState'
import { readKeptHistory } from '../../data/days/keptHistory'
import type { StudyBootstrap } from '../../data/records/replies'
import { useStudyStore } from '../../data/store/studyStore'
import { studyBootstrapQuery } from '../../data/sync/bootstrapQuery'

const hasPlan = ({ tasks, routines }: Pick<StudyBootstrap, 'tasks' | 'routines'>) =>
  tasks.length > 0 || routines.length > 0

/**
 * Says why an empty list may not be called empty. The plan is `coming` while the device's tasks are not read yet, because
 * another window holds the database, and while a new device waits for the first answer and then until its tasks and
 * routines are stored. It is `unheard` when that first answer is late or has failed. Otherwise it is all there, which is
 * null.
 */
export function useAwaitedPlan(): 'coming' | 'unheard' | null {
  // A device that has heard the server before has kept its history.
  const [isNew, setNew] = useState(() => readKeptHistory() === null)
  const { data, isPaused, isFetching, errorUpdateCount } = useQuery({ ...studyBootstrapQuery, select: hasPlan })
  // Once a try has failed, the next one must not bring back the skeleton.
  const load = useLoadState({ data, isPaused, isFetching, isError: errorUpdateCount > 0 })
  const isHeard = data !== undefined
  const isPlanned = useStudyStore(hasPlan)
  const isRead = useStudyStore(state => state.hydrated)
  // Tasks that are gone again were deleted, perhaps in another window, of which the answer in this one doesn't know.
  if (isNew && isHeard && isPlanned) setNew(false)
  const canStore = useStudyStore(state => state.storageAvailable)
  // An unsent change can be the deletion of the last task, which the answer doesn't know of either.
  const hasChanges = useStudyStore(state => state.pendingCount > 0)
  if (!isRead && !isPlanned) return 'coming'
  if (!isNew || !canStore) return null
  if (!isHeard) return load === 'loading' ? 'coming' : 'unheard'
  return data && !isPlanned && !hasChanges ? 'coming' : null
}
