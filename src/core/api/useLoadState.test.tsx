import { act, renderHook } from '@testing-library/react'
import { expect, onTestFinished, test, vi } from 'vitest'
import { useLoadState } from './useLoadState'

test('on a dead line the device’s own figures are shown after a while, and a late answer takes their place', () => {
  vi.useFakeTimers()
  onTestFinished(() => void vi.useRealTimers())
  const waiting = { data: undefined as unknown, isError: false, isPaused: false, isFetching: true }
  const { result, rerender } = renderHook(useLoadState, { initialProps: waiting })
  expect(result.current).toBe('loading')
  act(() => vi.advanceTimersByTime(10_000))
  expect(result.current).toBe('offline')
  rerender({ ...waiting, data: 'late' })
  expect(result.current).toBe('ready')
})
