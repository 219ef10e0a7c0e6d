import { createContext, useContext } from 'react'
import type { MyExam } from '@/exams/data/examRecords'
import type { ExamWizardMode } from '@/exams/wizard/wizardState'
import type { StudyTask } from '../data/records/tasks'
import type { EditorRequest } from './editor/editorForm'
import type { ExamTags } from './exams/examTags'

export type PlannerMode = 'days' | 'week' | 'routines' | 'exam'

export interface Counsel {
  price: string
  ask: (text: string) => void
  /** Puts the text into the tutor's composer. */
  draft: (text: string) => void
}

/**
 * What the plan view offers to its panes and cards. Every task card reads it, so nothing that changes with the tasks
 * belongs here: each tick would render all cards again.
 */
export interface Planner {
  /** The exam that was looked at last, or else the first one. */
  exam: MyExam | undefined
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
  /** Shows the exam with this programme id. */
  openExam: (programId: string) => void
  /** Opens the sheet in which exams are added and changed. */
  openExamWizard: (mode: ExamWizardMode) => void
}

export const PlannerContext = createContext<Planner | null>(null)

export const usePlanner = () => useContext(PlannerContext)!
