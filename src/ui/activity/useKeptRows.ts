import { useState } from 'react'
import { useScreenSeen } from '../env/screenActive'

/** Returns the rows in the places that `kept` has, with those that are gone. A new one follows the row before it. */
export function keepPlaces<Row>(kept: readonly Row[], rows: readonly Row[], idOf: (row: Row) => string): Row[] {
  const newest = new Map(rows.map(row => [idOf(row), row]))
  const known = new Set(kept.map(idOf))
  const first: Row[] = []
  const followers = new Map<string, Row[]>()
  let place = first
  for (const row of rows) {
    const id = idOf(row)
    if (known.has(id)) followers.set(id, (place = []))
    else place.push(row)
  }
  return [
    ...first,
    ...kept.flatMap(row => {
      const id = idOf(row)
      return [newest.get(id) ?? row, ...(followers.get(id) ?? [])]
    }),
  ]
}

/**
 * For a list in which the student taps row after row. As long as she looks at it, each row keeps its place, also when it has
 * left the list, so that no tap puts another row under the next one. What is new comes at once, and all is in order when
 * she comes back. Whoever draws the rows shows which ones have left: those that are not in `rows`.
 */
export function useKeptRows<Row>(rows: readonly Row[], idOf: (row: Row) => string): readonly Row[] {
  const isSeen = useScreenSeen()
  const [kept, setKept] = useState(rows)
  const shown = isSeen ? keepPlaces(kept, rows, idOf) : rows
  // The rows are compared one by one, because both lists can be new with every render.
  if (shown.length === kept.length && shown.every((row, index) => row === kept[index])) return kept
  setKept(shown)
  return shown
}
