import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { runWhenIdle, trackInputActivity } from './idle'

beforeEach(() => {
  trackInputActivity()
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'performance'] })
  vi.stubGlobal('requestIdleCallback', undefined)
})
afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

const touch = () => window.dispatchEvent(new Event('scroll'))

test('a task waits for quiet, and for input that comes in the last moment', () => {
  const task = vi.fn()
  touch()
  runWhenIdle(task)
  vi.advanceTimersByTime(1230)
  touch()
  vi.advanceTimersByTime(1200)
  expect(task).not.toHaveBeenCalled()
  vi.advanceTimersByTime(100)
  expect(task).toHaveBeenCalledTimes(1)
})

test('a student who never rests delays a task no longer than the longest wait', () => {
  const task = vi.fn()
  touch()
  runWhenIdle(task, { maxWaitMs: 5000 })
  const scrolling = (ms: number) => {
    for (let passedMs = 0; passedMs < ms; passedMs += 100) {
      touch()
      vi.advanceTimersByTime(100)
    }
  }
  scrolling(4900)
  expect(task).not.toHaveBeenCalled()
  scrolling(300)
  expect(task).toHaveBeenCalledTimes(1)
})

test('a cancelled task never runs', () => {
  const task = vi.fn()
  runWhenIdle(task)()
  vi.advanceTimersByTime(20_000)
  expect(task).not.toHaveBeenCalled()
})
