import type { KeptTask } from '../../server/study/state'

export type SeededTask = Partial<KeptTask> & Pick<KeptTask, 'title'>

const plainTask: Omit<KeptTask, 'title'> = {
  priority: 'med',
  estimated_pomodoros: 1,
  book_id: null,
  topic_id: null,
  is_completed: false,
  completed_at: null,
  due_date: null,
  start_time: null,
  remind_before_minutes: null,
  routine_id: null,
  metrics: [],
  is_skipped: false,
  exam_section_id: null,
  exam_links: [],
  page_from: null,
  page_to: null,
}

/** Returns the part of an account's study state that holds these tasks, changed in the order given. */
export function planTasks(tasks: SeededTask[]) {
  const idOf = (index: number) => `seeded-task-${index}`
  return {
    tasks: Object.fromEntries(tasks.map((task, index) => [idOf(index), { ...plainTask, ...task }])),
    changed: Object.fromEntries(tasks.map((_, index) => [idOf(index), 1000 * index])),
  }
}
