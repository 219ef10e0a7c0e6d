/*
 * Builds tasks and routines for tests from a title and a few fields, passing them through the
 * record schemas. `fields` is spread last, so it can replace any default, even the id.
 */
import { type StudyRoutine, type StudyTask, studyRoutineSchema, studyTaskSchema } from '../data/records/tasks'

const client_updated_at = '2027-01-01T00:00:00.000Z'

/** Its id is its title. */
export const testTask = (title: string, fields: Partial<StudyTask> = {}) =>
  studyTaskSchema.parse({
    ...{ id: title, title, priority: 'med', estimated_pomodoros: 1, is_completed: false, client_updated_at },
    ...fields,
  })

/**
 * Two routines with the same title share an id unless `fields` sets another.
 */
export const testRoutine = (title: string, fields: Partial<StudyRoutine> = {}) =>
  studyRoutineSchema.parse({ id: title, title, weekdays: 127, start_date: '2026-01-01', client_updated_at, ...fields })
