import { type TaskDraft, taskFromDraft, taskToDraft } from '../../data/records/taskDraft'
import type { StudyTask } from '../../data/records/tasks'
import { changeTask, storedTask } from '../../data/store/studyActions'
import { keepSpareTask, readSpareTask } from './spareTasks'

// A screen may show an outdated task: a sync, a finished round or an autosave can change it at any moment. So each edit
// names only the fields that it means, and the store applies it to the newest record.

export function editTask(task: StudyTask, change: (stored: TaskDraft) => Partial<TaskDraft>) {
  const newest = readSpareTask(task.id) ?? storedTask(task.id) ?? task
  const draft = taskToDraft(newest)
  const dropSpare = keepSpareTask(taskFromDraft(task.id, { ...draft, ...change(draft) }, newest, Date.now()))
  const edit = changeTask(task, change)
  void edit.then(dropSpare)
  return edit
}

/** Unlike a toggle, this can't reopen a task that was finished elsewhere in the meantime. */
export const setTaskDone = (task: StudyTask, isCompleted: boolean) => editTask(task, () => ({ isCompleted }))

/** The store drops the reminder when there is no time. */
export const setTaskTime = (task: StudyTask, startTime: string | null) => editTask(task, () => ({ startTime }))

export async function moveTasks(tasks: readonly StudyTask[], dueDate: string) {
  for (const task of tasks) await editTask(task, () => ({ dueDate }))
}
