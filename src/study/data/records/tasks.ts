import { z } from 'zod'
import { atLeastOne, counted, intOrNull, off, on, text, textOrNull } from '@/core/records/fields'

const taskMetricSchema = z.object({
  kind: z.enum(['tests', 'pages', 'count']),
  target: atLeastOne,
  done: counted,
  label: text.default(''),
})
export type TaskMetric = z.infer<typeof taskMetricSchema>

const metrics = z.array(taskMetricSchema).default([]).catch([])

const taskPriorities = ['low', 'med', 'high'] as const

export const studyTaskSchema = z.object({
  id: text,
  title: text,
  priority: z.enum(taskPriorities),
  estimated_pomodoros: atLeastOne,
  completed_pomodoros: counted,
  book_id: intOrNull,
  book_ref: textOrNull,
  book_label: textOrNull,
  topic_id: textOrNull,
  topic_label: textOrNull,
  is_completed: z.boolean(),
  completed_at: textOrNull,
  /** The device's time of the last edit. */
  client_updated_at: text,
  focus_seconds: counted,
  due_date: textOrNull,
  start_time: textOrNull,
  remind_before_minutes: intOrNull,
  routine_id: textOrNull,
  metrics,
  is_skipped: off,
  exam_section_id: textOrNull,
  exam_links: z.array(text).optional().catch(undefined),
  page_from: intOrNull,
  page_to: intOrNull,
})
export type StudyTask = z.infer<typeof studyTaskSchema>

/** Even the oldest stored task has these fields. */
type FirstField =
  | 'id'
  | 'title'
  | 'priority'
  | 'estimated_pomodoros'
  | 'completed_pomodoros'
  | 'book_id'
  | 'book_ref'
  | 'book_label'
  | 'topic_id'
  | 'topic_label'
  | 'is_completed'
  | 'completed_at'
  | 'client_updated_at'

/**
 * The fields that came later, with their values for the tasks that were stored before. Add new ones at the end: every
 * start reads thousands of tasks, so each is only asked for the newest field.
 */
const laterFields: Omit<StudyTask, FirstField> = {
  focus_seconds: 0,
  due_date: null,
  start_time: null,
  remind_before_minutes: null,
  routine_id: null,
  metrics: [],
  is_skipped: false,
  exam_section_id: null,
  page_from: null,
  page_to: null,
}
const newestField = Object.keys(laterFields).at(-1) as keyof StudyTask

/** Fills in the fields that a task lacks if an earlier version of the app stored it. */
export function completeStoredTask(stored: StudyTask): StudyTask {
  if (stored[newestField] !== undefined) return stored
  const missing = Object.entries(laterFields).filter(([name]) => stored[name as keyof StudyTask] == null)
  return { ...stored, ...Object.fromEntries(missing) }
}

export const studyRoutineSchema = z.object({
  id: text,
  title: text,
  book_id: intOrNull,
  book_ref: textOrNull,
  book_label: textOrNull,
  topic_id: textOrNull,
  topic_label: textOrNull,
  /** Bit 0 is Saturday, bit 6 Friday. */
  weekdays: z.int().min(1).max(127),
  start_date: text,
  end_date: textOrNull,
  start_time: textOrNull,
  remind_before_minutes: intOrNull,
  estimated_pomodoros: atLeastOne.default(1),
  metrics,
  is_active: on,
  client_updated_at: text,
})
export type StudyRoutine = z.infer<typeof studyRoutineSchema>

/**
 * Does the same for a routine. There are few of them, so the schema can do it. One that it can't read would break the
 * planner, so it is left out until the server sends it again.
 */
export const completeStoredRoutine = (stored: StudyRoutine): StudyRoutine | [] =>
  studyRoutineSchema.safeParse(stored).data ?? []
