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
 * Returns true while the device's tasks are not read yet, because another window holds the database, and while a new
 * device may still get some from the server: until the first answer is there, and then until its tasks and routines are
 * stored. No day should be called empty before that.
 */
export function useTasksArriving(): boolean {
  const query = useQuery({ ...studyBootstrapQuery, select: hasPlan })
  const load = useLoadState(query)
  // A device that has heard the server before has kept its history.
  const [isNew, setNew] = useState(() => readKeptHistory() === null)
  const isPlanned = useStudyStore(hasPlan)
  const isRead = useStudyStore(state => state.hydrated)
  // Tasks that are gone again were deleted, perhaps in another window, of which the answer in this one doesn't know.
  if (isNew && isPlanned) setNew(false)
  // An unsent change can be the deletion of the last task, which the answer doesn't know of either.
  const mayGetTasks = useStudyStore(({ pendingCount, storageAvailable }) => !pendingCount && storageAvailable)
  if (isPlanned) return false
  return !isRead || (isNew && mayGetTasks && (query.data ?? load === 'loading'))
}
