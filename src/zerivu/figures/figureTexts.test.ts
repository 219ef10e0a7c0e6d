/*
 * Checks by tables of examples how captions, spoken texts and frame shapes are derived from a
 * figure's raw fields.
 */
import { expect, test } from 'vitest'
import { figureAltText, figureAspect, figureCaptionText, figureNumberLabel } from './figureTexts'

// A number counts only at the start, and spaces inside it are dropped. A caption that is nothing
// but a number stays whole as the text.
test.each([
  ['شکل 2-3 یاختهٔ گیاهی', 'شکل ۲-۳', 'یاختهٔ گیاهی'],
  [' شکل ۱ – ۴: نورون', 'شکل ۱–۴', 'نورون'],
  ['شکل۵', 'شکل ۵', 'شکل۵'],
  ['شکل‌های کتاب', null, 'شکل‌های کتاب'],
  ['نورون، شکل ۳', null, 'نورون، شکل ۳'],
  ['  ', null, 'شکل کتاب'],
])('the caption «%s» has the number %s', (caption, number, text) => {
  expect(figureNumberLabel(caption)).toBe(number)
  expect(figureCaptionText(caption)).toBe(text)
})

// The point in ۲.۵ ends no sentence because no space follows it. At 91 letters the text is cut to
// 90 and gets an ellipsis.
test.each([
  ['نورون', 'هرچه باشد.', 'نورون'],
  ['', 'عدد ۲.۵ است. بعد چیز دیگر.', 'عدد ۲.۵ است.'],
  ['', 'ا'.repeat(91), `${'ا'.repeat(90)}…`],
  ['', '', 'شکل کتاب'],
])('the figure «%s» with the text «%s» is read out', (caption, description, alt) => {
  expect(figureAltText({ caption, description })).toBe(alt)
})

// Missing or unusable shapes become 4/3, while 0.1 is raised to 0.75 and 9 is lowered to 2.2.
test('a frame is neither too tall nor too wide', () => {
  expect([null, 0, Number.NaN, 0.1, 1.5, 9].map(figureAspect)).toEqual([4 / 3, 4 / 3, 4 / 3, 0.75, 1.5, 2.2])
})
