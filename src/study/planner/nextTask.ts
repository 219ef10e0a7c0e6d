import { type AgendaItem, dayAgenda } from '../data/days/calendar'
import { useTodayKey } from '../data/days/today'
import type { StudyRoutine, StudyTask } from '../data/records/tasks'
import { useStudyStore } from '../data/store/studyStore'
import { useAwaitedPlan } from './data/useAwaitedPlan'

export interface NextTask {
  task: StudyTask
  /** Null for a task without a day. */
  day: string | null
  late: boolean
}

/**
 * Returns the unfinished task on today's agenda that is to be studied next: the one of today that the timer is set to, or
 * else the first.
 */
export function nextOnAgenda(agenda: readonly AgendaItem[], timerTaskId: string | null) {
  const open = agenda.filter(({ task }) => !task.is_completed)
  return open.find(({ task, overdue }) => task.id === timerTaskId && !overdue) ?? open[0]
}

/** Returns the next task on today's agenda, or else the earliest one of the coming days. */
export function findNextTask(
  tasks: StudyTask[],
  routines: StudyRoutine[],
  today: string,
  timerTaskId: string | null = null,
): NextTask | null {
  const item = nextOnAgenda(dayAgenda(today, tasks, routines, today), timerTaskId)
  if (item) return { task: item.task, day: item.task.due_date, late: item.overdue }

  let next: StudyTask | undefined
  for (const task of tasks) {
    if (task.is_completed || task.is_skipped || task.due_date === null || task.due_date <= today) continue
    if (!next || startOf(task) < startOf(next)) next = task
  }
  return next ? { task: next, day: next.due_date, late: false } : null
}

/** Returns a sort key by which a task without a time comes after the timed tasks of its day. */
const startOf = ({ due_date, start_time }: StudyTask) => `${due_date} ${(start_time ?? '99:99').padStart(5, '0')}`

export function useNextTask() {
  const today = useTodayKey()
  const awaited = useAwaitedPlan()
  const tasks = useStudyStore(state => state.tasks)
  const routines = useStudyStore(state => state.routines)
  const timerTaskId = useStudyStore(state => state.timer.taskId)
  return { awaited, next: findNextTask(tasks, routines, today, timerTaskId), today }
}
