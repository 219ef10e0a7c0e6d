import { expect, test } from 'vitest'
import { ApiError } from '@/core/api/apiError'
import { missingText, unlockErrorText, unlockFigures } from './unlockFigures'

test.each([
  [300, 120, 40, { missing: 180, share: 0.4, rounds: 5 }, '۱۸۰ آفرین دیگه؛ حدود ۵ دور کامل تمرکز. گفتار'],
  [300, 120, 0, { missing: 180, share: 0.4, rounds: 0 }, '۱۸۰ آفرین دیگه. گفتار'],
  [300, 500, 40, { missing: 0, share: 1, rounds: 0 }, 'آفرینت کافیه'],
])('with the price %i, the balance %i and %i for a round', (price, balance, perRound, figures, text) => {
  expect(unlockFigures(price, balance, perRound)).toEqual(figures)
  expect(missingText(figures)).toContain(text)
})

test.each([
  [409, 'AFARIN_INSUFFICIENT', 'آفرینت برای این آهنگ کمه.'],
  [404, 'FOCUS_TRACK_NOT_FOUND', 'این آهنگ دیگه نیست.'],
  [503, 'BUSY', 'الان نشد'],
  [0, null, 'الان نشد'],
  [400, 'ODD', 'باز نشد'],
])('a refusal with the status %i and the code %s', (status, code, text) => {
  expect(unlockErrorText(new ApiError(status, code && { error: { code } }, ''))).toContain(text)
})
