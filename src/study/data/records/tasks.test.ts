import { expect, test } from 'vitest'
import {
  completeStoredRoutine,
  completeStoredTask,
  type StudyRoutine,
  type StudyTask,
  studyRoutineSchema,
  studyTaskSchema,
} from './tasks'

test('a task gets the fields that came later, whichever version of the app has stored it', () => {
  const required = { id: 'a', title: 'زیست', priority: 'med', estimated_pomodoros: 1, is_completed: false }
  const task = studyTaskSchema.parse({ ...required, client_updated_at: '' })
  // The schema lists the fields in the order in which they came.
  const fields = Object.entries(task)
  const firstLater = fields.findIndex(([name]) => name === 'focus_seconds')
  for (let count = firstLater; count < fields.length; count++) {
    const stored = Object.fromEntries(fields.slice(0, count)) as StudyTask
    expect(completeStoredTask(stored)).toEqual(task)
    expect(completeStoredTask({ ...stored, metrics: null! })).toEqual(task)
  }
  // Thousands of complete tasks are read on each start. They must not be drawn or stored again.
  expect(completeStoredTask(task)).toBe(task)
})

test('a routine of an earlier version is completed, and one that cannot be read is left out', () => {
  const required = { id: 'a', title: 'لغت', weekdays: 127, start_date: '2026-03-01', client_updated_at: '' }
  const stored = [required, { ...required, weekdays: 0 }] as StudyRoutine[]
  expect(stored.flatMap(completeStoredRoutine)).toEqual([studyRoutineSchema.parse(required)])
})
