import { expect, test } from 'vitest'
import { missingText, unlockFigures } from './unlockFigures'

test.each([
  [300, 120, 40, { missing: 180, share: 0.4, rounds: 5 }, '۱۸۰ آفرین دیگه؛ حدود ۵ دور کامل تمرکز. گفتار'],
  [300, 120, 0, { missing: 180, share: 0.4, rounds: 0 }, '۱۸۰ آفرین دیگه. گفتار'],
  [2000, 500, 400, { missing: 1500, share: 0.25, rounds: 4 }, '۱٬۵۰۰ آفرین دیگه؛ حدود ۴ دور'],
  [0, 0, 25, { missing: 0, share: 1, rounds: 0 }, 'آفرینت کافیه؛'],
  [300, 500, 40, { missing: 0, share: 1, rounds: 0 }, 'آفرینت کافیه'],
])('with the price %i, the balance %i and %i for a round', (price, balance, perRound, figures, text) => {
  expect(unlockFigures(price, balance, perRound)).toEqual(figures)
  expect(missingText(figures)).toContain(text)
})
