import { renderHook } from '@testing-library/react'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { useJustCome, useJustTurned } from './useJustTurned'

beforeEach(() => void vi.useFakeTimers({ toFake: ['performance'] }))
afterEach(() => void vi.useRealTimers())

const tapAt = (timeStamp: number) => ({ timeStamp, detail: 1 })
const tapHere = (clientY: number) => void window.dispatchEvent(new MouseEvent('click', { clientY }))

test('a button takes no second tap once it has changed, whoever has changed it', () => {
  const { result, rerender } = renderHook(({ status }) => useJustTurned(status), { initialProps: { status: 'idle' } })
  vi.advanceTimersByTime(5000)
  rerender({ status: 'running' })
  const turnedAt = performance.now()
  // A weak phone handles the tap much later.
  vi.advanceTimersByTime(3000)
  expect([-50, 600, 700].map(ms => result.current(tapAt(turnedAt + ms)))).toEqual([true, true, false])
})

test('a button that has just appeared takes no second tap in the same place, but one that was aimed at it', () => {
  tapHere(300)
  const { result } = renderHook(() => useJustTurned('confirm'))
  const timeStamp = performance.now() + 600
  tapHere(310)
  expect([1, 0].map(detail => result.current({ timeStamp, detail }))).toEqual([true, false])
  tapHere(400)
  expect(result.current({ timeStamp, detail: 1 })).toBe(false)
})

test('what has just come can be pressed with a key, but not with a tap', () => {
  const { result } = renderHook(() => useJustCome('question'))
  const timeStamp = performance.now() + 600
  expect([1, 0].map(detail => result.current({ timeStamp, detail }))).toEqual([true, false])
})
