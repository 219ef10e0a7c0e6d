import { expect, test } from 'vitest'
import { ApiError } from '@/core/api/apiError'
import { unlockErrorText } from './unlockErrorText'

test.each([
  [409, 'AFARIN_INSUFFICIENT', 'آفرینت برای این آهنگ کمه.'],
  [404, 'FOCUS_TRACK_NOT_FOUND', 'این آهنگ دیگه نیست.'],
  [503, 'BUSY', 'الان نشد'],
  [0, null, 'الان نشد'],
  [400, 'ODD', 'باز نشد'],
])('a refusal with the status %i and the code %s', (status, code, text) => {
  expect(unlockErrorText(new ApiError(status, code && { error: { code } }, ''))).toContain(text)
})
