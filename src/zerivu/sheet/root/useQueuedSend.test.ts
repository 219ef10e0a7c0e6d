import { act, renderHook } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { useQueuedSend } from './useQueuedSend'

const send = vi.fn()
const busy = {
  chat: { busy: true, lastOutcome: null },
  threadId: 'a',
  hasContent: true,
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
