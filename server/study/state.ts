import type { FocusRules, StudyPreferences, TimerMode } from '@/study/data/records/preferences'
import type { StudyRoutine, StudyTask } from '@/study/data/records/tasks'

declare module '../core/state' {
  interface Account {
    study: AccountStudy
  }
}

interface AccountStudy {
  /** The ids of all events that were counted. */
  events: Record<string, true>
  /** When each record was last changed, by its id. What was deleted keeps its time, so that no older change brings it back. */
  changed: Record<string, number>
  tasks: Record<string, KeptTask>
  routines: Record<string, KeptRoutine>
  preferences: StudyPreferences
  /** Where this student's rules differ from everybody's. */
  focus_rules?: Partial<FocusRules>
  rounds: Record<string, Round>
  /** Lessons read to their end, and when. */
  lessons: Record<string, number>
  /** The newest state of the timer that a device sent. */
  timer: Record<string, unknown> | null
  /** Counts the changes of marks; a device asks for those after the last it knows. */
  mark_changes: number
  /** By book, then by id. */
  marks: Record<string, Record<string, KeptMark>>
}

/** Names of books and chapters come from the catalogue, and a task's sums from its rounds. */
type Derived = 'id' | 'book_ref' | 'book_label' | 'topic_label' | 'client_updated_at'
export type KeptTask = Omit<StudyTask, Derived | 'completed_pomodoros' | 'focus_seconds' | 'completed_at'> & {
  completed_at: number | null
}
export type KeptRoutine = Omit<StudyRoutine, Derived>

/** A focus round. Instants are in milliseconds. */
export interface Round {
  status: 'running' | 'paused' | 'completed' | 'cancelled' | 'superseded'
  mode: TimerMode
  task_id: string | null
  book_id: number | null
  topic_id: string | null
  planned_seconds: number
  /** Up to the start of the running segment, if one runs. */
  elapsed_seconds: number
  started_at: number
  segment_started_at: number | null
  completed_at: number | null
  checked_blocks: number
  /** Rounds earned. */
  rounds: number
  /** The round's start has not arrived, so its mode, target and length are only assumed. */
  is_assumed?: boolean
}

interface KeptMark {
  /** Its place among all changes of marks. */
  change: number
  changed_at: number
  created_at: number
  /** Null once it is deleted. */
  mark: Record<string, unknown> | null
}
