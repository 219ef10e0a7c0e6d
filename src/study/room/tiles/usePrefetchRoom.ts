import { useQueryClient } from '@tanstack/react-query'
import { useEffect } from 'react'
import { failsAtOnce } from '@/core/api/failsAtOnce'
import { fetchChallengeState } from '../data/challenge'
import { challengeQueryKey } from '../data/challengeKey'
import { fetchMyGroups, myGroupsQueryKey } from '../data/groups'
import { fetchLeague, leagueQueryKey } from '../data/league'
import { raceBoardPages } from '../data/roomQueries'

const settlingMs = 800

/** Fetches what the study room shows first, so that it opens with its content. Failures don't matter here. */
export function usePrefetchRoom() {
  const cache = useQueryClient()
  useEffect(() => {
    const timer = setTimeout(() => {
      // A fetch that waited for the network would keep the room, which joins it, from saying that it isn't connected.
      const ahead = { ...failsAtOnce, staleTime: 60_000 }
      void cache.prefetchQuery({ ...ahead, queryKey: leagueQueryKey, queryFn: fetchLeague })
      void cache.prefetchQuery({ ...ahead, queryKey: challengeQueryKey, queryFn: fetchChallengeState })
      void cache.prefetchInfiniteQuery({ ...ahead, ...raceBoardPages, staleTime: 10_000 })
      void cache.prefetchQuery({ ...ahead, queryKey: myGroupsQueryKey, queryFn: fetchMyGroups, staleTime: 30_000 })
    }, settlingMs)
    return () => clearTimeout(timer)
  }, [cache])
}
