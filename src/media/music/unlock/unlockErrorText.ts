import { readErrorCode } from '@/auth/authApi'
import { ApiError, describeError } from '@/core/api/apiError'

/** Returns what the student reads when a track could not be bought. */
export function unlockErrorText(error: unknown) {
  if (error instanceof ApiError) {
    const code = readErrorCode(error.body)
    if (code === 'AFARIN_INSUFFICIENT') return 'آفرینت برای این آهنگ کمه.'
    if (code === 'FOCUS_TRACK_NOT_FOUND') return 'این آهنگ دیگه نیست.'
    if (error.status === 0 || error.status >= 500) return 'الان نشد؛ یه کم دیگه دوباره امتحان کن.'
  }
  return describeError(error, 'باز نشد؛ دوباره امتحان کن.')
}
