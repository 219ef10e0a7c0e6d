import { useState } from 'react'
import { useLookedAt } from '@/ui/activity/useKeptRows'
import { useStudyStore } from '../../data/store/studyStore'
import type { DayLoad } from '../plannerTime'

/**
 * Tells whether the day warns that its plan is too much. The warning stands above the tasks, and must not move them under her
 * next tap. So while she looks at the day it stays when she ticks, when she brings overdue tasks here, and when another device
 * changes the plan. It goes once she has moved or deleted enough herself.
 */
export function useHeavyWarning(heavy: boolean, lateOpen: boolean, { open, planned }: DayLoad) {
  const isLookedAt = useLookedAt()
  const syncCount = useStudyStore(state => state.syncCount)
  const [last, setLast] = useState({ isShown: heavy, planned, syncCount })
  const isLighter = planned < last.planned && syncCount === last.syncCount
  const comes = heavy && !(isLookedAt && lateOpen)
  const stays = last.isShown && (heavy || (isLookedAt && !isLighter && (lateOpen || open > 0)))
  const isShown = comes || stays
  if (isShown !== last.isShown || planned !== last.planned || syncCount !== last.syncCount)
    setLast({ isShown, planned, syncCount })
  return isShown
}
