import type { RoutineDraft, TaskDraft } from '../../data/records/taskDraft'
import type { StudyRoutine, StudyTask, TaskMetric } from '../../data/records/tasks'
import { isSame } from '../../data/records/unchanged'
import { taskTitleSchema } from '../plannerChoices'

interface EditorPrefill {
  title?: string
  bookRef?: string
  rounds?: number
  /** Null means any time. If it is absent, the day is today. */
  day?: string | null
  time?: string
  /** A weekday mask, which makes the new item a routine. */
  repeat?: number
}

/** What the editor is opened for. With neither a task nor a routine it makes a new item. */
export interface EditorRequest {
  task?: StudyTask
  routine?: StudyRoutine
  prefill?: EditorPrefill
}

/** The form keeps the names too, so that a save can't drop a book just because the catalogue is not at hand. */
export type BookPlace = Pick<TaskDraft, 'bookId' | 'bookRef' | 'bookLabel' | 'topicId' | 'topicLabel'>

export const noBook: BookPlace = { bookId: null, bookRef: null, bookLabel: null, topicId: null, topicLabel: null }

export interface EditorForm {
  title: string
  rounds: number
  place: BookPlace
  day: string | null
  startTime: string | null
  reminderLead: number | null
  repeat: number | null
  goals: TaskMetric[]
  isActive: boolean
  examLinks: string[]
}

export interface FormProps {
  form: EditorForm
  onChange: (change: Partial<EditorForm>) => void
}

export function openingForm({ task, routine, prefill = {} }: EditorRequest, today: string): EditorForm {
  const record = routine ?? task
  const day = prefill.day === undefined ? today : prefill.day
  return {
    title: record?.title ?? prefill.title ?? '',
    rounds: record?.estimated_pomodoros ?? prefill.rounds ?? 1,
    place: {
      bookId: record?.book_id ?? null,
      bookRef: record?.book_ref ?? prefill.bookRef ?? null,
      bookLabel: record?.book_label ?? null,
      topicId: record?.topic_id ?? null,
      topicLabel: record?.topic_label ?? null,
    },
    day: task ? task.due_date : day,
    startTime: record?.start_time ?? prefill.time ?? null,
    reminderLead: record?.remind_before_minutes ?? null,
    repeat: routine?.weekdays ?? prefill.repeat ?? null,
    goals: record?.metrics ?? [],
    isActive: routine?.is_active ?? true,
    examLinks: task?.exam_links?.filter(id => id !== task.exam_section_id) ?? [],
  }
}

export const titleError = (title: string) => taskTitleSchema.safeParse(title).error?.issues[0]?.message

const sharedFields = (form: EditorForm) => ({
  ...form.place,
  title: form.title.trim(),
  estimatedPomodoros: form.rounds,
  startTime: form.startTime,
  remindBeforeMinutes: form.startTime ? form.reminderLead : null,
  metrics: form.goals.map(goal => ({ ...goal, label: goal.label.trim() })),
})

export const newTaskDraft = (form: EditorForm): TaskDraft => ({
  ...sharedFields(form),
  priority: 'med',
  dueDate: form.day,
  examLinks: form.examLinks,
})

export const routineDraft = (
  form: EditorForm,
  weekdays: number,
  today: string,
  edited?: StudyRoutine,
): RoutineDraft => ({
  ...sharedFields(form),
  id: edited?.id,
  weekdays,
  startDate: edited?.start_date ?? (form.day && form.day > today ? form.day : today),
  endDate: edited?.end_date ?? null,
  isActive: form.isActive,
})

/**
 * Returns the fields that the student has changed since `saved`. Only these are written, so that an autosave can't undo
 * what a round or another device has changed while the editor was open.
 */
export function changedTaskFields(saved: EditorForm, form: EditorForm): Partial<TaskDraft> {
  const [before, after] = [newTaskDraft(saved), newTaskDraft(form)]
  const changed = Object.entries(after).filter(([name, value]) => !isSame(value, before[name as keyof TaskDraft]))
  // A place belongs to its book, so they are written together.
  return { ...Object.fromEntries(changed), ...(!isSame(saved.place, form.place) && form.place) }
}

export const mostGoals = 3

const isSameGoal = (a: TaskMetric, b: TaskMetric) => a.kind === b.kind && a.label.trim() === b.label.trim()

/**
 * The form edits what a goal is, but not how much of it is done. That is taken from the stored goal. `known` are the
 * form's goals before the edit: a stored goal that is not among them was added on another device, and is kept.
 */
export function withStoredProgress(
  goals: readonly TaskMetric[],
  stored: readonly TaskMetric[],
  known: readonly TaskMetric[],
): TaskMetric[] {
  const unclaimed = new Set(stored)
  function claim(fits: (metric: TaskMetric) => boolean) {
    const match = [...unclaimed].find(fits)
    if (match) unclaimed.delete(match)
    return match
  }
  const sameNamed = goals.map(goal => claim(metric => isSameGoal(metric, goal)))
  const edited = goals.map((goal, index) => {
    // A goal whose label is being typed has no stored namesake, but it is still in the same place.
    const match = sameNamed[index] ?? claim(metric => metric === stored[index] && metric.kind === goal.kind)
    return { ...goal, done: match?.done ?? goal.done }
  })
  const addedElsewhere = [...unclaimed].filter(metric => !known.some(goal => isSameGoal(metric, goal)))
  return [...edited, ...addedElsewhere].slice(0, mostGoals)
}
