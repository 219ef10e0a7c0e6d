import { act, renderHook } from '@testing-library/react'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { createIdleTimer, type TimerState } from '../data/records/timer'
import { formatTimerClock } from '../shared/timerFormat'
import { useCheckin } from './useCheckin'
import { useTimerClock } from './useTimerClock'

const noon = Date.parse('2027-02-06T12:00:00.300+03:30')
const at = (seconds: number) => new Date(noon + 1000 * seconds).toISOString()

function running(seconds: number, change: Partial<TimerState> = {}): TimerState {
  const anchors = { startedAt: at(0), segmentStartedAt: at(0), endsAt: at(seconds) }
  return { ...createIdleTimer(), status: 'running', durationSeconds: seconds, ...anchors, ...change }
}
const stopwatch = (change: Partial<TimerState> = {}) => running(14_400, { mode: 'stopwatch', ...change })

beforeEach(() => {
  vi.useFakeTimers({ now: noon })
})
afterEach(() => {
  vi.useRealTimers()
})

const pass = (ms: number) => act(() => vi.advanceTimersByTime(ms))

function setHidden(hidden: boolean) {
  Object.defineProperty(document, 'hidden', { value: hidden, configurable: true })
  document.dispatchEvent(new Event('visibilitychange'))
}

test('a countdown is drawn once for each second it shows, and then no more', () => {
  const draws: number[] = []
  const timer = running(3)
  renderHook(() => draws.push(useTimerClock(timer).display))
  for (let half = 0; half < 20; half++) pass(500)
  expect(draws).toEqual([3, 2, 1, 0])
  expect(vi.getTimerCount()).toBe(0)
})

test('all that shows a timer is woken together, also after one of them has gone', () => {
  const timer = running(1500)
  const clocks = [1, 2, 3].map(() => renderHook(() => useTimerClock(timer).display))
  expect(vi.getTimerCount()).toBe(1)
  clocks[0]!.unmount()
  pass(2004)
  expect(clocks.map(({ result }) => result.current)).toEqual([1500, 1498, 1498])
})

test('a stopwatch counts from the moment of its start', () => {
  vi.setSystemTime(noon + 400)
  const timer = stopwatch({ elapsedSeconds: 60 })
  const { result } = renderHook(() => useTimerClock(timer).display)
  expect(result.current).toBe(60)
  pass(599)
  expect(result.current).toBe(60)
  pass(5)
  expect(result.current).toBe(61)
})

test('a hidden page plans nothing, and shows the right time when it is seen again', () => {
  const timer = running(1500)
  const { result } = renderHook(() => useTimerClock(timer).display)
  setHidden(true)
  pass(600_000)
  expect(vi.getTimerCount()).toBe(0)
  expect(result.current).toBeGreaterThan(1490)
  act(() => setHidden(false))
  expect(result.current).toBe(900)
})

test.each([
  ['in its second block', stopwatch({ elapsedSeconds: 1600 }), { display: 1600, ringLeft: 1400, block: 2 }],
  ['at its cap', stopwatch({ elapsedSeconds: 14_400 }), { display: 14_400, ringLeft: 0, ringEndsAt: noon }],
  ['idle', { ...createIdleTimer(), mode: 'stopwatch' as const }, { display: 0, ringLeft: 1500, ringEndsAt: null }],
])('the ring of a stopwatch %s', (_, timer, reading) => {
  const { result } = renderHook(() => useTimerClock(timer))
  expect(result.current).toMatchObject({ ...reading, ringTotal: 1500, countUp: true })
})

test('a stopwatch asks at its check-in, counts down, and tells when nobody answered', () => {
  const { result, rerender } = renderHook(useCheckin, { initialProps: stopwatch() })
  pass(2_999_000)
  expect(result.current).toBeNull()
  pass(1004)
  expect(result.current).toEqual({ state: 'due', minutes: 50, secondsLeft: 300 })
  pass(60_000)
  expect(result.current?.secondsLeft).toBe(240)
  rerender(stopwatch({ checkedBlocks: 1 }))
  expect(result.current).toBeNull()
  rerender(stopwatch({ status: 'paused', elapsedSeconds: 3000, checkinMissed: true, segmentStartedAt: null }))
  expect(result.current).toMatchObject({ state: 'missed', minutes: 50 })
})

test('clock texts', () => {
  expect([-5, 59.9, 3600, 3725].map(formatTimerClock)).toEqual(['۰۰:۰۰', '۰۰:۵۹', '۱:۰۰:۰۰', '۱:۰۲:۰۵'])
})
