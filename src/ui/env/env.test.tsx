import { act, renderHook } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { settledSlideIndex } from './settledSlideIndex'
import { useOnline } from './signals'
import { markSplashDone, useSplashDone } from './splashDone'

test.each([
  [-720, 360, null, 2],
  [-722, 360, null, 2],
  [-723, 360, null, null],
  [-720, 360, 1, null],
  [-720, 360, 2, 2],
  [-1080, 360, null, null],
  [0, 0, null, null],
])('a strip at %i, %i wide, gliding to %s rests on %s', (scrollLeft, width, gliding, index) => {
  expect(settledSlideIndex({ scrollLeft, width, count: 3, gliding })).toBe(index)
})

test('the online state is followed', () => {
  const { result } = renderHook(useOnline)
  expect(result.current).toBe(true)
  vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(false)
  act(() => void window.dispatchEvent(new Event('offline')))
  expect(result.current).toBe(false)
})

test('the splash is done once and for all', () => {
  const { result } = renderHook(useSplashDone)
  expect(result.current).toBe(false)
  act(markSplashDone)
  act(markSplashDone)
  expect(result.current).toBe(true)
})
