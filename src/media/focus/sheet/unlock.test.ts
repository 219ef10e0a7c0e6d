import { afterEach, expect, test, vi } from 'vitest'
import { ApiError, errorTextForStatus } from '@/core/api/apiError'
import { unlockErrorText } from './unlockErrorText'
import { unlockShortfall } from './unlockShortfall'

test.each([
  [100, 30, 25, 70, '۷۰ آفرین دیگه؛ حدود ۳ دور کامل تمرکز.'],
  [100, 30, 0, 70, '۷۰ آفرین دیگه. گفتار تا آخر'],
  [0, 0, 25, 0, 'آفرینت کافیه؛'],
])('a price of %i with %i afarin, %i for each round, leaves %i to earn', (price, balance, perRound, missing, line) => {
  const shortfall = unlockShortfall(price, balance, perRound)
  expect(shortfall.missing).toBe(missing)
  expect(shortfall.line).toContain(line)
})

afterEach(() => vi.restoreAllMocks())

const refusal = (status: number, code = '') => new ApiError(status, { error: { code } }, errorTextForStatus(status))

test.each([
  [refusal(409, 'AFARIN_INSUFFICIENT'), true, 'آفرینت برای این ویدیو کمه.'],
  [refusal(404, 'FOCUS_VIDEO_NOT_FOUND'), true, 'این ویدیو دیگه نیست.'],
  [refusal(0), true, 'الان نشد؛ یه کم دیگه دوباره امتحان کن.'],
  [refusal(503), true, 'الان نشد؛ یه کم دیگه دوباره امتحان کن.'],
  [refusal(0), false, 'برای باز کردن باید آنلاین باشی.'],
  [new Error('odd'), true, 'باز نشد؛ دوباره امتحان کن.'],
])('%s (online: %s) is explained', (error, online, text) => {
  vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(online)
  expect(unlockErrorText(error)).toBe(text)
})
