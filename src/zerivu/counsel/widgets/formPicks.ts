/** The picked options, by question. */
export type FormPicks = Readonly<Record<string, readonly string[]>>

interface Choice {
  multi: boolean
  /** Without it there is no limit. */
  max_pick?: number
}

/** Picks an option or takes it back. A pick beyond the limit drops the oldest one. */
export function togglePick(picked: readonly string[], id: string, { multi, max_pick }: Choice) {
  if (picked.includes(id)) return picked.filter(other => other !== id)
  return multi ? [...picked, id].slice(-Math.max(1, max_pick ?? Number.POSITIVE_INFINITY)) : [id]
}
