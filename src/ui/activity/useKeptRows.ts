import { createContext, use, useState } from 'react'
import { useScreenSeen } from '../env/screenActive'

/** False around what is drawn ahead beside the part that the student looks at, such as the next day's plan. */
export const LookedAtContext = createContext(true)

export function useLookedAt() {
  const isLookedAt = use(LookedAtContext)
  return useScreenSeen() && isLookedAt
}

/** Returns the rows in the places of `kept`, with those that are gone. A new one follows all that belong before it. */
function keepPlaces<Row>(kept: readonly Row[], rows: readonly Row[], idOf: (row: Row) => string): Row[] {
  const places = new Map(kept.map((row, index) => [idOf(row), index + 1]))
  const shown: Row[][] = [[], ...kept.map(row => [row])]
  let last = 0
  for (const row of rows) {
    const place = places.get(idOf(row))
    if (place === undefined) shown[last]!.push(row)
    else {
      shown[place]![0] = row
      last = Math.max(last, place)
    }
  }
  return shown.flat()
}

/**
 * For a list in which the student taps row after row. As long as she looks at it, each row keeps its place, also when it has
 * left the list, so that no tap puts another row under the next one. What is new comes at once, and all is in order when
 * she comes back. Whoever draws the rows shows which ones have left: those that are not in `rows`. A row that hasn't changed
 * must be the same object at each render.
 */
export function useKeptRows<Row>(rows: readonly Row[], idOf: (row: Row) => string): readonly Row[] {
  const isLookedAt = useLookedAt()
  const [kept, setKept] = useState(rows)
  const shown = isLookedAt ? keepPlaces(kept, rows, idOf) : rows
  // The rows are compared one by one, because both lists can be new with every render.
  if (shown.length === kept.length && shown.every((row, index) => row === kept[index])) return kept
  setKept(shown)
  return shown
}
