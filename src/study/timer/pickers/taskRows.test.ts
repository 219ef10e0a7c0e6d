import { expect, test } from 'vitest'
import type { StudyTask } from '../../data/records/tasks'
import { splitTaskTitle, taskRows } from './taskRows'

const today = '2026-03-25'
const task = (id: string, fields: Partial<StudyTask> = {}) =>
  ({ id, due_date: today, start_time: null, is_completed: false, ...fields }) as StudyTask

test('what was left over comes first, then what has a time, then the rest', () => {
  const tasks = [
    task('any'),
    task('evening', { start_time: '18:00' }),
    task('done', { is_completed: true }),
    task('morning', { start_time: '9:30' }),
    task('late', { due_date: '2026-03-24', start_time: '20:00' }),
  ]
  expect(taskRows(tasks, null, today, 600).map(row => row.task.id)).toEqual(['late', 'morning', 'evening', 'any'])
})

test.each([
  ['begun ten minutes ago', '09:50', null, '09:50'],
  ['begun twenty minutes ago', '09:40', null, '12:00'],
  ['the one that the timer is set to', '09:50', '09:50', undefined],
])('at ten, a task %s', (_name, start, current, next) => {
  const tasks = [task(start, { start_time: start }), task('12:00', { start_time: '12:00' }), task('any')]
  const late = task('late', { due_date: '2026-03-24', start_time: '11:00' })
  expect(taskRows([late, ...tasks], current, today, 600).find(row => row.next)?.task.id).toBe(next)
})

test.each([
  ['شیمی: تمرین ۳', 'شیمی', 'تمرین ۳'],
  ['شیمی：تمرین', 'شیمی', 'تمرین'],
  [': تمرین', null, ': تمرین'],
  ['شیمی: ', null, 'شیمی: '],
  [`${'ش'.repeat(25)}: تمرین`, null, `${'ش'.repeat(25)}: تمرین`],
])('the title «%s» has the subject %s', (title, subject, work) => {
  expect(splitTaskTitle(title)).toEqual({ subject, work })
})
