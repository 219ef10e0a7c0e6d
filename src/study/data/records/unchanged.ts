// The server sends a student's whole record with every answer, and a year of it is long. What is as it was keeps its
// object, so that nobody down the line reads, compares, writes or draws it again.

/** Of JSON values. Thousands of records are compared at a time, so nothing is copied for it. */
export function isSame(one: unknown, other: unknown): boolean {
  if (one === other) return true
  if (typeof one !== 'object' || typeof other !== 'object' || !one || !other) return false
  let difference = 0
  for (const key in one) {
    if (!isSame(one[key as keyof typeof one], other[key as keyof typeof other])) return false
    difference++
  }
  for (const _ in other) difference--
  return difference === 0
}

/** The record that is known already, if the other one says the same. */
export function findUnchanged<T extends { id: string }>(known: ReadonlyMap<unknown, T>, next: unknown): T | undefined {
  const before = known.get((next as { id?: unknown } | null)?.id)
  return before && isSame(before, next) ? before : undefined
}

export const byId = <T extends { id: string }>(records: readonly T[]): ReadonlyMap<unknown, T> =>
  new Map(records.map(record => [record.id, record]))

/** The next list; the known one itself when both say the same in the same order. */
export function keepUnchanged<T extends { id: string }>(known: T[], next: readonly T[]): T[] {
  const before = byId(known)
  const kept = next.map(record => findUnchanged(before, record) ?? record)
  return kept.length === known.length && kept.every((record, index) => record === known[index]) ? known : kept
}
