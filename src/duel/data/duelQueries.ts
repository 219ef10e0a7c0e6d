import { queryOptions, useQuery, useQueryClient } from '@tanstack/react-query'
import { askAgainAfter } from '@/core/api/askAgain'
import { failsAtOnce } from '@/core/api/failsAtOnce'
import { fetchDuel, fetchDuelBlocks, fetchDuelCode, fetchDuelFriends, fetchDuels } from './duelApi'
import type { DuelDetail } from './duelRecords'

// Every key begins with "duels", so that `invalidateDuels` refreshes them all.

const listQuery = queryOptions({
  queryKey: ['duels', 'list'],
  queryFn: fetchDuels,
  staleTime: 15_000,
  ...failsAtOnce,
})

const duelQuery = (id: string) =>
  queryOptions({ queryKey: ['duels', 'one', id], queryFn: () => fetchDuel(id), staleTime: 5000, ...failsAtOnce })

export const duelCodeQuery = queryOptions({
  queryKey: ['duels', 'code'],
  queryFn: fetchDuelCode,
  staleTime: Number.POSITIVE_INFINITY,
  ...failsAtOnce,
})

export const duelFriendsQuery = queryOptions({
  queryKey: ['duels', 'friends'],
  queryFn: fetchDuelFriends,
  staleTime: 30_000,
  ...failsAtOnce,
})

export const duelBlocksQuery = queryOptions({
  queryKey: ['duels', 'blocks'],
  queryFn: fetchDuelBlocks,
  staleTime: 60_000,
  ...failsAtOnce,
})

export const useDuelsList = (poll = false, enabled = true) =>
  useQuery({ ...listQuery, enabled, ...(poll && { refetchInterval: 30_000 }) })

/** With `poll`, the duel is fetched again and again while the opponent is to play. */
export const useDuel = (id: string, poll: boolean) =>
  useQuery({
    ...duelQuery(id),
    refetchInterval: ({ state }) =>
      state.data ? poll && state.data.status === 'active' && !state.data.myTurn && 20_000 : askAgainAfter(state),
  })

/** Returns a function that shows the duel a change returned, at once and on every screen. */
export function useStoreDuel() {
  const client = useQueryClient()
  return async (duel: DuelDetail) => {
    const { queryKey } = duelQuery(duel.id)
    // A fetch that is still running may carry the state before the change.
    await client.cancelQueries({ queryKey })
    client.setQueryData(queryKey, duel)
    void client.invalidateQueries({ queryKey: listQuery.queryKey })
  }
}
