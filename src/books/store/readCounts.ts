import { countOf, withCounts } from './countMaps'
import type { ReadCounts } from './readingRecords'

// Arithmetic over the read counts of pages. Edits give the very same map when nothing changes.

const isRange = (from: number, to: number) => from > 0 && to >= from
const pagesOf = (from: number, to: number) =>
  isRange(from, to) ? Array.from({ length: to - from + 1 }, (_, index) => from + index) : []

/** How many pages of the range were read at least so often. */
export const countPagesRead = (counts: ReadCounts, from: number, to: number, minimum: number) =>
  pagesOf(from, to).filter(page => countOf(counts, page) >= minimum).length

export const lastPageRead = (counts: ReadCounts, from: number, to: number, minimum: number) =>
  pagesOf(from, to).findLast(page => countOf(counts, page) >= minimum) ?? null

/** Where to read on: after the last page read, or from the start when none or all were. */
export function resumePageIn(counts: ReadCounts, from: number, to: number, minimum: number) {
  if (!isRange(from, to)) return null
  const read = countPagesRead(counts, from, to, minimum)
  if (read === 0 || read === to - from + 1) return from
  return Math.min(to, lastPageRead(counts, from, to, minimum)! + 1)
}

/** How often the whole range was read. */
export const rangePasses = (counts: ReadCounts, from: number, to: number) =>
  isRange(from, to) ? Math.min(...pagesOf(from, to).map(page => countOf(counts, page))) : 0

export const readPercent = (read: number, total: number) =>
  total > 0 ? Math.min(100, Math.max(0, Math.round((read / total) * 100))) : 0

export const raiseReadCount = (counts: ReadCounts, page: number, n: number) =>
  page > 0 && countOf(counts, page) < n ? withCounts(counts, { [page]: n }) : counts

export const setReadCount = (counts: ReadCounts, page: number, n: number) =>
  page > 0 ? withCounts(counts, { [page]: Math.round(n) }) : counts

/** The first pages of the range were read in this round, the others not. */
export function markRangeRead(counts: ReadCounts, from: number, to: number, read: number, round: number) {
  const changes = pagesOf(from, to).map((page, index) => {
    const count = countOf(counts, page)
    return [page, index < read ? Math.max(count, round) : Math.min(count, round - 1)]
  })
  return withCounts(counts, Object.fromEntries(changes))
}

/** These pages were read in the round, or were not. */
export function adjustReadCounts(counts: ReadCounts, pages: readonly number[], round: number, read: boolean) {
  if (round <= 0) return counts
  const changes = pages
    .filter(page => page > 0)
    .map(page => [page, read ? Math.max(countOf(counts, page), round) : Math.min(countOf(counts, page), round - 1)])
  return withCounts(counts, Object.fromEntries(changes))
}
