/*
 * Tests what a tap on a book does while the stored timer is still unread, and when another book
 * holds a paused round. The study store is shared by both tests, so each resets it to its initial
 * state before rendering the hook.
 */
import { act, renderHook } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import type { BookRecord } from '@/core/nav/bookRecord'
import { hydrateStudyStore } from '@/study/data/store/studyActions'
import { useStudyStore } from '@/study/data/store/studyStore'
import { pauseTimer, setTimerTarget, startTimer } from '@/study/data/timer/timerActions'
import { useBookFocus } from './useBookFocus'

/**
 * There is no shortTitle, so the label falls back to the title.
 */
const book = { id: 'bio', entityId: 7, title: 'زیست' } as BookRecord

test('a paused round on another book gives way to this one only after the student has agreed', async () => {
  await hydrateStudyStore()
  await setTimerTarget(null, { id: 8, ref: 'chem', label: 'شیمی' })
  await startTimer()
  await pauseTimer()
  // A new page, in which the student taps before the device's timer has been read.
  useStudyStore.setState(useStudyStore.getInitialState())
  const onFocus = vi.fn()
  const { result } = renderHook(() => useBookFocus(book, onFocus))

  await act(async () => {
    // The tap is not awaited yet, because it cannot finish before the store is hydrated on the
    // next line.
    const tap = result.current.focus()
    await hydrateStudyStore()
    await tap
  })
  expect(result.current.endRound.open).toBe(true)
  expect(onFocus).not.toHaveBeenCalled()
  await act(() => result.current.endRound.onConfirm())
  expect(useStudyStore.getState().timer).toMatchObject({ status: 'running', bookRef: 'bio' })
  // The ended round belonged to book 8, so no session may be booked on 7.
  expect(useStudyStore.getState().sessions.map(({ bookId }) => bookId)).not.toContain(7)

  // The round is on this book by now, so the hook calls onFocus without asking. The first of the
  // two calls came from the confirmation.
  await act(async () => result.current.focus())
  expect(result.current.endRound.open).toBe(false)
  expect(onFocus).toHaveBeenCalledTimes(2)
})

test('taps that wait for the stored timer open the round once, and not after the page was closed', async () => {
  const [closed, open] = [vi.fn(), vi.fn()]
  useStudyStore.setState(useStudyStore.getInitialState())
  const left = renderHook(() => useBookFocus(book, closed))
  const { result } = renderHook(() => useBookFocus(book, open))
  // Each hook keeps its own last tap. Unmounting clears the first one's, and the third tap
  // replaces the second, so only the third gets through.
  const taps = [left.result.current.focus(), result.current.focus(), result.current.focus()]
  left.unmount()
  await act(async () => {
    useStudyStore.setState({ hydrated: true })
    await Promise.all(taps)
  })
  expect(closed).not.toHaveBeenCalled()
  expect(open).toHaveBeenCalledOnce()
})
