import { skipToken, useQuery } from '@tanstack/react-query'
import { type LoadState, useLoadState } from '@/core/api/useLoadState'
import { latePart } from '@/core/launch/latePart'
import { usePageVisible } from '@/ui/env/signals'
import type { ChallengeResult, ChallengeState } from '../data/challenge'
import { challengePollMs, challengeQueryKey } from '../data/challengeKey'

/** Today's challenge as other screens than the study room show it. */
export interface ChallengeSummary {
  load: LoadState
  /** Null until the challenge is known. */
  status: ChallengeState['status'] | null
  started: boolean
  /** It may have been started, but the answer was lost. */
  unsure: boolean
  finished: boolean
  count: number
  /** The book that the questions come from, or ''. */
  label: string
  prizes: number[]
  /** Null until the challenge is finished. */
  result: ChallengeResult | null
}

// The home screen uses this hook, and the client is too large for the first screen's script.
const client = latePart(() => import('../data/challenge'), 'start')

export function useDailyChallenge(enabled: boolean): ChallengeSummary {
  const part = client.usePart()
  const trouble = client.useTrouble()
  // An app that was left open overnight gets the new day's challenge when the student comes back to it.
  const isAsked = usePageVisible() && enabled
  const query = useQuery({
    queryKey: challengeQueryKey,
    queryFn: part ? part.fetchChallengeState : skipToken,
    enabled: isAsked,
    staleTime: 60_000,
    retry: false,
    refetchInterval: ({ state }) => isAsked && challengePollMs(state, 15_000),
  })
  const { data } = query
  const load = useLoadState(query)
  return {
    load: trouble && !data ? 'offline' : load,
    status: data?.status ?? null,
    started: data?.started ?? false,
    unsure: data?.is_unsure ?? false,
    finished: data?.finished ?? false,
    count: data?.count ?? 0,
    label: data?.book_label ?? '',
    prizes: data?.prizes ?? [0, 0, 0],
    result: data?.finished ? data.result : null,
  }
}
