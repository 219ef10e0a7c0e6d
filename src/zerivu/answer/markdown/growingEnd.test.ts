import { expect, test } from 'vitest'
import { holdUnfinished } from './growingEnd'

test.each([
  ['جرم برابر \\frac{m}{V', 'جرم برابر'],
  ['جرم برابر 3\\,\\text{گر', 'جرم برابر'],
  ['جرم برابر 3\\,\\text{گرم} است', 'جرم برابر 3\\,\\text{گرم} است'],
])('of "%s" a formula is held back until it is whole', (text, shown) => {
  expect(holdUnfinished(text).trim()).toBe(shown)
})

test('a formula with many units is read at once', () => {
  const factor = String.raw`\times \frac{1\,\text{mol CaCO}_3}{100\,\text{g CaCO}_3} \times \frac{1\,\text{mol CO}_2}{1\,\text{mol CaCO}_3}`
  const text = `$$25\\,\\text{g CaCO}_3 ${factor.repeat(20)} = 11\\,\\text{g CO}_2$$ پس جواب`
  const begun = performance.now()
  expect(holdUnfinished(text)).toBe(text)
  expect(performance.now() - begun).toBeLessThan(500)
})
