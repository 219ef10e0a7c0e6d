import { expect, test } from 'vitest'
import { normaliseAnswerText } from './normaliseAnswerText'

test.each([
  ['a list in Persian digits under a paragraph', 'نکته‌ها:\n۱) یک\n۲) دو', 'نکته‌ها:\n\n1. یک\n2. دو'],
  ['bullets of its own', 'متن\n• یک\n• دو', 'متن\n\n- یک\n- دو'],
  ['neither in a fence', '```\n• یک\n۱) دو\n```', '```\n• یک\n۱) دو\n```'],
  ['nor in a display formula', '$$\n۱) x\n$$', '$$\n۱) x\n$$'],
  ['an emoji before the stop', 'آفرین 🎉.', 'آفرین.\u00a0🎉'],
  ['a formula without dollars in a list', '- \\frac{a}{b} است', '- $\\frac{a}{b}$ است'],
  ['one beside a formula with dollars', 'با $x$ و \\frac{a}{b}', 'با $x$ و $\\frac{a}{b}$'],
  ['one in brackets', 'با \\(\\frac{a}{b}\\) است', 'با $\\frac{a}{b}$ است'],
  ['a display formula in brackets', '\\[\n\\frac{a}{b}\n\\]', '\\[\n\\frac{a}{b}\n\\]'],
  ['decimals', 'عدد $0/25$ و $1/2$', 'عدد $0.25$ و $1/2$'],
  ['a high formula', 'پس $\\frac{a+b}{c+d}=2$ است', 'پس $$\\frac{a+b}{c+d}=2$$ است'],
  ['a high formula in a table', '| $\\frac{a+b}{c+d}=2$ |', '| $\\frac{a+b}{c+d}=2$ |'],
])('%s', (_, text, expected) => {
  expect(normaliseAnswerText(text)).toBe(expected)
})
