import { toPersianDigits } from '@/core/format/persian'
import type { DuelList } from '../data/duelRecords'

export const duelPriceLabel = (price: number) => (price > 0 ? `${toPersianDigits(price)} ولمور` : 'رایگان')

/** Says when the price is taken, or what the next duels will cost. `opponent` is a first name, or null for a classmate. */
export function duelPriceNote(
  { price, cost, freeDaily }: Pick<DuelList, 'price' | 'cost' | 'freeDaily'>,
  opponent: string | null,
) {
  if (price > 0) {
    return `ولمور فقط وقتی کم می‌شه که سؤال‌ها ساخته بشن؛ اگه ${opponent ?? 'حریفت'} قبول نکنه، برمی‌گرده.`
  }
  if (cost <= 0) return 'دوئل رایگانه.'
  const free = freeDaily > 1 ? `${freeDaily} دوئلِ` : 'دوئلِ'
  return toPersianDigits(`${free} اول هر روز رایگانه؛ بعدش هر دوئل ${cost} ولمور.`)
}
