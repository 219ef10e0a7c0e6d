import type { StudyTask } from '../../data/records/tasks'
import { parseClockMinutes } from '../../planner/plannerTime'

interface TaskRow {
  task: StudyTask
  /** Left over from an earlier day. */
  late: boolean
  /** Its time has come, or comes next. */
  next: boolean
}

/** A task that should have begun this long ago still counts as the next one. */
const lateStartMinutes = 15

/** In minutes after midnight. */
export const taskStart = ({ start_time }: StudyTask) => (start_time === null ? null : parseClockMinutes(start_time))

/** The open tasks of today's agenda: what was left over first, then by the clock, then the rest. */
export function taskRows(
  tasks: readonly StudyTask[],
  currentTaskId: string | null,
  today: string,
  minuteNow: number,
): TaskRow[] {
  const rows = tasks
    .filter(task => !task.is_completed)
    .map(task => ({
      task,
      start: taskStart(task),
      late: task.due_date !== null && task.due_date < today,
    }))
    .sort((a, b) => rank(a) - rank(b) || (a.start ?? 0) - (b.start ?? 0))
  const next = rows.find(({ late, start }) => !late && start !== null && start >= minuteNow - lateStartMinutes)
  return rows.map(row => ({ task: row.task, late: row.late, next: row === next && row.task.id !== currentTaskId }))
}

const rank = ({ late, start }: { late: boolean; start: number | null }) => (late ? 0 : start === null ? 2 : 1)

export const roundsLeft = (task: Pick<StudyTask, 'estimated_pomodoros' | 'completed_pomodoros'>) =>
  Math.max(1, task.estimated_pomodoros - task.completed_pomodoros)

/** Students write "subject: work". */
export function splitTaskTitle(title: string): { subject: string | null; work: string } {
  const [, subject, work] = /^([^:：]{1,24})[:：](.*)$/s.exec(title) ?? []
  return subject?.trim() && work?.trim()
    ? { subject: subject.trim(), work: work.trim() }
    : { subject: null, work: title }
}
