import type { StudyTask } from '../../data/records/tasks'
import type { ExamTag, ExamTags } from '../exams/examTags'
import { openTaskMinutes } from '../plannerTime'

/** A day is heavy when its open minutes clearly exceed what the student usually manages. */
export const isHeavyDay = (openMinutes: number, capacity: number) =>
  openMinutes > 1.2 * capacity && openMinutes - capacity >= 45

/**
 * Picks the tasks that should move to the next day so that the rest fits. The most recently changed ones go first, and
 * those that are tied to this day by a time or a routine stay.
 */
export function spillTasks(tasks: readonly StudyTask[], surplusMinutes: number, roundMinutes: number) {
  const movable = tasks
    .filter(task => openTaskMinutes(task, roundMinutes) > 0 && !task.start_time && !task.routine_id)
    .sort((a, b) => Date.parse(b.client_updated_at) - Date.parse(a.client_updated_at))
  const spill: StudyTask[] = []
  let leftMinutes = surplusMinutes
  for (const task of movable) {
    if (leftMinutes <= 0) break
    spill.push(task)
    leftMinutes -= openTaskMinutes(task, roundMinutes)
  }
  return spill
}

interface ExamGroup {
  tag: ExamTag
  tasks: StudyTask[]
}

/** Separates the tasks of each exam from the student's own. The nearest exam comes first. */
export function groupByExam(tasks: readonly StudyTask[], { mainTagOf }: ExamTags) {
  const groups = new Map<string, ExamGroup>()
  const own: StudyTask[] = []
  for (const task of tasks) {
    const tag = mainTagOf(task)
    if (!tag) own.push(task)
    else if (groups.has(tag.programId)) groups.get(tag.programId)!.tasks.push(task)
    else groups.set(tag.programId, { tag, tasks: [task] })
  }
  const daysLeft = ({ tag }: ExamGroup) => tag.daysLeft ?? 999
  return { own, groups: [...groups.values()].sort((a, b) => daysLeft(a) - daysLeft(b)) }
}
