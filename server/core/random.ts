import { createHash } from 'node:crypto'

/** Returns a whole number between the two, both included. */
export type Random = (from: number, to: number) => number

/** The same seed always gives the same numbers. They are not fit for secrets. */
export function createRandom(seed: number | string): Random {
  let state = typeof seed === 'number' ? seed : 1 + createHash('sha256').update(seed).digest().readUIntBE(0, 3)
  return (from, to) => {
    state = (state * 48_271) % 2_147_483_647
    return from + (state % (to - from + 1))
  }
}

export function shuffled<Item>(items: readonly Item[], random: Random): Item[] {
  const result: Item[] = []
  for (const item of items) result.splice(random(0, result.length), 0, item)
  return result
}
