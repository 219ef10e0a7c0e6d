import { renderHook } from '@testing-library/react'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { useJustCome, useJustTurned } from './useJustTurned'

beforeEach(() => void vi.useFakeTimers({ toFake: ['performance'] }))
afterEach(() => void vi.useRealTimers())

const tapAt = (timeStamp: number) => ({ timeStamp, detail: 1 })

test('a button takes no second tap once it has changed, whoever has changed it', () => {
  const shownAt = performance.now()
  const { result, rerender } = renderHook(({ status }) => useJustTurned(status), { initialProps: { status: 'idle' } })
  expect(result.current(tapAt(shownAt + 100))).toBe(false)

  vi.advanceTimersByTime(5000)
  rerender({ status: 'running' })
  const turnedAt = performance.now()
  // A weak phone handles the tap much later.
  vi.advanceTimersByTime(3000)
  expect([-50, 600, 700].map(ms => result.current(tapAt(turnedAt + ms)))).toEqual([true, true, false])
})

test('a round that runs when its screen comes was started with the tap that led there', () => {
  const { result } = renderHook(() => useJustTurned('running', 'idle'))
  expect(result.current(tapAt(performance.now() + 600))).toBe(true)
  const idle = renderHook(() => useJustTurned('idle', 'idle'))
  expect(idle.result.current(tapAt(performance.now() + 600))).toBe(false)
})

test('what has just come can be pressed with a key, but not with a tap', () => {
  const { result } = renderHook(() => useJustCome('question'))
  const timeStamp = performance.now() + 600
  expect([1, 0].map(detail => result.current({ timeStamp, detail }))).toEqual([true, false])
})
