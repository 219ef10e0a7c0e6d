import { randomId } from '@/core/randomId'
import type { ExamSitting, MyExam } from '@/exams/data/examRecords'
import { type ExamPlanDraft, type ExamPlannedTask, reviewTaskTitle } from '@/exams/plan/examPlan'
import { addDays } from '../../data/days/calendar'
import type { StudyTask } from '../../data/records/tasks'
import { addTasks, deleteTasks, saveTask } from '../../data/store/studyActions'
import { useStudyStore } from '../../data/store/studyStore'
import { suggestedTaskDraft } from '../data/planTasks'

// An exam plan is stored as ordinary tasks, which are tied to its sections by `exam_section_id`. Pages that two exams share
// are planned for one of them, and `exam_links` names the other's section.

const checkInDays = 3

/** Returns the exam tasks of the last few days that are still open. */
export function checkInTasks(tasks: readonly StudyTask[], today: string) {
  const first = addDays(today, -checkInDays)
  return tasks.filter(
    ({ exam_section_id, due_date, is_completed, is_skipped }) =>
      exam_section_id && due_date && due_date >= first && due_date < today && !is_completed && !is_skipped,
  )
}

const pieceOrder = (a: ExamPlannedTask, b: ExamPlannedTask) =>
  Number(a.done) - Number(b.done) || (a.date ?? '9999').localeCompare(b.date ?? '9999')

/** Returns the planned pieces by section id: open ones first, then by date. */
export function plannedPieces(tasks: readonly StudyTask[]): Map<string, ExamPlannedTask[]> {
  const pieces = new Map<string, ExamPlannedTask[]>()
  for (const task of tasks) {
    if (!task.exam_section_id || task.is_skipped) continue
    // A task without pages stands for its own whole section, but says nothing about those that it is only linked to.
    const links = task.page_from === null ? [] : (task.exam_links ?? [])
    const piece = {
      id: task.id,
      date: task.due_date,
      pageFrom: task.page_from,
      pageTo: task.page_to,
      rounds: task.estimated_pomodoros,
      done: task.is_completed,
    }
    for (const id of new Set([task.exam_section_id, ...links])) {
      const isShared = id !== task.exam_section_id
      pieces.set(id, [...(pieces.get(id) ?? []), { ...piece, isShared }])
    }
  }
  for (const list of pieces.values()) list.sort(pieceOrder)
  return pieces
}

const taskDraftOf = ({ sectionId, ...draft }: ExamPlanDraft) =>
  suggestedTaskDraft({ ...draft, examSectionId: sectionId })

/** A sitting that is planned bit by bit gets only one review task. */
export async function addExamPlanDraft(draft: ExamPlanDraft) {
  const isStored = ({ title, due_date, is_skipped }: StudyTask) =>
    title === draft.title && due_date === draft.date && !is_skipped
  if (draft.sectionId === null && useStudyStore.getState().tasks.some(isStored)) return
  await saveTask(taskDraftOf(draft))
}

/**
 * A review task is known only by its title, and two organisers can give their sittings the same one. In that case only
 * the task on the eve of this sitting belongs to it.
 */
function openReviewTasks(sitting: ExamSitting, exams: readonly MyExam[]) {
  const title = reviewTaskTitle(sitting)
  const isShared = exams.some(exam =>
    exam.sittings.some(other => other.id !== sitting.id && other.title === sitting.title),
  )
  const isOnEve = (task: StudyTask) => sitting.day !== null && task.due_date === addDays(sitting.day, -1)
  return useStudyStore
    .getState()
    .tasks.filter(task => task.title === title && !task.exam_section_id && !task.is_completed)
    .filter(task => !isShared || isOnEve(task))
}

/**
 * Replaces the listed tasks and the sitting's review task by a new plan. `exams` are all the followed exams. The app can
 * be closed half-way, so the old tasks are removed last.
 */
export async function replanExam(
  sitting: ExamSitting,
  taskIds: readonly string[],
  drafts: readonly ExamPlanDraft[],
  exams: readonly MyExam[],
) {
  const replaced = [...taskIds, ...openReviewTasks(sitting, exams).map(task => task.id)]
  await addTasks(drafts.map(draft => ({ ...taskDraftOf(draft), id: randomId() })))
  await deleteTasks(replaced)
}
