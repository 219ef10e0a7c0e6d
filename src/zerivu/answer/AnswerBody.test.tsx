import { act, render, screen } from '@testing-library/react'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { ChatDataKind } from '../chat/dataKinds'
import type { ChatMessage } from '../chat/messages'
import { AnswerBody } from './AnswerBody'
import { CardEntrance } from './CardEntrance'

beforeEach(() => void vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'performance', 'Date'] }))
afterEach(() => void vi.useRealTimers())

const answer = (text: string, data: Partial<Record<ChatDataKind, unknown>> = {}): ChatMessage => ({
  id: 'msg-1',
  role: 'assistant',
  parts: [
    ...(text ? [{ type: 'text' as const, text }] : []),
    ...Object.entries(data).map(([kind, value]) => ({ type: `data-${kind as ChatDataKind}` as const, data: value })),
  ],
})
const ways = { canOpenSource: () => true, onOpenSource: () => {}, onRetry: () => {} }
const card = (
  <CardEntrance>
    <p>کارت</p>
  </CardEntrance>
)
const sources = { items: [{ id: 's', kind: 'book', title: 'زیست', page: 12, filePage: 20, resourceId: 'r' }] }

test('what belongs under an answer waits for its last word', () => {
  const message = answer('الف'.repeat(100), { sources })
  const { rerender } = render(<AnswerBody message={message} streaming last cards={card} {...ways} />)
  expect(screen.queryByText('کارت')).toBeNull()
  act(() => void vi.advanceTimersByTime(1000))
  expect(document.querySelector('[data-spark-text]')!.textContent!.length).toBeLessThan(100)
  rerender(<AnswerBody message={message} streaming={false} last cards={card} {...ways} />)
  const text = document.querySelector('[data-spark-text] p')

  act(() => void vi.advanceTimersByTime(5500))
  expect(screen.queryByRole('button', { name: 'صفحهٔ ۱۲' })).toBeNull()
  expect(screen.queryByText('کارت')).toBeNull()
  act(() => void vi.advanceTimersByTime(4000))
  expect(screen.getByRole('button', { name: 'صفحهٔ ۱۲' })).toBeTruthy()
  expect(screen.getByText('کارت').closest('[data-enter]')).not.toBeNull()
  // The answer isn't drawn from nothing when it ends.
  expect(text!.isConnected).toBe(true)
})

test('a saved answer is simply there', () => {
  render(<AnswerBody message={answer('سلام', { sources })} streaming={false} last cards={card} {...ways} />)
  expect(screen.getByText('سلام')).toBeTruthy()
  expect(screen.getByRole('button', { name: 'کپی جواب' })).toBeTruthy()
  expect(screen.getByText('کارت').closest('[data-enter]')).toBeNull()
})

test.each([
  [{ reason: 'lost' }, /اگه ولموری/],
  [{ charged: 10 }, /اگه ولموری/],
  [{ charged: 0 }, /ولموری کم نشد/],
])('the notice of the failure %o says what became of the price', (error, note) => {
  const message = answer('', { error: { message: 'Internal error', ...error } })
  render(<AnswerBody message={message} streaming={false} last {...ways} />)
  expect(screen.getByRole('alert').textContent).toMatch(/جواب نرسید/)
  expect(screen.getByRole('alert').textContent).toMatch(note)
  expect(screen.getByRole('button', { name: 'تلاش دوباره' })).toBeTruthy()
})

const Broken = () => {
  throw new Error('broken')
}

test('a part that cannot be drawn takes only itself down', () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  render(<AnswerBody message={answer('سلام', { sources })} streaming={false} last cards={<Broken />} {...ways} />)
  vi.restoreAllMocks()
  expect(screen.getByText('سلام')).toBeTruthy()
  expect(screen.getByRole('alert').textContent).toContain('این بخش درست باز نشد')
  expect(screen.getByRole('button', { name: 'صفحهٔ ۱۲' })).toBeTruthy()
})

test('before the first sign of an answer there is only the waiting line', () => {
  const { container, rerender } = render(<AnswerBody message={answer('')} streaming last {...ways} />)
  expect(container.textContent).toBe('سؤالت رسید؛ یک لحظه…')
  const steps = {
    done: false,
    startedAt: Date.now() - 400,
    steps: [{ id: '1', label: 'خواندن کتاب', status: 'active' }],
  }
  rerender(<AnswerBody message={answer('', { steps })} streaming last {...ways} />)
  expect(container.textContent).toBe('دارم فکر می‌کنم۱ ثانیهخواندن کتاب')
  rerender(<AnswerBody message={answer('', { steps })} streaming={false} last {...ways} />)
  expect(container.textContent).toContain('نیمه‌کاره ماند')
})
