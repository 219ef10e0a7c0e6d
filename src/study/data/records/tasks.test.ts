import { expect, test } from 'vitest'
import { completeStoredTask, type StudyTask, studyTaskSchema } from './tasks'

test('a task gets the fields that came later, whichever version of the app has stored it', () => {
  const required = { id: 'a', title: 'زیست', priority: 'med', estimated_pomodoros: 1, is_completed: false }
  const task = studyTaskSchema.parse({ ...required, client_updated_at: '' })
  // The schema lists the fields in the order in which they came.
  const fields = Object.entries(task)
  const firstLater = fields.findIndex(([name]) => name === 'focus_seconds')
  for (let count = firstLater; count < fields.length; count++) {
    const stored = Object.fromEntries(fields.slice(0, count)) as StudyTask
    expect(completeStoredTask(stored)).toEqual(task)
  }
  // Thousands of complete tasks are read on each start. They must not be drawn or stored again.
  expect(completeStoredTask(task)).toBe(task)
})
