import { act, renderHook } from '@testing-library/react'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { BookRecord } from '@/core/nav/bookRecord'
import type { NavEntry } from '@/core/nav/navEntry'
import { selectAiOpen, useNavStack } from '@/core/nav/navStack'
import { builtInTours } from '@/guides/builtInTours'
import { endTour, startTour } from '@/guides/tour/tourEngine'
import { takeNotifyAsk } from '@/ui/device/notifyAsk'
import { setMode } from '../../../settings/tutorSettings'
import type { ZerivuPanel } from '../../panels/ZerivuPanels'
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

test('a student without a book is asked for one in each lesson, but not again after she has closed it', async () => {
  let panel: ZerivuPanel = null
  const tutorWith = (needsBook: boolean) => ({
    open: true,
    needsBook,
    draft: '',
    quote: null,
    field: { current: null },
    setPanel(change: (panel: ZerivuPanel) => ZerivuPanel) {
      panel = change(panel)
    },
    takeAnswered: () => false,
  })
  const { rerender } = renderHook(useOpenTutor, { initialProps: tutorWith(true) })
  /** Says what has come by itself, and closes it. */
  const takePanel = async () => {
    await act(() => vi.advanceTimersByTimeAsync(1000))
    const shown = panel
    panel = null
    return shown
  }
  expect(await takePanel()).toBe('book')
  expect(await takePanel()).toBe(null)
  // She chooses a book, and the server refuses it.
  rerender(tutorWith(false))
  rerender(tutorWith(true))
  expect(await takePanel()).toBe(null)

  act(() => setMode('counsel'))
  rerender(tutorWith(false))
  expect(await takePanel()).toBe(null)
  act(() => setMode('lesson'))
  rerender(tutorWith(true))
  // The tour begins in the very moment in which she would be asked.
  setTimeout(() => startTour(builtInTours[0]!), 419)
  expect(await takePanel()).toBe(null)
  act(() => endTour('done'))
  expect(await takePanel()).toBe('book')
})
