import type { TourStepAudio } from '../guideRecords'

export const splitWords = (text: string) => text.split(/\s+/).filter(Boolean)

/** Silence before the first word and after the last. */
const lead = 120
const tail = 260

/** When each word begins, in ms: as the recording tells, or spread over it by the words' length. */
export function wordTimes(words: string[], { ms, marks }: Pick<TourStepAudio, 'ms' | 'marks'>): number[] {
  if (marks?.length === words.length) return marks
  const weights = words.map(word => (word.match(/[\p{L}\p{N}]/gu)?.length ?? 0) + 1)
  const total = weights.reduce((sum, weight) => sum + weight, 0)
  const spoken = Math.max(1, ms - lead - tail)
  let before = 0
  return weights.map(weight => {
    const time = Math.round(lead + (spoken * before) / total)
    before += weight
    return time
  })
}

/** The word being spoken; -1 before the first. A word lights up a moment early, as the eye reads ahead. */
export function wordAt(times: number[], position: number): number {
  const next = times.findIndex(time => time > position + 90)
  return (next < 0 ? times.length : next) - 1
}
