import type { ReadCounts } from './readingRecords'

// What the reading record needs of its maps, whether they count pages or rounds.

export const countOf = (counts: ReadCounts, key: number | string) => counts[key] ?? 0

/** Gives the very same map when nothing changes. */
export function withCounts(counts: ReadCounts, changes: ReadCounts): ReadCounts {
  const changed = Object.entries(changes).filter(([key, count]) => countOf(counts, key) !== Math.max(0, count))
  if (!changed.length) return counts
  const next = { ...counts }
  for (const [key, count] of changed) {
    if (count > 0) next[key] = count
    else delete next[key]
  }
  return next
}

/** The entries in which the second map differs, 0 for those it lacks. */
export function countsDiff(before: ReadCounts, after: ReadCounts): ReadCounts {
  const keys = new Set([...Object.keys(before), ...Object.keys(after)])
  return Object.fromEntries(
    [...keys].filter(key => countOf(before, key) !== countOf(after, key)).map(key => [key, countOf(after, key)]),
  )
}

/** The counts of the same entries as in `entries`, 0 where there is none. */
export const pickCounts = (counts: ReadCounts, entries: ReadCounts): Record<string, number> =>
  Object.fromEntries(Object.keys(entries).map(key => [key, countOf(counts, key)]))

/** Entry by entry the larger count. */
export function largestCounts(maps: readonly ReadCounts[]): ReadCounts {
  const largest: Record<string, number> = {}
  for (const [key, count] of maps.flatMap(map => Object.entries(map))) {
    largest[key] = Math.max(countOf(largest, key), count)
  }
  return largest
}
