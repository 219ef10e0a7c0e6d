import { createContext, useContext } from 'react'
import type { MyExam } from '@/exams/data/examRecords'
import type { StudyTask } from '../data/records/tasks'
import type { EditorRequest } from './editor/editorForm'
import type { ExamTags } from './exams/examTags'

export type PlannerMode = 'days' | 'week' | 'routines'

export interface Counsel {
  price: string
  ask: (text: string) => void
}

/**
 * What the plan view offers to its panes and cards. Every task card reads it, so nothing that changes with the tasks
 * belongs here: each tick would render all cards again.
 */
export interface Planner {
  exams: readonly MyExam[]
  examTags: ExamTags
  /** Null while the tutor's counsel is not available. */
  counsel: Counsel | null
  /** The timer is being set to a task. */
  busy: boolean
  play: (task: StudyTask) => void
  setMode: (mode: PlannerMode) => void
  openEditor: (request: EditorRequest) => void
  openMetrics: (task: StudyTask) => void
  openTime: (task: StudyTask) => void
  openSheet: (sheet: 'archive' | 'spreading') => void
}

export const PlannerContext = createContext<Planner | null>(null)

export const usePlanner = () => useContext(PlannerContext)!
