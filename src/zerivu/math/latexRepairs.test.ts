import { expect, test } from 'vitest'
import { isDisplaySized, repairSlashDecimals, wrapBareLatex } from './latexRepairs'

test.each([
  ['شتاب \\frac{F}{m} است', 'شتاب $\\frac{F}{m}$ است'],
  ['نتیجه: \\frac{۱}{۲}، پس', 'نتیجه: $\\frac{۱}{۲}$، پس'],
  ['سرعت v=\\frac{\\text{جابه‌جایی کل}}{t}.', 'سرعت $v=\\frac{\\text{جابه‌جایی کل}}{t}$.'],
  ['**\\Delta x**', '**$\\Delta x$**'],
  ['x^{2} و y', '$x^{2}$ و y'],
  ['با $x$ و \\frac{a}{b}', 'با $x$ و \\frac{a}{b}'],
  ['نشانی C:\\new', 'نشانی C:\\new'],
])('%s', (piece, expected) => {
  expect(wrapBareLatex(piece)).toBe(expected)
})

test('a slash before a part with a zero is a decimal point', () => {
  const numbers = ['0/25', '۰/۲۵', '3/05', '1/2', '10/5', '1/20', '2.0/5']
  expect(numbers.map(repairSlashDecimals)).toEqual(['0.25', '۰.۲۵', '3.05', '1/2', '10/5', '1/20', '2.0/5'])
})

test('a long formula and a high one get lines of their own', () => {
  const formulas = [
    'a=b',
    'a+b+c+d+e+f+g+h+i+j+k+l+m+n+o+p+q+r',
    '\\frac{a}{b}',
    '\\frac{a+b}{c+d}=2',
    '\\text{یک عبارت فارسی خیلی خیلی بلند}=1',
  ]
  expect(formulas.map(isDisplaySized)).toEqual([false, true, false, true, false])
})
