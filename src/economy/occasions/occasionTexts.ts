import { toPersianDigits } from '@/core/format/persian'
import { endingCountdownText, type OccasionInfo, openingCountdownText } from './occasionTimes'

export const subtitleOf = (occasion: OccasionInfo | null) => occasion?.subtitle || 'یه هدیهٔ ولموری منتظرته'

/** Counts down to the start while the occasion is locked, and to its end after that. */
export const countdownText = (occasion: OccasionInfo, now: number, locked: boolean) =>
  (locked ? openingCountdownText : endingCountdownText)(occasion, now, toPersianDigits)

export const amountRangeText = ({ minVelmor, maxVelmor }: OccasionInfo) =>
  `${toPersianDigits(minVelmor)} تا ${toPersianDigits(maxVelmor)} ولمور`
