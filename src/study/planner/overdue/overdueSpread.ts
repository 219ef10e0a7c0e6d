import { addDays } from '../../data/days/calendar'
import type { StudyTask } from '../../data/records/tasks'
import { overdueTasks, withoutOverdue } from '../data/agendas'
import { editTasks } from '../data/taskEdits'
import type { PlannerData } from '../data/usePlannerData'
import { dayPlanSummary, isLetGoTask, minutesOfDay, openTaskMinutes } from '../plannerTime'

const spreadDays = 14
const assumedCapacity = 120

export interface OverdueMove {
  task: StudyTask
  day: string
  minutes: number
}

export interface SpreadProposal {
  /** They are in the order of their days. */
  moves: OverdueMove[]
  dropped: StudyTask[]
  /** The minutes up to which a day is filled. */
  capacity: number
}

/** An exam's task is never let go, however old it is. */
export const canLetGo = (task: StudyTask, today: string) => isLetGoTask(task, today) && !task.exam_section_id

/**
 * Proposes a new day for each overdue task. Tasks with a deadline are placed first. Each goes to the first day that has
 * room for it, or to the lightest one if none has. Today takes only what can still be done before midnight, unless it is
 * the last day.
 */
export function planOverdueSpread(
  data: Pick<PlannerData, 'agendaOf' | 'today' | 'roundMinutes' | 'capacity'>,
  deadlineOf: (task: StudyTask) => string | null,
  letGo: boolean,
  minuteNow: number,
): SpreadProposal {
  const { agendaOf, today, roundMinutes } = data
  const capacity = data.capacity ?? assumedCapacity
  const days = Array.from({ length: spreadDays }, (_, index) => {
    const day = addDays(today, index)
    return { day, load: dayPlanSummary(withoutOverdue(agendaOf(day)), roundMinutes).open }
  })

  const late = overdueTasks(agendaOf(today))
  const isDropped = (task: StudyTask) => letGo && canLetGo(task, today)
  const queue = late
    .filter(task => !isDropped(task))
    .map(task => {
      const deadline = deadlineOf(task)
      return { task, deadline, urgency: deadline ? `0 ${deadline}` : `1 ${task.due_date}` }
    })
    .sort((a, b) => a.urgency.localeCompare(b.urgency))

  const moves: OverdueMove[] = []
  for (const { task, deadline } of queue) {
    const minutes = openTaskMinutes(task, roundMinutes)
    const inTime = days.filter(({ day }) => day === today || !deadline || day <= deadline)
    const possible = inTime.filter(({ day, load }) => day !== today || minuteNow + load + minutes <= minutesOfDay)
    const allowed = possible.length ? possible : inTime
    const chosen =
      allowed.find(({ load }) => load + minutes <= capacity) ??
      allowed.reduce((lightest, other) => (other.load < lightest.load ? other : lightest))
    chosen.load += minutes
    moves.push({ task, day: chosen.day, minutes })
  }
  return { moves: moves.sort((a, b) => a.day.localeCompare(b.day)), dropped: late.filter(isDropped), capacity }
}

export function applyOverdueSpread({ moves, dropped }: SpreadProposal) {
  const days = new Map(moves.map(({ task, day }) => [task.id, day]))
  return editTasks([...moves.map(({ task }) => task), ...dropped], ({ id }) => {
    const dueDate = days.get(id!)
    return dueDate ? { dueDate } : { isSkipped: true }
  })
}
