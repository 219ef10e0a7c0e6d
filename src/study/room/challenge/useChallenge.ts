import { type QueryClient, useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useEffect } from 'react'
import { failsAtOnce } from '@/core/api/failsAtOnce'
import { isOutcomeUnknown } from '@/economy/economyApi'
import {
  answerChallengeQuestion,
  type ChallengeState,
  challengeBoardQueryKey,
  fetchChallengeBoard,
  fetchChallengeState,
  startChallenge,
  storeChallengeState,
} from '../data/challenge'
import { challengePollMs, challengeQueryKey } from '../data/challengeKey'

/** The challenge, its table and its two calls, for the card in the study room. */
export function useChallenge(visible: boolean) {
  const cache = useQueryClient()
  const options = { ...failsAtOnce, staleTime: 30_000, retry: false }
  const state = useQuery({
    ...options,
    queryKey: challengeQueryKey,
    queryFn: fetchChallengeState,
    enabled: visible,
    refetchInterval: ({ state }) => visible && (state.isInvalidated ? 5_000 : challengePollMs(state, 10_000)),
  })

  const hasBoard = visible && state.data?.status === 'ready'
  const board = useQuery({
    ...options,
    queryKey: challengeBoardQueryKey,
    queryFn: fetchChallengeBoard,
    enabled: hasBoard,
    refetchInterval: hasBoard && 60_000,
  })
  // The state of a ready challenge isn't polled, but the table is. So in a room that stays open past midnight, the table
  // is the first to know that there is another challenge.
  const isOver = board.data !== undefined && state.data !== undefined && board.data.day !== state.data.day
  useEffect(() => {
    if (isOver) void cache.invalidateQueries({ queryKey: challengeQueryKey })
  }, [isOver, cache])

  const start = useMutation({
    mutationFn: () => send(cache, startChallenge, ({ started }) => started),
    networkMode: 'always',
  })
  const answer = useMutation({
    mutationFn: (answer: ChallengeAnswer) =>
      send(
        cache,
        async () => (await answerChallengeQuestion(answer)).state,
        ({ questions }) => questions.some(question => question.id === answer.id && question.answer),
      ),
    networkMode: 'always',
  })
  return { state, board: board.data, start, answer }
}

type ChallengeAnswer = Parameters<typeof answerChallengeQuestion>[0]

/**
 * The server may have begun the challenge or taken an answer although its reply was lost. The clock runs on then, and no
 * other answer is taken. So after a failure the challenge is read again, and if the call `hasCounted` it has not failed.
 * On a dead line that fails too. The challenge is then asked for until there is an answer, and no screen may offer to
 * start it meanwhile.
 */
async function send(
  cache: QueryClient,
  call: () => Promise<ChallengeState>,
  hasCounted: (state: ChallengeState) => boolean,
) {
  const hasNetwork = navigator.onLine
  try {
    await storeChallengeState(cache, await call())
  } catch (error) {
    const state = await fetchChallengeState().catch(() => null)
    const known = cache.getQueryData<ChallengeState>(challengeQueryKey)
    if (state) await storeChallengeState(cache, state)
    else {
      if (known && hasNetwork && isOutcomeUnknown(error)) {
        await storeChallengeState(cache, { ...known, is_unsure: true })
      }
      void cache.invalidateQueries({ queryKey: challengeQueryKey, exact: true })
    }
    if (!state || !hasCounted(state)) throw error
  }
}
