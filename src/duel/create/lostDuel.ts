import type { DuelList, DuelSummary } from '../data/duelRecords'

/** A try to create a duel that may have succeeded, although its answer never arrived. */
export interface LostTry {
  bookId: number
  triedAt: number
  /** The ids of the duels the student had before, or null if they weren't known. */
  knownIds: readonly string[] | null
}

const duelsOf = ({ yourTurn, waiting, finished }: DuelList) => [...yourTurn, ...waiting, ...finished]

export const duelIdsOf = (list: DuelList) => duelsOf(list).map(duel => duel.id)

/** Finds the duel that the try has created after all, so that the student neither gets nor pays for a second one. */
export function findLostDuel(list: DuelList, { bookId, triedAt, knownIds }: LostTry): DuelSummary | undefined {
  const isNew = ({ id, createdAt }: DuelSummary) =>
    knownIds ? !knownIds.includes(id) : Date.parse(createdAt ?? '') >= triedAt
  return duelsOf(list).find(duel => duel.challenger && duel.bookId === bookId && isNew(duel))
}
