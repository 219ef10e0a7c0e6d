import { useQueryClient } from '@tanstack/react-query'
import { ApiError } from '@/core/api/apiError'
import { usePulseMutation } from '@/core/bus/usePulseMutation'
import { trackEvent } from '@/core/telemetry/telemetry'
import { wait } from '@/core/time/wait'
import { isOutcomeUnknown } from '@/economy/economyApi'
import { invalidateWallet } from '@/economy/walletQuery'
import { createDuel } from '../data/duelApi'
import { useDuelsList, useStoreDuel } from '../data/duelQueries'
import type { CreateDuelRequest } from '../data/duelRecords'
import { invalidateDuels } from '../data/invalidateDuels'
import { settleDuelLink } from '../data/settleDuelLink'
import { createDuelRequest, createdDuelEvent, type DuelOpponent } from './duelOpponent'
import {
  beginTry,
  endTry,
  findLostDuel,
  type LostTry,
  mayStillCome,
  noteDeadLine,
  readLostTry,
  writingMs,
} from './lostDuel'

const lookAgainMs = 2000

interface DuelPlace {
  bookId: number
  topicId: string | null
}

/**
 * Creates a duel against the opponent and passes its id to `onCreated`. The server charges for each duel and can't tell a
 * repeated request from a new one. So after a lost answer the student's duels are fetched before another request is sent,
 * and a duel that has appeared among them is taken for the created one.
 */
export function useCreateDuel(opponent: DuelOpponent | null, onCreated: (duelId: string) => void) {
  const client = useQueryClient()
  const list = useDuelsList()
  const storeDuel = useStoreDuel()

  async function findLost(lost: LostTry) {
    const { data } = await list.refetch({ throwOnError: true })
    return data && findLostDuel(data, lost)?.id
  }

  /** Looks again and again while the server may still be writing the questions. */
  async function awaitLost(lost: LostTry, arrivedAt?: number): Promise<string | undefined> {
    const found = await findLost(lost)
    // This is the first answer after a dead line, which may let the earlier request through only now.
    const latest = arrivedAt ?? (lost.mayArriveLate ? Date.now() : lost.triedAt)
    if (found || !mayStillCome(latest)) return found
    await wait(lookAgainMs)
    return awaitLost(lost, latest)
  }

  /**
   * On a dead line the request ends only after minutes, and the student can't leave the sheet before. So the duels are
   * fetched meanwhile. That fails much sooner, or shows that only the answer was lost.
   */
  async function awaitDuel(creation: Promise<string>, thisTry: LostTry): Promise<string> {
    let isOver = false
    async function watch(): Promise<string> {
      await wait(writingMs)
      if (isOver) return creation
      const found = await findLost(thisTry).catch(error => {
        if (!(error instanceof ApiError && error.status === 0)) return
        if (!isOver) noteDeadLine(thisTry)
        throw error
      })
      return found ?? watch()
    }
    try {
      return await Promise.race([creation, watch()])
    } finally {
      isOver = true
    }
  }

  async function create(request: CreateDuelRequest) {
    const lost = readLostTry(request)
    const found = lost && (await awaitLost(lost))
    if (found) return found

    const thisTry = beginTry(request, list.data)
    return awaitDuel(send(request, thisTry, lost !== null), thisTry)
  }

  async function send(request: CreateDuelRequest, thisTry: LostTry, hasLost: boolean) {
    const isOnline = navigator.onLine
    try {
      const duel = await createDuel(request)
      await storeDuel(duel)
      return duel.id
    } catch (error) {
      if (isOnline && isOutcomeUnknown(error)) {
        const [late] = await Promise.all([findLost(thisTry).catch(() => undefined), invalidateWallet(client)])
        if (late) return late
      } else {
        // The server has refused, or nothing was sent without a network.
        if (!hasLost) endTry()
        // The price may have changed since the list was fetched.
        void list.refetch()
      }
      throw error
    }
  }

  return usePulseMutation({
    affects: ['wallet'],
    // Without a network it has to fail at once. By default it would be sent, and charged, whenever the network returns.
    networkMode: 'always',
    mutationFn: ({ bookId, topicId }: DuelPlace) => create(createDuelRequest(bookId, topicId, opponent)),
    onSuccess: duelId => {
      endTry()
      settleDuelLink(opponent?.code)
      trackEvent('duel_created')
      trackEvent(createdDuelEvent(opponent))
      void invalidateDuels(client)
      onCreated(duelId)
    },
  })
}
