import { type TaskDraft, taskFromDraft, taskToDraft } from '../../data/records/taskDraft'
import type { StudyTask } from '../../data/records/tasks'
import { timeOfChange } from '../../data/records/timeOfChange'
import { changeTasks, leaveTask, storedTask } from '../../data/store/studyActions'
import { keepSpareTask, readSpareTask } from './spareTasks'

// A screen may show an outdated task: a sync, a finished round or an autosave can change it at any moment. So each edit
// names only the fields that it means, and the store applies it to the newest record.

export function editTasks(tasks: readonly StudyTask[], change: (stored: TaskDraft) => Partial<TaskDraft>) {
  const dropSpares = tasks.map(task => {
    const stored = storedTask(task.id) ?? task
    const newest = readSpareTask(task.id) ?? stored
    const draft = taskToDraft(newest)
    const edited = taskFromDraft(task.id, { ...draft, ...change(draft) }, newest, timeOfChange())
    return keepSpareTask(edited, stored)
  })
  const edit = changeTasks(tasks, change)
  void edit.then(() => {
    for (const drop of dropSpares) void drop()
  })
  return edit
}

export const editTask = (task: StudyTask, change: (stored: TaskDraft) => Partial<TaskDraft>) =>
  editTasks([task], change)

/** Unlike a toggle, this can't reopen a task that was finished elsewhere in the meantime. */
export async function setTaskDone(task: StudyTask, isCompleted: boolean) {
  await editTask(task, () => ({ isCompleted }))
  if (isCompleted) await leaveTask(task.id)
}

/** The store drops the reminder when there is no time. */
export const setTaskTime = (task: StudyTask, startTime: string | null) => editTask(task, () => ({ startTime }))

export const moveTasks = (tasks: readonly StudyTask[], dueDate: string) => editTasks(tasks, () => ({ dueDate }))
