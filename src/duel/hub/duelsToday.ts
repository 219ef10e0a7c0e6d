import { toPersianDigits } from '@/core/format/persian'
import type { DuelList } from '../data/duelRecords'

/** How many duels the student may still start today; null while the list is not there. */
export const startsLeftOf = (list: Pick<DuelList, 'dailyMax' | 'startedToday'> | undefined) =>
  list ? Math.max(0, list.dailyMax - list.startedToday) : null

export function startsLeftLine(startsLeft: number | null) {
  if (startsLeft === null) return '۹ سؤال از کتاب خودت، نوبتی'
  if (startsLeft === 0) return 'دوئل‌های امروزت تموم شد'
  return `امروز ${toPersianDigits(startsLeft)} دوئل دیگه می‌تونی شروع کنی`
}
