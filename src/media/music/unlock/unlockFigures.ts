import { ApiError, describeError } from '@/core/api/apiError'
import { formatPersianNumber, toPersianDigits } from '@/core/format/persian'

/** How far the balance is from the price, and how many focus rounds would close the gap. */
export function unlockFigures(price: number, balance: number, afarinPerRound: number) {
  const missing = Math.max(0, price - balance)
  return {
    missing,
    share: price ? Math.min(1, balance / price) : 1,
    rounds: afarinPerRound ? Math.ceil(missing / afarinPerRound) : 0,
  }
}

export function missingText({ missing, rounds }: { missing: number; rounds: number }) {
  if (!missing) return 'آفرینت کافیه؛ با یه دکمه مال تو می‌شه.'
  const way = rounds ? `؛ حدود ${toPersianDigits(rounds)} دور کامل تمرکز.` : '.'
  return `${formatPersianNumber(missing)} آفرین دیگه${way} گفتار تا آخر و جواب درست آزمونک هم آفرین دارن.`
}

export function unlockErrorText(error: unknown) {
  if (error instanceof ApiError) {
    const { code } = Object(Object(error.body).error)
    if (code === 'AFARIN_INSUFFICIENT') return 'آفرینت برای این آهنگ کمه.'
    if (code === 'FOCUS_TRACK_NOT_FOUND') return 'این آهنگ دیگه نیست.'
    if (error.status === 0 || error.status >= 500) return 'الان نشد؛ یه کم دیگه دوباره امتحان کن.'
  }
  return describeError(error, 'باز نشد؛ دوباره امتحان کن.')
}
