import type { ComponentType, Ref } from 'react'
import type { BookRecord } from '@/core/nav/bookRecord'
import type { CatalogBook } from '@/library/data/libraryRecords'
import type { StudyTask, TimerState } from '@/study/data/records/records'
import { TodayStudy } from '@/study/room/streak/TodayStudyCard'
import type { TaskChoice } from './pickers/useChooseTask'

/** What the study page passes on from the screen around it. */
export interface StudyPageLinks {
  onGoLibrary?: () => void
  /** The tutor, with the text in its composer. */
  onAskDraft: (text: string) => void
  onAskCounsel: (text: string) => void
  onOpenCounsel: (text: string) => void
  onOpenCrowd?: () => void
}

interface Places {
  /** The other half of the page. Without it there is only the timer. */
  Planner: ComponentType<
    Pick<StudyPageLinks, 'onAskCounsel' | 'onOpenCounsel'> & {
      ref: Ref<{ add: () => void }>
      busy: boolean
      onChoose: (choice: TaskChoice) => void
    }
  >
  /** Asks for a task's figures after a round on it. */
  AfterRound: ComponentType
  /** Minutes and flame of today. */
  TodayCard: ComponentType<{ focusSeconds: number }>
  Quiz: ComponentType<{
    timer: TimerState
    books: BookRecord[]
    entities: readonly CatalogBook[]
    onAskDraft: (text: string) => void
  }>
  Music: ComponentType<{ onAskDraft: (text: string) => void }>
  RoomCard: ComponentType<{ onOpenCrowd?: () => void }>
  TaskEditor: ComponentType<{ open: boolean; onSaved: (task: StudyTask) => void; onClose: () => void }>
}

/** Where other areas join the study page, each with a line. What is not here is not shown. */
export const places: Partial<Places> = {
  TodayCard: TodayStudy,
}
