// Every reply contains all of the student's tasks, which after a year are thousands. These helpers keep the old
// object for each unchanged record, so that later code can compare by identity and skip parsing, storing and rendering
// it again.

/** Compares two JSON values deeply. It runs on thousands of records at a time, so it builds no arrays of keys. */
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

/** Returns the known record with the same id if it equals `next`, and undefined otherwise. */
export function findUnchanged<T extends { id: string }>(known: ReadonlyMap<unknown, T>, next: unknown): T | undefined {
  const before = known.get((next as { id?: unknown } | null)?.id)
  return before && isSame(before, next) ? before : undefined
}

const maps = new WeakMap<readonly object[], ReadonlyMap<unknown, unknown>>()

/**
 * Returns the records by their ids. A merge asks several times for the same lists, and making a map of thousands is the
 * slowest thing that it does. So the map is kept with its list, which must not be changed afterwards.
 */
export function byId<T extends { id: string }>(records: readonly T[]): ReadonlyMap<unknown, T> {
  const known = maps.get(records) as ReadonlyMap<unknown, T> | undefined
  if (known) return known
  const map = new Map<unknown, T>()
  for (const record of records) map.set(record.id, record)
  maps.set(records, map)
  return map
}

/**
 * Returns `next` with every unchanged record replaced by its known object. If nothing differs, not even the order, it
 * returns the `known` array itself.
 */
export function keepUnchanged<T extends { id: string }>(known: T[], next: readonly T[]): T[] {
  const before = byId(known)
  const kept = next.map(record => findUnchanged(before, record) ?? record)
  return kept.length === known.length && kept.every((record, index) => record === known[index]) ? known : kept
}
