export const offlineText = 'به سرور وصل نشدیم؛ اینترنتت رو چک کن و دوباره امتحان کن.'
const timeoutText = 'جواب سرور خیلی طول کشید؛ چند لحظه بعد دوباره امتحان کن.'
const generalText = 'یه مشکلی پیش اومد؛ دوباره امتحان کن.'

/** A failed API call. `status` is 0 when no response arrived. `message` can be shown to the student. */
export class ApiError extends Error {
  override name = 'ApiError'
  /** How long the call had waited for its answer when the connection was lost. */
  waitedMs = 0

  constructor(
    readonly status: number,
    /** The response body: parsed JSON, the raw text if it is not JSON, or null if it is empty. */
    readonly body: unknown,
    message: string,
    /** How many seconds the server asks us to wait, from its Retry-After header. */
    readonly retryAfter?: number,
    readonly requestId?: string,
  ) {
    super(message)
  }
}

/** Returns true for temporary failures, which say nothing about the call itself. */
export const isPassingStatus = (status: number) => status === 408 || status === 429 || status >= 500

/** Returns true if the server has refused the call, and would refuse it again. */
export function isRefusal(error: unknown) {
  const { status } = readFailure(error)
  return typeof status === 'number' && status >= 400 && !isPassingStatus(status)
}

export function errorTextForStatus(status: number): string {
  switch (status) {
    case 0:
      return offlineText
    case 400:
    case 422:
      return 'اطلاعاتی که فرستادی درست نبود؛ یه بار دیگه چک کن.'
    case 401:
      return 'نشستت تموم شده؛ دوباره وارد شو.'
    case 403:
      return 'اجازهٔ این کار رو نداری.'
    case 404:
      return 'پیداش نکردیم؛ شاید پاک شده باشه.'
    case 408:
    case 504:
      return timeoutText
    case 409:
      return 'این کار همین الان انجام شده یا با یه تغییر دیگه تداخل داره؛ صفحه رو تازه کن.'
    case 413:
      return 'فایل خیلی بزرگه؛ یه فایل کوچیک‌تر انتخاب کن.'
    case 429:
      return 'خیلی سریع پشت هم درخواست دادی؛ یه کم صبر کن و دوباره امتحان کن.'
    default:
      return status >= 500 ? 'سرور الان مشکل داره؛ چند دقیقهٔ دیگه دوباره امتحان کن.' : generalText
  }
}

export const hasPersianText = (value: unknown): value is string =>
  typeof value === 'string' && /[\u0600-\u06ff]/.test(value)

export function isNetworkError(error: unknown): boolean {
  if (navigator.onLine === false) return true
  const { name, message } = readFailure(error)
  // The word boundary keeps a refused upload from being taken for the "Load failed" of Safari.
  return name === 'TypeError' || /failed to fetch|\bload failed|networkerror|network request failed/i.test(`${message}`)
}

export function isAbortError(error: unknown): boolean {
  const { name } = readFailure(error)
  return name === 'AbortError' || name === 'TimeoutError'
}

/** Returns a Persian message for any thrown value. */
export function describeError(error: unknown, fallback = generalText): string {
  if (isAbortError(error)) return timeoutText
  if (isNetworkError(error)) return offlineText
  const { message, status } = readFailure(error)
  if (hasPersianText(message)) return message
  if (hasPersianText(error)) return error
  if (typeof status === 'number' && status > 0 && fallback === generalText) return errorTextForStatus(status)
  return fallback
}

const readFailure = (error: unknown) => Object(error) as { name?: unknown; message?: unknown; status?: unknown }
