import { sum } from '@/core/sum'
import type { TourStepAudio } from '../guideRecords'

export const splitWords = (text: string) => text.split(/\s+/).filter(Boolean)

/** Silence before the first word and after the last. */
const leadMs = 120
const tailMs = 260

/**
 * Returns when each word begins, in ms. It uses the recording's marks if there is one for each word, and otherwise
 * estimates the times from the words' lengths.
 */
export function wordTimes(words: string[], { ms, marks }: Pick<TourStepAudio, 'ms' | 'marks'>): number[] {
  if (marks?.length === words.length) return marks
  const weights = words.map(word => (word.match(/[\p{L}\p{N}]/gu)?.length ?? 0) + 1)
  const total = sum(weights)
  const spokenMs = Math.max(1, ms - leadMs - tailMs)
  let before = 0
  return weights.map(weight => {
    const time = Math.round(leadMs + (spokenMs * before) / total)
    before += weight
    return time
  })
}

/**
 * Returns the index of the word being spoken, or -1 before the first. A word is highlighted slightly early, because the
 * eye reads ahead.
 */
export function wordAt(times: number[], positionMs: number): number {
  const next = times.findIndex(time => time > positionMs + 90)
  return (next < 0 ? times.length : next) - 1
}
