import { clamp } from '@/core/clamp'
import { nameBasedId } from '../../data/records/nameBasedId'
import type { TaskDraft } from '../../data/records/taskDraft'
import type { StudyTask } from '../../data/records/tasks'
import { addTasks, deleteTasks, skipTask, storedTask } from '../../data/store/studyActions'
import { useStudyStore, whenStudyHydrated } from '../../data/store/studyStore'

// Through this file other areas put a plan's tasks into the planner, and see what is planned already.

export interface SuggestedPlanTask {
  title: string
  rounds: number
  date: string
  bookId?: number | null
  bookLabel?: string | null
  examSectionId?: string | null
  examLinks?: string[]
  pageFrom?: number | null
  pageTo?: number | null
  startTime?: string | null
}

const reminderLeadMinutes = 5

export function suggestedTaskDraft(task: SuggestedPlanTask): TaskDraft {
  const { bookId = null, startTime = null } = task
  return {
    title: task.title.trim().slice(0, 200),
    priority: 'med',
    estimatedPomodoros: clamp(Math.round(task.rounds), 1, 24),
    bookId,
    bookRef: null,
    bookLabel: bookId === null ? null : (task.bookLabel ?? null),
    topicId: null,
    topicLabel: null,
    dueDate: task.date,
    examSectionId: task.examSectionId ?? null,
    examLinks: task.examLinks ?? [],
    pageFrom: task.pageFrom ?? null,
    pageTo: task.pageTo ?? null,
    startTime,
    remindBeforeMinutes: startTime ? reminderLeadMinutes : null,
  }
}

/** Returns the ids that a plan's tasks have in the planner, in their order. */
export const planTaskIds = (messageId: string, tasks: readonly SuggestedPlanTask[]) =>
  tasks.map(({ date }, position) =>
    nameBasedId('b81c4e52-7d3a-4f69-a0e5-92c6d1f7384b', `${messageId}:${date}:${position}`),
  )

/**
 * Adds the plan that the tutor suggested in a message, and returns how many of its tasks are now in the planner.
 *
 * The app can be closed half-way. So the replaced tasks are removed last, and each new task's id is derived from the
 * message, which lets a second attempt skip what the first one stored.
 */
export async function addPlanTasks(
  messageId: string,
  tasks: readonly SuggestedPlanTask[],
  replaceIds: readonly string[] = [],
): Promise<number> {
  await whenStudyHydrated()
  const ids = planTaskIds(messageId, tasks)
  const drafts = tasks
    .map((task, position) => ({ ...suggestedTaskDraft(task), id: ids[position]! }))
    .filter(({ title }) => title)
  await addTasks(drafts)

  const planIds = new Set(drafts.map(({ id }) => id))
  const replaced = [...new Set(replaceIds)]
    .flatMap(id => storedTask(id) ?? [])
    .filter(({ id, is_completed }) => !is_completed && !planIds.has(id))
  await deleteTasks(replaced.filter(({ routine_id }) => !routine_id).map(({ id }) => id))
  // A routine would generate its deleted task again.
  for (const task of replaced) if (task.routine_id) await skipTask(task)
  return planIds.size
}

export type OpenTaskBrief = Pick<StudyTask, 'id' | 'title' | 'start_time' | 'estimated_pomodoros'>

/** Days without an open task have no entry. A routine's occurrences are included only once they are stored. */
export function useOpenTasksByDay(days: readonly string[]): Map<string, OpenTaskBrief[]> {
  const tasks = useStudyStore(state => state.tasks)
  const byDay = new Map<string, OpenTaskBrief[]>()
  for (const { id, title, start_time, estimated_pomodoros, due_date, is_completed, is_skipped } of tasks) {
    if (is_completed || is_skipped || !due_date || !days.includes(due_date)) continue
    byDay.set(due_date, [...(byDay.get(due_date) ?? []), { id, title, start_time, estimated_pomodoros }])
  }
  return byDay
}
