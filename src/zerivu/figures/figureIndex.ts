import { toPersianDigits } from '@/core/format/persian'

/** Returns the index held within a list of `count` figures. */
export const clampIndex = (index: number, count: number) =>
  count <= 0 ? 0 : Math.min(count - 1, Math.max(0, Math.round(index)))

/** Returns which figure of how many this is, as "۲ / ۵". */
export const positionText = (index: number, count: number) => toPersianDigits(`${index + 1} / ${count}`)
