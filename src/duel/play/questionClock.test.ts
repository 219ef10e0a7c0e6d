import { expect, test } from 'vitest'
import { questionClock, secondsLeft } from './questionClock'

test('a question never shows more time than the server may still give, and is not over before it must be', () => {
  // The call went out at 1 s and was answered at 5 s: the question was dealt somewhere in between.
  const clock = questionClock(25, 1000, 5000)
  expect([0, 5000, 15_000, 26_000, 40_000].map(now => secondsLeft(clock, now))).toEqual([21, 21, 11, 0, 0])
  expect(clock.overAt).toBe(30_000)
  // A line so slow that the time may have run out on it.
  expect(secondsLeft(questionClock(3, 1000, 5000), 5000)).toBe(0)
})
