import { afterEach, expect, test, vi } from 'vitest'
import { ApiError, errorTextForStatus } from '@/core/api/apiError'
import { unlockErrorText } from './unlockErrorText'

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
