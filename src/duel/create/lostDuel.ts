import { z } from 'zod'
import { readStored, removeStored, writeStored } from '@/core/storage/localStore'
import type { CreateDuelRequest, DuelList, DuelSummary } from '../data/duelRecords'

const key = 'study.duel.try.v1'

/** The tutor needs about so long for the questions of a duel. */
export const writingMs = 12_000

const trySchema = z.object({
  bookId: z.number(),
  /** What named the opponent in the request; null for a random classmate. */
  opponent: z.string().nullable(),
  triedAt: z.number(),
  /** The ids of the duels the student had before, or null if they weren't known. */
  knownIds: z.array(z.string()).nullable(),
  /** The line was dead when the student was told, so the request may reach the server only when the line is back. */
  mayArriveLate: z.boolean().default(false),
})
/** A try to create a duel that may have succeeded, although its answer never arrived. */
export type LostTry = z.infer<typeof trySchema>

const opponentIn = ({ presenceId, code, friend }: CreateDuelRequest) => presenceId ?? code ?? friend

const duelsOf = ({ yourTurn, waiting, finished }: DuelList) => [...yourTurn, ...waiting, ...finished]

/** Stores the try until its answer is there, because the student may close the sheet or the phone the page meanwhile. */
export function beginTry(request: CreateDuelRequest, list: DuelList | undefined): LostTry {
  const begun = {
    bookId: request.bookId,
    opponent: opponentIn(request),
    triedAt: Date.now(),
    knownIds: list ? duelsOf(list).map(({ id }) => id) : null,
    mayArriveLate: false,
  }
  writeStored(key, begun)
  return begun
}

export const noteDeadLine = (thisTry: LostTry) => writeStored(key, { ...thisTry, mayArriveLate: true })

export const endTry = () => removeStored(key)

/** Returns the earlier try to create such a duel, if its answer got lost. */
export function readLostTry(request: CreateDuelRequest): LostTry | null {
  const lost = readStored(key, trySchema)
  return lost?.bookId === request.bookId && lost.opponent === opponentIn(request) ? lost : null
}

/**
 * Returns whether the server may still be writing the questions of a request that it got at the given time. A phone's
 * clock that has been set back since must not keep the student waiting.
 */
export const mayStillCome = (arrivedAt: number) => Math.abs(Date.now() - arrivedAt) < writingMs

/**
 * Finds the duel that the try has created after all, so that the student neither gets nor pays for a second one. A duel
 * that they have begun to play is not lost, and one that has run out or was declined can't be played any more.
 */
export function findLostDuel(list: DuelList, { bookId, triedAt, knownIds }: LostTry): DuelSummary | undefined {
  const isNew = ({ id, createdAt }: DuelSummary) =>
    knownIds ? !knownIds.includes(id) : Date.parse(createdAt ?? '') >= triedAt
  return duelsOf(list).find(
    duel =>
      duel.status === 'active' && duel.challenger && duel.bookId === bookId && duel.me.played === 0 && isNew(duel),
  )
}
