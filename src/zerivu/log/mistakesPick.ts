import { hourMs } from '@/core/time/durations'
import type { MistakeRecord, MistakesReview, ReviewRequest } from '../cards/mistakes'

/** Yesterday's mistakes can be practised today, but not those of an hour ago. */
const restMs = 20 * hourMs
const mostItems = 4
const longestReason = 60

/** Returns up to four mistakes of one book that are due for practice, or null. Those of the tutor's book come first. */
export function pickMistakes(
  items: readonly MistakeRecord[],
  { bookId, bookOf }: Pick<MistakesReview, 'bookId' | 'bookOf'>,
  now: number,
): ReviewRequest | null {
  const due = items.filter(
    item => !item.reviewedAt && now - item.at >= restMs && (item.bookId === undefined || bookOf(item.bookId) !== null),
  )
  if (!due.length) return null
  const here = due.filter(item => item.bookId === undefined || item.bookId === bookId)
  if (here.length) return { bookId, items: here.slice(0, mostItems) }
  const elsewhere = due[0]!.bookId!
  return { bookId: elsewhere, items: due.filter(item => item.bookId === elsewhere).slice(0, mostItems) }
}

/** Returns two of the reasons for the mistakes that are short enough to show. */
export function mistakeReasons(items: readonly Pick<MistakeRecord, 'why'>[]) {
  const reasons = items.map(({ why = '' }) => why.trim()).filter(why => why && why.length <= longestReason)
  return [...new Set(reasons)].slice(0, 2)
}
