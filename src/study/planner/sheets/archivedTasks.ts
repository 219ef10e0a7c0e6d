import type { StudyTask } from '../../data/records/tasks'

/** Returns the archived tasks, the latest first. A skipped day of a routine is not one of them. */
export const archivedTasks = (tasks: readonly StudyTask[]) =>
  tasks
    .filter(task => task.is_skipped && !task.routine_id)
    .sort((a, b) => Date.parse(b.client_updated_at) - Date.parse(a.client_updated_at))
