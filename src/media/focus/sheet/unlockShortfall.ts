import { toPersianDigits } from '@/core/format/persian'

/** Returns how much afarin is missing for the price, and what the student reads about it. */
export function unlockShortfall(price: number, balance: number, afarinPerRound: number) {
  const missing = Math.max(0, price - balance)
  if (!missing) return { missing, line: 'آفرینت کافیه؛ با یه دکمه مال تو می‌شه.' }
  const rounds = afarinPerRound > 0 ? Math.ceil(missing / afarinPerRound) : 0
  const about = rounds > 0 ? `؛ حدود ${toPersianDigits(rounds)} دور کامل تمرکز.` : '.'
  return {
    missing,
    line: `${toPersianDigits(missing)} آفرین دیگه${about} گفتار تا آخر و جواب درست آزمونک هم آفرین دارن.`,
  }
}
