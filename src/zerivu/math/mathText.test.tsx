import { render } from '@testing-library/react'
import { expect, test } from 'vitest'
import { MathText } from './MathText'
import { normaliseMathText, splitMathSegments } from './mathText'

test.each([
  ['prose around a formula', 'سرعت $$v=2$$ است', 'سرعت\n\n$$\nv=2\n$$\n\nاست'],
  ['brackets on lines of their own', '\\[\nx=۲\n\\]', '$$\nx=2\n$$'],
  ['a formula that goes on below', 'پس $$a=\n۱+۲$$ و بعد', 'پس\n\n$$\na=\n1+2\n$$\n\nو بعد'],
  ['the same in brackets', 'پس \\[a=\n۱\\] و بعد', 'پس\n\n$$\na=\n1\n$$\n\nو بعد'],
  ['an opening sign at the very end', 'قیمت $$', 'قیمت $$'],
  ['a percent sign before its number', '$\\% ۲۰$', '$20\\%$'],
  ['a price', 'قیمت ۵ $ است', 'قیمت ۵ $ است'],
  ['code', '`$۱$` و `$$۲$$` و $۳$', '`$۱$` و `$$۲$$` و $3$'],
  ['a fence', '```\n$$\n۱ \\\\ ۲\n$$\n```\n$۱$', '```\n$$\n۱ \\\\ ۲\n$$\n```\n$1$'],
  ['a list item', '- برابر $$x=۱$$ است', '- برابر $$x=1$$ است'],
  ['a table row', '| $$x=۱$$ | ب |', '| $$x=1$$ | ب |'],
  ['rows of a formula', '$$\na \\\\ b \\\\[2pt] c\n$$', '$$\na \\\\[0.9em] b \\\\[2pt] c\n$$'],
  ['a full stop behind a formula', 'پس $$x$$.', 'پس\n\n$$\nx\n$$'],
])('%s', (_, text, expected) => {
  expect(normaliseMathText(text)).toBe(expected)
})

test('a short text is cut at its formulas', () => {
  expect(splitMathSegments('اگر \\(x=۲\\) و $$y$$ باشد')).toEqual([
    { math: false, text: 'اگر ' },
    { math: true, tex: 'x=2' },
    { math: false, text: ' و ' },
    { math: true, tex: 'y' },
    { math: false, text: ' باشد' },
  ])
  expect(splitMathSegments('۵ $ پول')).toEqual([{ math: false, text: '۵ $ پول' }])
})

test('a text without formulas gets no element, and one that cannot be read fails nothing', () => {
  expect(render(<MathText text="بدون فرمول" />).container.innerHTML).toBe('بدون فرمول')
  const { container } = render(<MathText text="آب \(\ce{H2O}\) و \(\frac{1\)" />)
  const formulas = [...container.querySelectorAll('[dir="ltr"]')]
  expect(formulas.map(formula => formula.querySelector('.katex-error') !== null)).toEqual([false, true])
})
