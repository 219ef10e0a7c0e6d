import { useQueryClient } from '@tanstack/react-query'
import { useRef } from 'react'
import { usePulseMutation } from '@/core/bus/usePulseMutation'
import { trackEvent } from '@/core/telemetry/telemetry'
import { isOutcomeUnknown } from '@/economy/economyApi'
import { invalidateWallet } from '@/economy/walletQuery'
import { createDuel } from '../data/duelApi'
import { useDuelsList, useStoreDuel } from '../data/duelQueries'
import type { CreateDuelRequest } from '../data/duelRecords'
import { invalidateDuels } from '../data/invalidateDuels'
import { createDuelRequest, createdDuelEvent, type DuelOpponent } from './duelOpponent'
import { duelIdsOf, findLostDuel, type LostTry } from './lostDuel'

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
  const lostTry = useRef<LostTry | null>(null)

  async function findLost(lost: LostTry) {
    const { data } = await list.refetch({ throwOnError: true })
    return data && findLostDuel(data, lost)?.id
  }

  async function create(request: CreateDuelRequest) {
    const { bookId } = request
    const earlier = lostTry.current?.bookId === bookId ? lostTry.current : null
    const found = earlier && (await findLost(earlier))
    if (found) return found

    const thisTry = earlier ?? { bookId, triedAt: Date.now(), knownIds: list.data ? duelIdsOf(list.data) : null }
    try {
      const duel = await createDuel(request)
      await storeDuel(duel)
      return duel.id
    } catch (error) {
      if (!isOutcomeUnknown(error)) {
        // The price may have changed since the list was fetched.
        void list.refetch()
        throw error
      }
      lostTry.current = thisTry
      const [late] = await Promise.all([findLost(thisTry).catch(() => undefined), invalidateWallet(client)])
      if (late) return late
      throw error
    }
  }

  return usePulseMutation({
    affects: ['wallet'],
    // Without a network it has to fail at once. By default it would be sent, and charged, whenever the network returns.
    networkMode: 'always',
    mutationFn: ({ bookId, topicId }: DuelPlace) => create(createDuelRequest(bookId, topicId, opponent)),
    onSuccess: duelId => {
      trackEvent('duel_created')
      trackEvent(createdDuelEvent(opponent))
      void invalidateDuels(client)
      onCreated(duelId)
    },
  })
}
