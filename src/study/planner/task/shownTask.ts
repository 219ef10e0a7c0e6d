import type { StudyTask } from '../../data/records/tasks'

/** A task in a list that the student works through. */
export interface ShownTask extends StudyTask {
  /** It has left the list, and only keeps its place under her finger. */
  isGone?: boolean
}

export const withoutGone = (tasks: readonly ShownTask[]) => tasks.filter(task => !task.isGone)
