import { act, renderHook } from '@testing-library/react'
import { expect, onTestFinished, test, vi } from 'vitest'
import { conversionRequestId } from './useConvertAfarin'
import { useSliderPour } from './useSliderPour'

test('a conversion keeps its id until the amount changes or it is seen to have gone through', () => {
  const first = conversionRequestId(3, 50)
  expect(conversionRequestId(3, 50)).toBe(first)
  const next = conversionRequestId(3, 47)
  expect(next).not.toBe(first)
  expect(conversionRequestId(4, 47)).not.toBe(next)
})

test('a quick drag pours at once, and the rest in one pour 200 ms later', () => {
  vi.useFakeTimers()
  onTestFinished(() => void vi.useRealTimers())
  const { result } = renderHook(() => useSliderPour(5))
  for (const value of [4, 3, 2, 1]) act(() => result.current.pourTo(value))
  act(() => vi.advanceTimersByTime(199))
  expect(result.current).toMatchObject({ level: 4, pour: { kind: 'drain', id: 1, amount: 1 } })
  act(() => vi.advanceTimersByTime(1))
  expect(result.current).toMatchObject({ level: 1, pour: { kind: 'drain', id: 2, amount: 3 } })
  act(() => vi.advanceTimersByTime(200))
  act(() => result.current.pourTo(3))
  expect(result.current.pour).toEqual({ kind: 'add', id: 3, amount: 2 })
})
