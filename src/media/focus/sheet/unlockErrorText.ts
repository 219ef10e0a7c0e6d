import { readErrorCode } from '@/auth/authApi'
import { ApiError, describeError, isNetworkError } from '@/core/api/apiError'

/** Returns what the student reads when a video could not be bought. */
export function unlockErrorText(error: unknown): string {
  const isRefusal = error instanceof ApiError
  const code = isRefusal ? readErrorCode(error.body) : ''
  if (code === 'AFARIN_INSUFFICIENT') return 'آفرینت برای این ویدیو کمه.'
  if (code === 'FOCUS_VIDEO_NOT_FOUND') return 'این ویدیو دیگه نیست.'
  if (isNetworkError(error)) return 'برای باز کردن باید آنلاین باشی.'
  if (isRefusal && (error.status === 0 || error.status >= 500)) return 'الان نشد؛ یه کم دیگه دوباره امتحان کن.'
  return describeError(error, 'باز نشد؛ دوباره امتحان کن.')
}
