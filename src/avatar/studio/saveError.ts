import { ApiError, describeError } from '@/core/api/apiError'

const offlineText = 'برای خرید باید آنلاین باشی.'
export const incompleteText = 'خرید کامل نشد؛ دوباره امتحان کن.'

/** What the studio says when buying or saving failed. */
export function saveErrorText(error: unknown) {
  if (error instanceof ApiError) {
    const { body, status } = error
    if ((body as { error?: { code?: string } } | null)?.error?.code === 'AFARIN_INSUFFICIENT') {
      return 'آفرینت برای این خرید کمه.'
    }
    if (status === 0 || status >= 500) return 'الان نشد؛ یه کم دیگه دوباره امتحان کن.'
  }
  if (error instanceof TypeError) return offlineText
  return describeError(error, 'خرید انجام نشد؛ دوباره امتحان کن.')
}
