import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { useLoadState } from '@/core/api/useLoadState'
import { readKeptHistory } from '../../data/days/keptHistory'
import type { StudyBootstrap } from '../../data/records/replies'
import { useStudyStore } from '../../data/store/studyStore'
import { studyBootstrapQuery } from '../../data/sync/bootstrapQuery'

const hasTasks = ({ tasks }: StudyBootstrap) => tasks.length > 0

/**
 * Returns true while a device without tasks may still get some from the server: until the first answer is there, and
 * then until its tasks are stored. No day should be called empty before that.
 */
export function useTasksArriving(): boolean {
  const query = useQuery({ ...studyBootstrapQuery, select: hasTasks })
  const load = useLoadState(query)
  // A device that has heard the server before has kept its history.
  const [isNew] = useState(() => readKeptHistory() === null)
  // An unsent change can be the deletion of the last task, which the answer doesn't know of.
  const isEmpty = useStudyStore(
    ({ tasks, pendingCount, storageAvailable }) => !tasks.length && !pendingCount && storageAvailable,
  )
  return isEmpty && (query.data ?? (isNew && load === 'loading'))
}
