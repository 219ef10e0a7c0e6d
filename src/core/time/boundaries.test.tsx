import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { subscribeDayChange, subscribeMinuteChange } from './boundaries'
import { dayMs } from './durations'
import { startOfTehranDay } from './tehranDays'

beforeEach(() => void vi.useFakeTimers({ now: new Date('2025-03-20T20:29:30Z') }))
afterEach(() => void vi.useRealTimers())

test('the day changes at midnight in Tehran', () => {
  expect(new Date(startOfTehranDay(Date.now())).toISOString()).toBe('2025-03-19T20:30:00.000Z')
  const onDay = vi.fn()
  const onMinute = vi.fn()
  const stops = [subscribeDayChange(onDay), subscribeMinuteChange(onMinute)]
  vi.advanceTimersByTime(29_999)
  expect([onDay, onMinute].map(listener => listener.mock.calls.length)).toEqual([0, 0])
  vi.advanceTimersByTime(1)
  expect([onDay, onMinute].map(listener => listener.mock.calls.length)).toEqual([1, 1])
  vi.advanceTimersByTime(2 * dayMs)
  expect([onDay, onMinute].map(listener => listener.mock.calls.length)).toEqual([3, 2881])
  for (const stop of stops) stop()
  expect(vi.getTimerCount()).toBe(0)
})

test('a device that slept through midnight hears of it when the page is seen again', () => {
  const onDay = vi.fn()
  const stop = subscribeDayChange(onDay)
  vi.setSystemTime(new Date('2025-03-21T05:00:00Z'))
  expect(onDay).not.toHaveBeenCalled()
  document.dispatchEvent(new Event('visibilitychange'))
  document.dispatchEvent(new Event('visibilitychange'))
  expect(onDay).toHaveBeenCalledOnce()
  stop()
})
