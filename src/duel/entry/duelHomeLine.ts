import { toPersianDigits } from '@/core/format/persian'
import type { DuelList } from '../data/duelRecords'

/** Returns the second line of the duels card. The list is undefined until it has loaded. */
export function duelHomeLine(list: Pick<DuelList, 'yourTurn' | 'price' | 'cost'> | undefined) {
  const count = list?.yourTurn.length ?? 0
  if (count > 0) return `${toPersianDigits(count)} دوئل منتظر نوبت توئه`
  const hasFreeDuel = list?.price === 0 && list.cost > 0
  return hasFreeDuel ? 'دوئلِ امروزت رایگانه؛ ۹ سؤال از کتاب خودت' : '۹ سؤال از کتاب خودت، نوبتی با یه هم‌اتاقی'
}
