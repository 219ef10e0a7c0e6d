import { expect, test, vi } from 'vitest'
import { upcomingReminders } from '../outside/reminders'
import type { StudyRoutine, StudyTask } from '../records/tasks'
import { studyRoutineSchema, studyTaskSchema } from '../records/tasks'
import {
  addDays,
  dayAgenda,
  dayStatus,
  isDayKey,
  routineTaskId,
  tehranDayKey,
  weekDaysOf,
  weekdayMaskLabel,
} from './calendar'

// A Wednesday.
const today = '2026-03-25'

const task = (fields: Partial<StudyTask>) =>
  studyTaskSchema.parse({
    id: 'task',
    title: 'مرور فصل یک',
    priority: 'med',
    estimated_pomodoros: 1,
    is_completed: false,
    client_updated_at: '2026-03-20T08:00:00.000Z',
    ...fields,
  })

const routine = (fields: Partial<StudyRoutine>) =>
  studyRoutineSchema.parse({
    id: 'routine',
    title: 'لغت',
    weekdays: 127,
    start_date: '2026-03-01',
    client_updated_at: '2026-03-01T08:00:00.000Z',
    ...fields,
  })

test('days change at midnight in Tehran and weeks begin on Saturday', () => {
  expect(tehranDayKey(Date.parse('2026-03-25T20:29:59.999Z'))).toBe('2026-03-25')
  expect(tehranDayKey(Date.parse('2026-03-25T20:30:00Z'))).toBe('2026-03-26')
  expect(weekDaysOf(today)).toEqual([-4, -3, -2, -1, 0, 1, 2].map(days => addDays(today, days)))
})

test('a day from outside must exist', () => {
  const days = [
    '2026-02-28',
    '2028-02-29',
    '2026-12-31',
    '2026-02-29',
    '2026-02-30',
    '2026-04-31',
    '2026-13-01',
    '2026-1-1',
  ]
  expect(days.filter(isDayKey)).toEqual(['2026-02-28', '2028-02-29', '2026-12-31'])
})

test('a day has the same key in browsers that write dates in another way', () => {
  // Chrome 110 to 112 write the dates of all countries as the United States do.
  const formats: { readonly format: unknown } = Intl.DateTimeFormat.prototype
  const written = vi.spyOn(formats, 'format', 'get').mockReturnValue(() => '03/05/2026')
  expect(tehranDayKey(Date.parse('2026-03-05T10:00:00Z'))).toBe('2026-03-05')
  written.mockRestore()
})

test.each([
  [0, ''],
  [1, 'شنبه'],
  [5, 'شنبه و دوشنبه'],
  [7, 'شنبه، یکشنبه و دوشنبه'],
  [31, 'شنبه تا چهارشنبه'],
])('the days of mask %i', (mask, label) => {
  expect(weekdayMaskLabel(mask)).toBe(label)
})

test('a routine has the same task for a day on every device', () => {
  // The version 5 UUID of "routine:2026-03-25", as any other tool makes it.
  expect(routineTaskId('routine', today)).toBe('264f0e47-6568-5df6-b082-4f85b88b1efa')
})

test('the agenda of today holds what is due, late or undated, and what a routine adds', () => {
  const tasks = [
    task({ id: 'done', is_completed: true, completed_at: '2026-03-25T05:00:00.000Z' }),
    task({ id: 'done yesterday', is_completed: true, completed_at: '2026-03-24T05:00:00.000Z' }),
    task({ id: 'undated' }),
    task({ id: 'evening', due_date: today, start_time: '18:00' }),
    task({ id: 'late', due_date: '2026-03-20' }),
    task({ id: 'tomorrow', due_date: '2026-03-26' }),
    task({ id: routineTaskId('skipped', today), due_date: today, is_skipped: true }),
  ]
  const routines = [
    routine({ id: 'early', start_time: '07:30' }),
    routine({ id: 'skipped' }),
    routine({ id: 'ended', end_date: '2026-03-24' }),
    routine({ id: 'saturdays', weekdays: 1 }),
  ]
  const agenda = dayAgenda(today, tasks, routines, today)
  expect(agenda.map(item => item.task.id)).toEqual([
    'late',
    routineTaskId('early', today),
    'evening',
    'undated',
    'done',
  ])
  expect(agenda.filter(item => item.virtual || item.overdue)).toHaveLength(2)
  expect(dayAgenda('2026-03-24', [], routines, today)).toEqual([])
  expect(dayStatus('2026-03-28', tasks, routines, today)).toBe('open')
  expect(dayStatus('2026-03-20', [task({ due_date: '2026-03-20', is_completed: true })], [], today)).toBe('done')
})

test('a timed task is announced as long before as the student wants, unless the moment has passed', () => {
  const now = Date.parse('2026-03-25T08:00:00+03:30')
  const tasks = [
    task({ id: 'soon', due_date: today, start_time: '08:05', remind_before_minutes: 10 }),
    task({ id: 'tomorrow', due_date: '2026-03-26', start_time: '08:00', remind_before_minutes: 10 }),
    task({ id: 'now', due_date: today, start_time: '09:00', remind_before_minutes: 0 }),
    task({ id: 'silent', due_date: today, start_time: '09:00' }),
  ]
  expect(upcomingReminders(tasks, [], now)).toEqual([
    { id: 'now', at: Date.parse('2026-03-25T09:00:00+03:30'), title: 'مرور فصل یک', body: 'وقتشه؛ بزن بریم' },
    {
      id: 'tomorrow',
      at: Date.parse('2026-03-26T07:50:00+03:30'),
      title: 'مرور فصل یک',
      body: '۱۰ دقیقهٔ دیگه شروع می‌شه',
    },
  ])
})
