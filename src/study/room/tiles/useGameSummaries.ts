import { useInfiniteQuery, useQuery } from '@tanstack/react-query'
import { failsAtOnce } from '@/core/api/failsAtOnce'
import { useLoadState } from '@/core/api/useLoadState'
import { useDuelsList } from '@/duel/data/duelQueries'
import { fetchChallengeState } from '../data/challenge'
import { challengePollMs, challengeQueryKey } from '../data/challengeKey'
import { fetchLeague, leagueQueryKey } from '../data/league'
import { leagueDisplayTier } from '../data/leagueTiers'
import { raceBoardPages } from '../data/roomQueries'
import type { GameSummaries } from './gameTiles'

/** Returns the state of the room's four games. They share their queries with the room, which polls them while open. */
export function useGameSummaries(enabled: boolean): GameSummaries {
  const options = { ...failsAtOnce, enabled, staleTime: 60_000, retry: false }
  const board = useInfiniteQuery({ ...raceBoardPages, ...options })
  const league = useQuery({ ...options, queryKey: leagueQueryKey, queryFn: fetchLeague })
  const challenge = useQuery({
    ...options,
    queryKey: challengeQueryKey,
    queryFn: fetchChallengeState,
    // The day's first request only starts the writing of the questions.
    refetchInterval: ({ state }) => enabled && challengePollMs(state, 10_000),
  })
  const duels = useDuelsList(false, enabled)
  const head = board.data?.pages[0]
  const state = {
    today: useLoadState(board),
    league: useLoadState(league),
    challenge: useLoadState(challenge),
    duels: useLoadState(duels),
  }

  return {
    state: challenge.data?.status === 'preparing' ? { ...state, challenge: 'loading' } : state,
    today: {
      rank: head && head.self_seconds > 0 ? head.self_rank : null,
      total: head?.total ?? 0,
      prizes: head?.prizes ?? [0, 0, 0],
    },
    league: league.data?.enabled
      ? {
          ...league.data,
          tier: leagueDisplayTier(league.data),
          rank: league.data.joined ? league.data.self_rank : null,
          endsAt: league.data.ends_at,
        }
      : null,
    challenge:
      challenge.data?.status === 'ready'
        ? {
            ...challenge.data,
            open: !challenge.data.finished,
            result: challenge.data.finished ? challenge.data.result : null,
          }
        : null,
    duels: duels.data?.enabled
      ? {
          yourTurn: duels.data.yourTurn.length,
          answered: duels.data.yourTurn.some(({ opponent }) => opponent.played > 0),
          waiting: duels.data.waiting.length,
          price: duels.data.price,
        }
      : null,
  }
}
