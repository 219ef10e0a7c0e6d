import { renderHook } from '@testing-library/react'
import { afterEach, expect, test, vi } from 'vitest'
import { useAskAgain } from './useAskAgain'

afterEach(() => void vi.useRealTimers())

test('what could not be loaded is asked for again without a tap, until it is there', () => {
  vi.useFakeTimers()
  const load = vi.fn()
  const missing = renderHook(() => useAskAgain(load))
  expect(load).not.toHaveBeenCalled()
  vi.advanceTimersByTime(30_000)
  expect(load).toHaveBeenCalledTimes(1)
  window.dispatchEvent(new Event('online'))
  expect(load).toHaveBeenCalledTimes(2)
  missing.unmount()
  window.dispatchEvent(new Event('online'))
  vi.advanceTimersByTime(60_000)
  expect(load).toHaveBeenCalledTimes(2)
})
