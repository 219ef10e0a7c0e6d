import { act, render, screen } from '@testing-library/react'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { lazyArt, retryChunkImport } from './lazyArt'

const cut = () => new TypeError('Failed to fetch dynamically imported module: /assets/art.js')

beforeEach(() => {
  vi.useFakeTimers()
})
afterEach(() => {
  vi.useRealTimers()
  vi.restoreAllMocks()
})

test('a fetch that fails is repeated once: after two seconds, or as soon as the device is online', async () => {
  const online = vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(true)
  const load = vi.fn().mockRejectedValueOnce(cut()).mockResolvedValue('art')
  const first = retryChunkImport(load)
  await vi.advanceTimersByTimeAsync(1999)
  expect(load).toHaveBeenCalledTimes(1)
  await vi.advanceTimersByTimeAsync(1)
  expect(await first).toBe('art')

  online.mockReturnValue(false)
  load.mockRejectedValueOnce(cut())
  const second = retryChunkImport(load)
  await vi.advanceTimersByTimeAsync(60_000)
  expect(load).toHaveBeenCalledTimes(3)
  window.dispatchEvent(new Event('online'))
  expect(await second).toBe('art')

  const fault = vi.fn().mockRejectedValue(new Error('a fault in the art'))
  await expect(retryChunkImport(fault)).rejects.toThrow('a fault in the art')
  expect(fault).toHaveBeenCalledTimes(1)
})

test('art that cannot be fetched is left out, and is there the next time it is drawn', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  const load = vi
    .fn()
    .mockRejectedValueOnce(cut())
    .mockRejectedValueOnce(cut())
    .mockResolvedValue({ default: () => <p>art</p> })
  const Art = lazyArt(load)
  const page = (key: string) => (
    <>
      <p>rest</p>
      <Art key={key} />
    </>
  )
  const { rerender } = render(page('first'))
  await act(() => vi.advanceTimersByTimeAsync(2500))
  expect(screen.getByText('rest')).toBeTruthy()
  expect(screen.queryByText('art')).toBeNull()

  rerender(page('second'))
  await act(() => vi.advanceTimersByTimeAsync(10))
  expect(screen.getByText('art')).toBeTruthy()
})
