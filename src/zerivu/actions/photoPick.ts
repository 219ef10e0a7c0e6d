import { toPersianDigits } from '@/core/format/persian'
import type { PhotoPick } from './cardRecords'

/** Stands in place of the button of a question that can't be asked, because its photos are no longer on the device. */
export const photosGoneText = 'عکس سؤالت رو دوباره بفرست تا جوابش رو بگیری.'

export const photoPickCost = ({ base, per }: Pick<PhotoPick, 'base' | 'per'>, count: number) =>
  count ? base + per * (count - 1) : 0

export const photoQuestionLabel = (id: string) => toPersianDigits(id)

/** Returns the student's message for the ticked questions. */
export function photoPickReplyText(ids: readonly string[]) {
  const names = ids.map(id => photoQuestionLabel(id.replace(/^سؤال\s*/, '')))
  if (names.length < 2) return `سؤال ${names[0] ?? ''} رو جواب بده`
  return `سؤال‌های ${names.slice(0, -1).join('، ')} و ${names.at(-1)} رو جواب بده`
}
