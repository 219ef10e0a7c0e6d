import { type AgendaItem, dayAgenda, routineTaskId } from '../../data/days/calendar'
import type { StudyRoutine, StudyTask } from '../../data/records/tasks'

export type AgendaOf = (day: string) => AgendaItem[]

/**
 * Returns a function that gives the agenda of any day. The planner asks for more than twenty days at a time and a
 * student can have thousands of tasks, so the tasks are grouped by day once and each agenda is cached.
 */
export function createAgendas(tasks: readonly StudyTask[], routines: readonly StudyRoutine[], today: string): AgendaOf {
  const tasksByDay = new Map<string | null, StudyTask[]>()
  const storedOccurrences = new Set<string>()
  for (const task of tasks) {
    const ofDay = tasksByDay.get(task.due_date)
    if (ofDay) ofDay.push(task)
    else tasksByDay.set(task.due_date, [task])
    if (task.routine_id) storedOccurrences.add(task.id)
  }

  function build(day: string) {
    if (day === today) return dayAgenda(day, tasks, routines, today)
    // An occurrence that was moved to another day is not among this day's tasks, but must not be generated again.
    const unstored = day < today ? [] : routines.filter(({ id }) => !storedOccurrences.has(routineTaskId(id, day)))
    return dayAgenda(day, tasksByDay.get(day) ?? [], unstored, today)
  }

  const agendas = new Map<string, AgendaItem[]>()
  return day => {
    if (!agendas.has(day)) agendas.set(day, build(day))
    return agendas.get(day)!
  }
}

/** Today's agenda also lists the overdue tasks of earlier days. They don't count towards its load. */
export const withoutOverdue = (agenda: readonly AgendaItem[]) => agenda.filter(item => !item.overdue)

export const overdueTasks = (agenda: readonly AgendaItem[]) => agenda.flatMap(item => (item.overdue ? item.task : []))
