import { act, render } from '@testing-library/react'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { hourMs } from '@/core/time/durations'
import { LaunchSplash } from './LaunchSplash'
import { nextShown, rollPercent, slideFill } from './splashMotion'

vi.mock('./splashMotion', async original => ({
  ...(await original<object>()),
  slideFill: vi.fn(),
  rollPercent: vi.fn(),
}))

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

const splash = (ready: boolean, progress = 0) => <LaunchSplash readProgress={() => progress} label="" ready={ready} />
const wait = (ms: number) => act(() => vi.advanceTimersByTime(ms))

test('the bar closes half of the way at each move', () => {
  expect([nextShown(0.1, 0.6), nextShown(0.35, 0.6), nextShown(0.595, 0.6), nextShown(0.6, 0.5)]).toEqual([
    0.35, 0.475, 0.6, 0.6,
  ])
})

test('a launch that is ready at once still shows a full bar before it leaves', () => {
  const { container } = render(splash(true))
  const phase = () => container.firstElementChild?.className
  expect(vi.mocked(slideFill).mock.lastCall?.[1]).toBe(1)
  expect(vi.mocked(rollPercent).mock.lastCall?.[1]).toBe(100)
  // The phone learns the time from its network, and sets its clock back.
  vi.setSystemTime(Date.now() - hourMs)
  wait(599)
  expect(phase()).toBe('study-splash')
  wait(1)
  expect(phase()).toBe('study-splash is-full')
  wait(599)
  expect(phase()).toBe('study-splash is-full')
  wait(1)
  expect(phase()).toBe('study-splash is-full is-leaving')
  wait(560)
  expect(phase()).toBeUndefined()
})

test('the bar moves at most every 450 ms, and fills when the launch gets ready', () => {
  vi.mocked(slideFill).mockClear()
  const { rerender } = render(splash(false, 0.8))
  wait(1000)
  expect(vi.mocked(slideFill).mock.calls.map(([, value]) => value)).toEqual([
    0.4,
    expect.closeTo(0.6),
    expect.closeTo(0.7),
  ])
  rerender(splash(true))
  wait(150)
  expect(vi.mocked(slideFill).mock.lastCall?.[1]).toBe(1)
})
