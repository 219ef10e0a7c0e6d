import { expect, test } from 'vitest'
import type { BookRecord } from '@/core/nav/bookRecord'
import { hourMs } from '@/core/time/durations'
import type { MistakeRecord } from '../cards/mistakes'
import type { ChatMessage, ChatPart } from '../chat/messages'
import { contextChips } from './contextChips'
import { drawnRows, keptRows } from './keptRows'
import { lostAnswerText } from './lostAnswer'
import { mistakeReasons, pickMistakes } from './mistakesPick'

test('a long conversation keeps what the student may come back to', () => {
  const quiz = (status: string): ChatPart[] => [{ type: 'data-quiz', data: { status } }]
  const messages = Array.from({ length: 30 }, (_, index): ChatMessage => {
    const parts = index === 3 ? quiz('') : index === 5 ? quiz('finished') : []
    return { id: `${index}`, role: index % 2 ? 'assistant' : 'user', parts }
  })
  expect(keptRows(messages, '9')).toEqual([3, 9, 28, 29])
  expect(drawnRows([14, 15, 16], [3, 15, 40], 30)).toEqual([3, 14, 15, 16])
})

const lostText = 'ارتباط قطع شد؛ دوباره امتحان کن تا از همینجا ادامه بدیم.'

test.each([
  ['{"detail":"سقف امروزت پر شده"}', 'سقف امروزت پر شده'],
  [' {"error":{"message":"الان نمی‌شه"}}', 'الان نمی‌شه'],
  ['{"detail":"Not allowed"}', lostText],
  ['<!doctype html><p>خطا', lostText],
  ['{broken', lostText],
  ['boom', lostText],
])('a failure with the body %s says %s', (body, text) => {
  expect(lostAnswerText(new Error(body))).toBe(text)
})

test('a question shows its lesson instead of its chapter, and its page', () => {
  const chapter = { chapter: 'فصل ۱', chapterId: 'c' }
  expect(contextChips({ ...chapter, goftar: 'گفتار ۲', page: 12, resourceId: 'r' })).toEqual([
    { key: 'goftar', label: 'گفتار ۲', target: null },
    { key: 'page', label: 'صفحهٔ ۱۲', target: { kind: 'page', page: 12, resourceId: 'r' } },
  ])
  expect(contextChips(chapter)).toEqual([{ key: 'chapter', label: 'فصل ۱', target: { kind: 'topic', topicId: 'c' } }])
})

test('mistakes are practised after 20 hours, those of the current book first', () => {
  const now = 100 * hourMs
  const mistake = (id: string, bookId?: number, hours = 20, more = {}): MistakeRecord => ({
    id,
    bookId,
    question: '',
    given: '',
    at: now - hours * hourMs,
    ...more,
  })
  const books = { bookId: 1, bookOf: (id: number) => (id < 3 ? ({} as BookRecord) : null) }
  const pick = (...items: MistakeRecord[]) => {
    const picked = pickMistakes(items, books, now)
    return picked && [picked.bookId, ...picked.items.map(({ id }) => id)]
  }
  expect(pick(mistake('young', 1, 19), mistake('lost', 3), mistake('done', 1, 40, { reviewedAt: 5 }))).toBeNull()
  expect(pick(mistake('a', 2), mistake('b', 1), mistake('c'))).toEqual([1, 'b', 'c'])
  expect(pick(...['a', 'b', 'c', 'd', 'e'].map(id => mistake(id, 2)))).toEqual([2, 'a', 'b', 'c', 'd'])
})

test('two short reasons are shown', () => {
  const reasons = [' علامت ', 'علامت', '', 'x'.repeat(61), 'واحد', 'گرد کردن'].map(why => ({ why }))
  expect(mistakeReasons(reasons)).toEqual(['علامت', 'واحد'])
})
