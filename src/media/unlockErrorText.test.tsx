import { afterEach, expect, test, vi } from 'vitest'
import { ApiError, errorTextForStatus } from '@/core/api/apiError'
import { unlockErrorText } from './unlockErrorText'

afterEach(() => vi.restoreAllMocks())

const refusal = (status: number, code = '') => new ApiError(status, { error: { code } }, errorTextForStatus(status))

test.each([
  ['video', refusal(409, 'AFARIN_INSUFFICIENT'), true, 'آفرینت برای این ویدیو کمه.'],
  ['video', refusal(404, 'FOCUS_VIDEO_NOT_FOUND'), true, 'این ویدیو دیگه نیست.'],
  ['video', refusal(0), true, 'الان نشد؛ یه کم دیگه دوباره امتحان کن.'],
  ['video', refusal(503), true, 'الان نشد؛ یه کم دیگه دوباره امتحان کن.'],
  ['video', refusal(0), false, 'برای باز کردن باید آنلاین باشی.'],
  ['video', new Error('odd'), true, 'باز نشد؛ دوباره امتحان کن.'],
  ['track', refusal(409, 'AFARIN_INSUFFICIENT'), true, 'آفرینت برای این آهنگ کمه.'],
  ['track', refusal(404, 'FOCUS_TRACK_NOT_FOUND'), true, 'این آهنگ دیگه نیست.'],
  ['track', refusal(503, 'BUSY'), true, 'الان نشد؛ یه کم دیگه دوباره امتحان کن.'],
  ['track', refusal(0), false, 'الان نشد؛ یه کم دیگه دوباره امتحان کن.'],
  ['track', new ApiError(400, { error: { code: 'ODD' } }, ''), true, 'باز نشد؛ دوباره امتحان کن.'],
] as const)('a %s: %s (online: %s) is explained', (kind, error, online, text) => {
  vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(online)
  expect(unlockErrorText(kind, error)).toBe(text)
})
