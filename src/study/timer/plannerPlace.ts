import type { ComponentType, Ref } from 'react'
import { useStore } from 'zustand'
import { studyViewStore } from '../shared/studyPageState'
import type { TaskChoice } from './pickers/useChooseTask'
import type { StudyPageLinks } from './places'

export interface PlannerProps extends Pick<StudyPageLinks, 'onAskCounsel' | 'onOpenCounsel' | 'onAskSection'> {
  ref: Ref<{ add: () => void }>
  busy: boolean
  onChoose: (choice: TaskChoice) => void
}

/**
 * The other half of the study page; without it there is only the timer. The first screen looks here to know whether
 * there is one, so it is given as a `lateComponent`, with `PlannerSkeleton` as its stand-in.
 */
export const plannerPlace: { Planner?: ComponentType<PlannerProps> } = {}

export function useStudyView() {
  const view = useStore(studyViewStore, state => state.view)
  return plannerPlace.Planner ? view : 'timer'
}
