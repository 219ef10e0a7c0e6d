import { act, renderHook } from '@testing-library/react'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { BookRecord } from '@/core/nav/bookRecord'
import type { NavEntry } from '@/core/nav/navEntry'
import { selectAiOpen, useNavStack } from '@/core/nav/navStack'
import { takeNotifyAsk } from '@/ui/device/notifyAsk'
import { useOpenTutor } from './useOpenTutor'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

const home: NavEntry = { kind: 'tab', tab: 'home' }
const tutor: NavEntry = { kind: 'ai', bookId: null }
const book: NavEntry = { kind: 'reader', book: { id: 'bio' } as BookRecord, page: 7 }

test.each([
  ['a page that its answer led to', [home, tutor, book]],
  ['the book above which it was opened', [home, book]],
])('after the tutor, the offer of notifications doesn’t cover %s', async (_, reading) => {
  useNavStack.setState({ stack: [home, tutor] })
  let isAnswered = true
  renderHook(() =>
    useOpenTutor({
      open: useNavStack(selectAiOpen),
      needsBook: false,
      draft: '',
      quote: null,
      field: { current: null },
      setPanel: () => {},
      takeAnswered() {
        const wasAnswered = isAnswered
        isAnswered = false
        return wasAnswered
      },
    }),
  )
  const show = async (stack: NavEntry[]) => {
    await act(async () => useNavStack.setState({ stack }))
    await act(() => vi.advanceTimersByTimeAsync(1000))
    return takeNotifyAsk()
  }
  expect(await show(reading)).toBe(null)
  expect(await show([home, tutor])).toBe(null)
  expect(await show([home])).toBe('zerivu')
  expect(await show([home, tutor])).toBe(null)
  expect(await show([home])).toBe(null)
})
