import { expect, test } from 'vitest'
import { minuteMs } from '@/core/time/durations'
import type { ChatThread } from '../../chat/threads'
import { groupThreads, threadAge } from './historyGroups'

const now = new Date(2026, 2, 5, 15, 0).getTime()
const at = (day: number, hour: number, minute = 0) => new Date(2026, 2, day, hour, minute).getTime()

test.each([
  [now - 119_000, 'همین الان'],
  [now - 120_000, '۲ دقیقه پیش'],
  [now - 59 * minuteMs, '۵۹ دقیقه پیش'],
  [at(5, 12), '۳ ساعت پیش'],
  [at(4, 23, 50), 'دیروز'],
  [at(3, 0, 10), '۲ روز پیش'],
  [at(2, 23), '۳ روز پیش'],
  // The clock was set back since.
  [now + 60_000, 'همین الان'],
])('a conversation’s age: %#', (updatedAt, text) => {
  expect(threadAge(updatedAt, now)).toBe(text)
})

const thread = (id: string, updatedAt: number, title: string, more = {}): ChatThread => ({
  id,
  title,
  updatedAt,
  messages: [],
  ...more,
})

test('conversations are grouped by day, and found however their letters were typed', () => {
  const threads = [
    thread('old', at(1, 9), 'کتاب‌های فیزیک'),
    thread('night', at(4, 23), 'میتوز', { book: 'زیست', scope: 'یاخته' }),
    thread('new', at(5, 9), 'Newton'),
  ]
  const show = (query: string) => groupThreads(threads, query, now).map(group => [group.label, group.threads[0]!.id])
  expect(show('')).toEqual([
    ['امروز', 'new'],
    ['دیروز', 'night'],
    ['قبل‌تر', 'old'],
  ])
  expect(show('كتابهاي')).toEqual([['قبل‌تر', 'old']])
  expect(show('زیست یاخته')).toEqual([['دیروز', 'night']])
  expect(show(' NEW')).toEqual([['امروز', 'new']])
  expect(show('شیمی')).toEqual([])
})
