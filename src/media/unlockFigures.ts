import { formatPersianNumber, toPersianDigits } from '@/core/format/persian'

/** How far the balance is from the price of a track or a video, and how many focus rounds would close the gap. */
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
