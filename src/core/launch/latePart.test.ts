/*
 * Reads the hook on a fake clock on both sides of the 3000 ms mark, after a first fetch that
 * rejects: null is expected at 2900 ms, the part at 3100 ms, and no third fetch from another
 * `load`.
 */
import { act, renderHook } from '@testing-library/react'
import { afterEach, expect, test, vi } from 'vitest'
import { latePart } from './latePart'

afterEach(() => void vi.useRealTimers())

test('a part whose fetch fails is fetched again, and then no more', async () => {
  vi.useFakeTimers()
  const part = { name: 'kit' }
  const fetchPart = vi.fn().mockRejectedValueOnce(new Error('no network')).mockResolvedValue(part)
  const late = latePart(fetchPart)
  const { result } = renderHook(late.usePart)
  late.load()
  await act(() => vi.advanceTimersByTimeAsync(2900))
  expect(result.current).toBeNull()
  await act(() => vi.advanceTimersByTimeAsync(200))
  expect(result.current).toBe(part)
  late.load()
  expect(fetchPart).toHaveBeenCalledTimes(2)
})
