/*
 * Checks which sentence iceLine picks, and that a frozen or saved flame keeps its own line with no
 * ice left.
 */
import { expect, test } from 'vitest'
import { iceLine } from './IceCard'

// The columns are status, pieces left, frozen days and the expected line; the test's name uses the
// first two.
test.each([
  ['frozen', 1, 2, '۲ روز نخوندی، یخ شعله‌ت رو روشن نگه داشت'],
  ['frozen', 0, 1, 'دیروز نخوندی، یخ شعله‌ت رو روشن نگه داشت'],
  ['saved', 0, 0, 'یخ نذاشت شعله‌ت خاموش شه'],
  ['done', 0, 0, 'یخ این ماه تموم شد؛ یه روز نخونی، شعله خاموش می‌شه'],
  ['done', 3, 0, 'روزی که نخونی، خودش شعله رو روشن نگه می‌داره'],
] as const)('a flame that is %s with %i pieces of ice left', (status, left, frozenDays, line) => {
  expect(iceLine({ status, left, frozenDays, perMonth: 3, renews: '' })).toBe(line)
})
