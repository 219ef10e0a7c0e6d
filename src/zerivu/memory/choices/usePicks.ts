import { useState } from 'react'

interface Choice {
  multi: boolean
  max_pick: number
}

/** Keeps the picked options in the order in which they were picked. A pick beyond the limit is ignored. */
export function usePicks({ multi, max_pick }: Choice, initial: readonly string[] = []) {
  const [picks, setPicks] = useState(initial)
  function toggle(id: string) {
    if (!multi) setPicks([id])
    else if (picks.includes(id)) setPicks(picks.filter(pick => pick !== id))
    else if (picks.length < max_pick) setPicks([...picks, id])
  }
  return { picks, toggle }
}
