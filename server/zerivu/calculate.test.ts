import { expect, test } from 'vitest'
import { foldPersianDigits } from '@/core/format/foldDigits'
import { calculate } from './calculate'

test.each([
  ['۷ ضربدر ۸ چند میشه', '= ۵۶'],
  ['۵- + ۳ چند میشه', '= -۲'],
  ['منفی ۷ منهای منفی ۳ چند میشه', '= -۴'],
  ['۷- + ۳- چند میشه', '= -۱۰'],
  ['(-8)-(-3)', '= -۵'],
  ['8-3', '= ۵'],
  ['۲۵ درصد ۸۰ چند میشه', '= ۲۰'],
  ['۱۰۰ تقسیم بر ۸', '= ۱۲.۵'],
  ['5x+3=18 رو حل کن', '= 3$'],
  ['معادلهٔ 2x - 4 = -10', '= -3$'],
  ['x+5=9', '= 4$'],
  ['۱۰۱ به توان ۲ رو ذهنی حساب کنم', '= ۱۰۲۰۱'],
  ['۲ به توان منفی ۳', '= \\frac{1}{8}$'],
  ['جذر ۱۴۴ چیه', '= 12$'],
])('«%s» is worked out', (sum, result) => {
  expect(calculate(foldPersianDigits(sum))?.slice(-result.length)).toBe(result)
})

test.each([
  '2x+3=5x',
  'x²+3=12',
  'x²-5x+6=0',
  '1.5x+3=9',
  'x+5=9-2',
  '۱/۲ تو فرمول انرژی خازن از کجا اومد',
  '3x^2+5=17',
  '۲ + ۳ × ۴',
  'دو مقاومت ۴ و ۱۲ اهمی',
  '۱۰ تقسیم بر ۰',
  'log 8 + 2',
  'رادیکال ۲',
])('«%s» is left to the book', sum => {
  expect(calculate(foldPersianDigits(sum))).toBeUndefined()
})
