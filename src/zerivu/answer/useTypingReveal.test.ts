import { expect, test } from 'vitest'
import { revealStep } from './useTypingReveal'

test('the more characters are waiting, the more appear at a time', () => {
  const waiting = [1, 74, 75, 243, 244, 1000]
  expect(waiting.map(count => revealStep(count, 33))).toEqual([1, 1, 2, 2, 3, 3])
  expect([10, 274].map(count => revealStep(count, 80))).toEqual([3, 7])
  expect(revealStep(2, 1000)).toBe(2)
})
