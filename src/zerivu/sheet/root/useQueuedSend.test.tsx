import { act, renderHook } from '@testing-library/react'
import { useState } from 'react'
import { expect, test, vi } from 'vitest'
import { useQueuedSend } from './useQueuedSend'

const send = vi.fn()
const busy = {
  chat: { busy: true, lastOutcome: null },
  isUnanswered: false,
  threadId: 'a',
  hasContent: true,
  isReading: false,
  canSend: true,
  send,
}
const ended = (lastOutcome: 'answered' | 'failed' | 'stopped') => ({ chat: { busy: false, lastOutcome } })

test.each([
  ['goes out after the answer', ended('answered'), 1],
  ['stays in the composer after a failure', ended('failed'), 0],
  ['stays after a stopped answer', ended('stopped'), 0],
  ['stays when it can’t be paid for', { ...ended('answered'), canSend: false }, 0],
  ['stays when another conversation is opened', { ...ended('answered'), threadId: 'b' }, 0],
  ['is forgotten when the student deletes it', { hasContent: false }, 0],
])('a question that waits %s', (_, change, count) => {
  send.mockClear()
  const { result, rerender } = renderHook(useQueuedSend, { initialProps: busy as Parameters<typeof useQueuedSend>[0] })
  act(() => result.current.submit())
  expect([result.current.queued, send.mock.calls.length]).toEqual([true, 0])
  rerender({ ...busy, ...change })
  expect([result.current.queued, send.mock.calls.length]).toEqual([false, count])
  // What was typed later waits for its own tap.
  rerender({ ...busy, ...ended('answered') })
  expect(send).toHaveBeenCalledTimes(count)
})

test('a question waits for its photo too', () => {
  send.mockClear()
  const { result, rerender } = renderHook(useQueuedSend, { initialProps: busy as Parameters<typeof useQueuedSend>[0] })
  act(() => result.current.submit())
  rerender({ ...busy, ...ended('answered'), isReading: true })
  expect([result.current.queued, send.mock.calls.length]).toEqual([true, 0])
  rerender({ ...busy, ...ended('answered') })
  expect(send).toHaveBeenCalledOnce()
})

test('a quiz that was chosen meanwhile waits too, although the composer is empty', () => {
  send.mockClear()
  const quiz = { text: 'آزمونک بساز', action: 'quiz' as const }
  const empty = { ...busy, hasContent: false, canSend: false }
  const { result, rerender } = renderHook(useQueuedSend, { initialProps: empty as Parameters<typeof useQueuedSend>[0] })
  act(() => result.current.submit(quiz))
  expect([result.current.queued, send.mock.calls.length]).toEqual([true, 0])
  rerender({ ...empty, ...ended('answered') })
  expect(send.mock.calls).toEqual([[quiz]])
})

test('a question of a card and one of the composer both wait their turn, each once', () => {
  const sent: unknown[] = []
  const { result } = renderHook(() => {
    const [isBusy, setBusy] = useState(true)
    const ask = (chosen: unknown) => {
      sent.push(chosen)
      setBusy(true)
    }
    const chat = { busy: isBusy, lastOutcome: isBusy ? null : ('answered' as const) }
    return { ...useQueuedSend({ ...busy, chat, send: ask }), endAnswer: () => setBusy(false) }
  })
  const explain = { text: 'بیشتر توضیح بده', reply: true }
  act(() => result.current.submit(explain))
  // The composer's own question is still to be sent.
  expect(result.current.queued).toBe(false)
  act(() => result.current.submit())
  act(() => result.current.submit({ ...explain }))
  expect(result.current.queued).toBe(true)
  act(() => result.current.endAnswer())
  expect(sent).toEqual([explain])
  act(() => result.current.endAnswer())
  act(() => result.current.endAnswer())
  expect(sent).toEqual([explain, null])
})

test.each([
  ['fails', 'failed', false, 0],
  ['is stopped', 'stopped', false, 1],
  ['is stopped before its first word', 'stopped', true, 0],
] as const)(
  'the question of a card isn’t lost when the answer before it %s',
  (_, outcome, isUnanswered, sentAtOnce) => {
    send.mockClear()
    const plan = { text: 'برنامه‌ام رو بچین', reply: true }
    const empty = { ...busy, hasContent: false, canSend: false }
    const { result, rerender } = renderHook(useQueuedSend, {
      initialProps: empty as Parameters<typeof useQueuedSend>[0],
    })
    act(() => result.current.submit(plan))
    rerender({ ...empty, ...ended(outcome), isUnanswered })
    expect(send).toHaveBeenCalledTimes(sentAtOnce)
    // The student asks the question before it again.
    rerender(empty)
    rerender({ ...empty, ...ended('answered') })
    expect(send.mock.calls).toEqual([[plan]])
  },
)
