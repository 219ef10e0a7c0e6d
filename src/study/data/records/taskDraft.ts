import { changeTimeAfter } from './outboxEvent'
import type { StudyRoutine, StudyTask, TaskMetric } from './tasks'

/** A task as a form submits it. An optional field that is absent keeps its stored value, and null clears it. */
export interface TaskDraft {
  id?: string
  title: string
  priority: StudyTask['priority']
  estimatedPomodoros: number
  bookId: number | null
  bookRef: string | null
  bookLabel: string | null
  topicId: string | null
  topicLabel: string | null
  isCompleted?: boolean
  dueDate?: string | null
  startTime?: string | null
  remindBeforeMinutes?: number | null
  routineId?: string | null
  metrics?: TaskMetric[]
  isSkipped?: boolean
  examSectionId?: string | null
  examLinks?: string[] | null
  pageFrom?: number | null
  pageTo?: number | null
}

export interface RoutineDraft {
  id?: string
  title: string
  bookId: number | null
  bookRef: string | null
  bookLabel: string | null
  topicId: string | null
  topicLabel: string | null
  weekdays: number
  startDate: string
  endDate: string | null
  startTime: string | null
  remindBeforeMinutes: number | null
  estimatedPomodoros: number
  metrics: TaskMetric[]
  isActive: boolean
}

export function taskToDraft(task: StudyTask): Required<TaskDraft> {
  return {
    id: task.id,
    title: task.title,
    priority: task.priority,
    estimatedPomodoros: task.estimated_pomodoros,
    bookId: task.book_id,
    bookRef: task.book_ref,
    bookLabel: task.book_label,
    topicId: task.topic_id,
    topicLabel: task.topic_label,
    isCompleted: task.is_completed,
    dueDate: task.due_date,
    startTime: task.start_time,
    remindBeforeMinutes: task.remind_before_minutes,
    routineId: task.routine_id,
    metrics: task.metrics,
    isSkipped: task.is_skipped,
    examSectionId: task.exam_section_id,
    examLinks: task.exam_links ?? [],
    pageFrom: task.page_from,
    pageTo: task.page_to,
  }
}

/** Returns the form's value, even if that is null. Only undefined falls back on the stored value. */
const either = <T>(given: T | null | undefined, stored: T | null | undefined): T | null =>
  given === undefined ? (stored ?? null) : given

const iso = (instant: number) => new Date(instant).toISOString()

export function taskFromDraft(id: string, draft: TaskDraft, stored: StudyTask | undefined, now: number): StudyTask {
  const isCompleted = draft.isCompleted ?? stored?.is_completed ?? false
  const firstCompletedAt = stored?.is_completed ? stored.completed_at : null
  const startTime = either(draft.startTime, stored?.start_time)
  const hasBook = draft.bookId !== null || draft.bookRef !== null
  return {
    id,
    title: draft.title.trim(),
    priority: draft.priority,
    estimated_pomodoros: draft.estimatedPomodoros,
    completed_pomodoros: stored?.completed_pomodoros ?? 0,
    book_id: draft.bookId,
    book_ref: draft.bookRef,
    book_label: draft.bookLabel,
    topic_id: hasBook ? draft.topicId : null,
    topic_label: hasBook ? draft.topicLabel : null,
    is_completed: isCompleted,
    completed_at: isCompleted ? (firstCompletedAt ?? iso(now)) : null,
    client_updated_at: iso(changeTimeAfter(stored?.client_updated_at, now)),
    focus_seconds: stored?.focus_seconds ?? 0,
    due_date: either(draft.dueDate, stored?.due_date),
    start_time: startTime,
    remind_before_minutes: startTime ? either(draft.remindBeforeMinutes, stored?.remind_before_minutes) : null,
    routine_id: either(draft.routineId, stored?.routine_id),
    metrics: draft.metrics ?? stored?.metrics ?? [],
    is_skipped: draft.isSkipped ?? stored?.is_skipped ?? false,
    exam_section_id: either(draft.examSectionId, stored?.exam_section_id),
    exam_links: either(draft.examLinks, stored?.exam_links) ?? [],
    page_from: either(draft.pageFrom, stored?.page_from),
    page_to: either(draft.pageTo, stored?.page_to),
  }
}

export function routineFromDraft(
  id: string,
  draft: RoutineDraft,
  stored: StudyRoutine | undefined,
  now: number,
): StudyRoutine {
  const hasBook = draft.bookId !== null || draft.bookRef !== null
  return {
    id,
    title: draft.title.trim(),
    book_id: draft.bookId,
    book_ref: draft.bookRef,
    book_label: draft.bookLabel,
    topic_id: hasBook ? draft.topicId : null,
    topic_label: hasBook ? draft.topicLabel : null,
    weekdays: draft.weekdays,
    start_date: draft.startDate,
    end_date: draft.endDate,
    start_time: draft.startTime,
    remind_before_minutes: draft.startTime ? draft.remindBeforeMinutes : null,
    estimated_pomodoros: draft.estimatedPomodoros,
    metrics: draft.metrics.map(metric => ({ ...metric, done: 0 })),
    is_active: draft.isActive,
    client_updated_at: iso(changeTimeAfter(stored?.client_updated_at, now)),
  }
}

// These are the payloads of the upsert events. They leave out the book and topic labels, which the server already
// knows, and the time of the change, which it takes from the event. Every other field has to be sent, or the next answer
// of the server would take it away again.

type KnownToServer = 'id' | 'book_ref' | 'book_label' | 'topic_label' | 'client_updated_at'
type CountedByServer = 'completed_pomodoros' | 'focus_seconds' | 'completed_at'

export const taskPayload = (task: StudyTask): Required<Omit<StudyTask, KnownToServer | CountedByServer>> => ({
  title: task.title,
  priority: task.priority,
  estimated_pomodoros: task.estimated_pomodoros,
  book_id: task.book_id,
  topic_id: task.topic_id,
  is_completed: task.is_completed,
  due_date: task.due_date,
  start_time: task.start_time,
  remind_before_minutes: task.remind_before_minutes,
  routine_id: task.routine_id,
  metrics: task.metrics,
  is_skipped: task.is_skipped,
  exam_section_id: task.exam_section_id,
  exam_links: task.exam_links ?? [],
  page_from: task.page_from,
  page_to: task.page_to,
})

export const routinePayload = (routine: StudyRoutine): Omit<StudyRoutine, KnownToServer> => ({
  title: routine.title,
  book_id: routine.book_id,
  topic_id: routine.topic_id,
  weekdays: routine.weekdays,
  start_date: routine.start_date,
  end_date: routine.end_date,
  start_time: routine.start_time,
  remind_before_minutes: routine.remind_before_minutes,
  estimated_pomodoros: routine.estimated_pomodoros,
  metrics: routine.metrics,
  is_active: routine.is_active,
})
