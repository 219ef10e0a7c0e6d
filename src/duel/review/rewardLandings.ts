import { z } from 'zod'
import { readStored, readText, writeStored } from '@/core/storage/localStore'

// A prize lands with a movement, a sound and a vibration, but only once for each duel.

const key = 'velmor.duel-reward.seen'
const longestList = 40

/** Whether a duel's prize is still to land, for as long as this page lives. */
const isDue = new Map<string, boolean>()

/** Returns whether the duel's prize is to land now, and stores that it has been seen. */
export function takeRewardLanding(duelId: string) {
  const known = isDue.get(duelId)
  if (known !== undefined) return known
  const seen = readText(key) === null ? [] : readStored(key, z.array(z.string()))
  // What can't be stored would land at every visit.
  const due = seen !== null && !seen.includes(duelId) && writeStored(key, [duelId, ...seen].slice(0, longestList))
  isDue.set(duelId, due)
  return due
}

export const endRewardLanding = (duelId: string) => void isDue.set(duelId, false)
