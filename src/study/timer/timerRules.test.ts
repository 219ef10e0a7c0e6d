import { expect, test } from 'vitest'
import { dayMs } from '@/core/time/durations'
import type { StudyTask } from '../data/records/tasks'
import { countdownHint, stepCountdown } from './controls/countdownSteps'
import { timerTarget } from './useTimerTarget'

test('a countdown of the student’s own length', () => {
  const steps = [
    [9, 1, 10],
    [10, 1, 15],
    [10, -1, 9],
    [12, -1, 10],
    [13, 1, 15],
    [180, 1, 180],
    [1, -1, 1],
  ] as const
  for (const [from, direction, to] of steps) expect(stepCountdown(from, direction)).toBe(to)
  expect([59, 60, 75].map(countdownHint)).toEqual(['از ۱ دقیقه تا ۳ ساعت', '۱ ساعت', '۱ ساعت و ۱۵ دقیقه'])
})

const changedAt = Date.parse('2027-02-06T10:00+03:30')
const nothing = { taskId: null, bookRef: null, bookLabel: null }
const idle = { ...nothing, status: 'idle', phase: 'focus', updatedAt: changedAt } as const
const around = { tasks: [{ id: 'read', title: 'فصل ۲' } as StudyTask], books: [], free: false, today: '2027-02-06' }

test.each<[string, Parameters<typeof timerTarget>[0], object, object]>([
  ['nothing', idle, {}, { kind: null, title: null, isStale: false }],
  ['free study', idle, { free: true }, { kind: 'free', title: 'کار یا مطالعهٔ آزاد', isStale: false }],
  ['free study, after a reload during its round', { ...idle, status: 'paused' }, {}, { kind: 'free', isStale: false }],
  ['a task of today', { ...idle, taskId: 'read' }, { workDay: '2027-02-06' }, { kind: 'task', isStale: false }],
  ['a task of yesterday', { ...idle, taskId: 'read' }, {}, { kind: 'task', title: 'فصل ۲', isStale: true }],
  ['a task of today, on a new device', { ...idle, taskId: 'read' }, { workDay: null }, { isStale: false }],
  [
    'a task of yesterday, on a new device',
    { ...idle, taskId: 'read', updatedAt: changedAt - dayMs },
    { workDay: null },
    { isStale: true },
  ],
  ['a task that is gone', { ...idle, taskId: 'gone' }, {}, { kind: null, isStale: false }],
  ['a book', { ...idle, bookRef: 'bio', bookLabel: 'زیست' }, {}, { kind: 'book', title: 'زیست', isStale: true }],
])('the timer is set to %s', (_, timer, change, target) => {
  expect(timerTarget(timer, { ...around, workDay: '2027-02-05', ...change })).toMatchObject(target)
})
