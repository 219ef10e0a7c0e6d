/*
 * Checks the pure parts of the math field: which unit keys a question calls for, when LaTeX counts
 * as an answer, and how far to scroll. None of them needs a rendered field.
 */
import { expect, test } from 'vitest'
import { latexToAnswer } from './answerValue'
import { shiftAboveKeyboard } from './scrollAboveKeyboard'
import { unitHints } from './unitHints'

// "m/s" comes with "s" because the word for second matches both rules. In the fifth row N also
// matches, but falls beyond the limit of five units, while the power key is added after that cut.
test.each([
  ['تندی چند متر بر ثانیه است؟', ['m/s', 's']],
  ['چند متر از راه مانده؟', ['m']],
  ['جرم $5\\,\\mathrm{kg}$ چند g است؟', ['kg', 'g']],
  ['بار $3\\times10^{-6}$ کولن', ['power']],
  ['m/s^2 و cm و mm و km و kg و N و میکرو', ['m/s²', 'cm', 'mm', 'km', 'kg', 'power']],
  ['حاصل را بنویس.', []],
])('the keyboard offers the units of "%s"', (question, labels) => {
  // The key for powers of ten has HTML as its label, so it goes by a plain name here.
  const keys = unitHints(question).map(({ label }) => (label.startsWith('<') ? 'power' : label))
  expect(keys).toEqual(labels)
})

test('a field with nothing but empty places has no answer', () => {
  const empty = ['', ' ', '\\frac{}{}', '\\frac{\\placeholder{}}{\\placeholder{}}', '\\sqrt{\\placeholder{}}', '^{}']
  expect(empty.map(latexToAnswer)).toEqual(empty.map(() => ''))
  expect(latexToAnswer('\\frac{5}{\\placeholder{}}')).toBe('$\\frac{5}{}$')
  expect(latexToAnswer('\\pi')).toBe('$\\pi$')
})

test('the field is scrolled to between the top of the screen and the keyboard', () => {
  // The field may reach down to 640 − 300 − 12 − 56 = 272. At top 400 its bottom is 440, which
  // gives 168. At 200 it fits, and at 50 it lies 46 above the 96 kept free at the top.
  const shift = (top: number) => shiftAboveKeyboard({ top, bottom: top + 40 }, 640, 300)
  expect([shift(400), shift(200), shift(50)]).toEqual([168, 0, -46])
})
