/**
 * How far the student has come, as far as it is known.
 * fresh: nothing read and nothing on the shelf. started: there is something to go on with, though its book may still be
 * on its way. unknown: an empty shelf that may only be one that is still loading.
 */
export type HomeStage = 'unknown' | 'fresh' | 'started'

interface Known {
  hasLastRead: boolean
  shelfBooks: number
  /** Refs on the shelf; the catalogue may not have their books. */
  shelfIds: number
  hasRead: boolean
  /** There is no catalogue yet. */
  booksPending: boolean
  shelfKnown: boolean
}

export function homeStage(known: Known): HomeStage {
  if (known.hasLastRead || known.shelfBooks > 0) return 'started'
  if (known.booksPending && (known.shelfIds > 0 || known.hasRead)) return 'started'
  return known.shelfKnown ? 'fresh' : 'unknown'
}
