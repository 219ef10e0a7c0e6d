import { readErrorCode } from '@/auth/authApi'
import { ApiError, describeError, isNetworkError } from '@/core/api/apiError'

const ownTexts = {
  track: { tooDear: 'آفرینت برای این آهنگ کمه.', gone: 'این آهنگ دیگه نیست.', offline: null },
  video: {
    tooDear: 'آفرینت برای این ویدیو کمه.',
    gone: 'این ویدیو دیگه نیست.',
    offline: 'برای باز کردن باید آنلاین باشی.',
  },
}

/** Returns what the student reads when a track or a video could not be bought. */
export function unlockErrorText(kind: keyof typeof ownTexts, error: unknown): string {
  const { tooDear, gone, offline } = ownTexts[kind]
  const isRefusal = error instanceof ApiError
  const code = isRefusal ? readErrorCode(error.body) : ''
  if (code === 'AFARIN_INSUFFICIENT') return tooDear
  if (code === 'FOCUS_TRACK_NOT_FOUND' || code === 'FOCUS_VIDEO_NOT_FOUND') return gone
  if (offline && isNetworkError(error)) return offline
  if (isRefusal && (error.status === 0 || error.status >= 500)) return 'الان نشد؛ یه کم دیگه دوباره امتحان کن.'
  return describeError(error, 'باز نشد؛ دوباره امتحان کن.')
}
