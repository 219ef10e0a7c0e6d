/*
 * Checks the wording of the report's titles and score labels, mostly at the edges where the text
 * changes.
 */
import { expect, test } from 'vitest'
import { reportTitle, typeScoreLabel } from './reportTexts'

test('the title goes by the result, with or without a name', () => {
  // 89.9 lies just below the top step and must get the second title.
  expect([90, 89.9, 30, 0].map(percent => reportTitle(percent, percent > 89.9 ? 'سارا' : ''))).toEqual([
    'عالی بود سارا!',
    'خوب بود!',
    'داری راه می‌فتی!',
    'اشکال نداره؛ دوباره بریم',
  ])
})

test('the scores of one kind of question', () => {
  const scores = [
    { score: 0.5, total: 1 },
    { score: 0.1, total: 1 },
    { score: 1, total: 1 },
    { score: 2.5, total: 3 },
  ]
  // 0.1 rounds to zero quarters, so it falls back to a decimal.
  expect(scores.map(typeScoreLabel)).toEqual(['½', '۰.۱', '۱/۱', '۲.۵/۳'])
})
