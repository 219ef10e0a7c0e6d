import { expect, test } from 'vitest'
import { minuteMs } from '@/core/time/durations'
import type { ChatThread } from '../../../chat/threads'
import { threadToResume } from './threadToResume'

const now = 1_800_000_000_000
const asked = { id: 'q', role: 'user', parts: [] } as const
const thread = (id: string, minutesAgo: number, more: Partial<ChatThread> = {}): ChatThread => ({
  id,
  title: id,
  updatedAt: now - minutesAgo * minuteMs,
  messages: [{ ...asked, parts: [] }],
  book: 'زیست',
  ...more,
})
const counsel = { mode: 'counsel', book: 'مشاور' } as const

test.each([
  ['a lesson of 15 minutes ago goes on', [thread('a', 15)], null, 'زیست', 'a'],
  ['after 16 minutes a new one starts', [thread('a', 16)], null, 'زیست', undefined],
  ['and so for another book', [thread('a', 1)], null, 'شیمی', undefined],
  ['only the last lesson counts', [thread('b', 1, { book: 'شیمی' }), thread('a', 2)], null, 'زیست', undefined],
  ['an empty conversation is no conversation', [thread('a', 1, { messages: [] })], null, 'زیست', undefined],
  ['counsel goes on after days', [thread('a', 1), thread('c', 9000, counsel)], 'counsel', 'زیست', 'c'],
  ['a lesson is never resumed as counsel', [thread('a', 1)], 'counsel', 'زیست', undefined],
  ['nor counsel as a lesson', [thread('c', 1, counsel), thread('a', 2)], 'lesson', 'زیست', 'a'],
] as const)('%s', (_, threads, mode, bookLabel, id) => {
  expect(threadToResume(threads, { mode, bookLabel }, now)?.id).toBe(id)
})
