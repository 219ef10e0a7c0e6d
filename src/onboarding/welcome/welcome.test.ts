/*
 * Pins the name checks, the sums of the welcome gift and its timetable as plain values, without
 * rendering anything.
 */
import { expect, test } from 'vitest'
import { giftAmounts, giftEvents } from './giftScene'
import { checkNames } from './nameRules'

test.each([
  ['  ', 'یوسفی', { firstName: 'اسمت رو بنویس.' }],
  ['رها', '', { lastName: 'فامیلی‌ات رو بنویس.' }],
  [` ${'ر'.repeat(64)} `, 'ی'.repeat(65), { lastName: 'حداکثر ۶۴ حرف.' }],
])('of the names "%s" and "%s" it says %j', (firstName, lastName, errors) => {
  // toEqual ignores keys that are undefined, so a valid name needs no entry among the expected
  // errors.
  expect(checkNames({ firstName, lastName })).toEqual(errors)
})

test('a campaign adds to the welcome gift and never takes from it', () => {
  expect(giftAmounts(50)).toEqual({ velmor: 50, afarin: 200 })
  expect(giftAmounts(50, { velmor: 20, afarin: 100 })).toEqual({ velmor: 70, afarin: 300 })
  expect(giftAmounts(50, { velmor: -20, afarin: -1 })).toEqual({ velmor: 50, afarin: 200 })
})

test('the coins land after the flask is full, and the afarin is counted when all have', () => {
  // Rounding hides floating-point noise: the last coin lands at 3.438 + 1.77 + 0.46 × 0.86 =
  // 5.6036, listed as 5.604.
  const times = giftEvents.map(([at]) => Number(at.toFixed(3)))
  expect(times).toEqual([0.3, 3.138, 3.438, 4.338, 4.961, 5.318, 5.604, 5.804])
})
