/*
 * Carries the free quiz of one round from offer to last answer. The cache entry under the round's
 * key is the single source: the query fills it, polling while the server prepares, and start and
 * answer write the server's replies into it. Both go through useQuizRequest, which drops repeated
 * taps and keeps the error for the round it belongs to. The account owner is compared before and
 * after an answer is sent, so that a grade reaches only the account that gave it.
 */
import { skipToken, useQuery, useQueryClient } from '@tanstack/react-query'
import { describeError } from '@/core/api/apiError'
import { notifyLocalChange } from '@/core/bus/invalidationBus'
import { getAccountOwner } from '@/core/owner/accountOwner'
import { trackEvent } from '@/core/telemetry/telemetry'
import { describeLostAnswer } from '@/quiz/lostAnswer'
import type { QuizQuestion, QuizResponse } from '@/quiz/quizRecords'
import { preloadQuizSounds } from '@/quiz/quizSounds'
import { useScreenActive } from '@/ui/env/screenActive'
import { useOnline } from '@/ui/env/signals'
import type { FocusQuizOffer } from '../../data/afterRound/focusQuizOffer'
import {
  answerFocusQuiz,
  type FreeFocusQuiz,
  focusQuizOfferCacheOptions,
  focusQuizTarget,
  freeQuizKey,
  requestFocusQuizOffer,
  startFocusQuiz,
} from '../../data/afterRound/freeFocusQuiz'
import type { FreeQuizLoad } from './freeQuizRules'
import { takeGrade } from './takeGrade'
import { useQuizRequest } from './useQuizRequest'

const preparingPollMs = 4000

/** The free quiz of the round that the offer belongs to. `offer` is null while none is shown. */
export function useFreeFocusQuiz(offer: FocusQuizOffer | null, on: boolean) {
  const cache = useQueryClient()
  const online = useOnline()
  const isActive = useScreenActive()
  const target = on ? focusQuizTarget(offer) : null
  const queryKey = freeQuizKey(target?.sessionId ?? '')
  const query = useQuery({
    queryKey,
    queryFn: target ? () => requestFocusQuizOffer(target) : skipToken,
    enabled: online,
    // Asks again every 4 seconds while the status is 'preparing' and no quiz has come. It stops by
    // itself once a quiz or another status arrives, and pauses while the screen is inactive.
    refetchInterval: ({ state: { data } }) =>
      isActive && data?.status === 'preparing' && !data.quiz ? preparingPollMs : false,
    ...focusQuizOfferCacheOptions,
  })
  // Starting and answering each have their own request state, so a failed start is not shown as
  // the error of a later answer.
  const starting = useQuizRequest(target?.sessionId)
  const answering = useQuizRequest(target?.sessionId)
  // Without a target the result is null whatever the cache holds, so switching the feature off
  // hides the quiz too.
  const data = (target && query.data) ?? null
  // A quiz can start although the answer is lost. Its questions then come with the next offer, and nothing has failed.
  const { busy, error } = data?.quiz ? answering : starting
  // Data is looked at first, so a failed refetch keeps a quiz that is already there. A query that
  // waits for a connection counts as 'loading'.
  const load: FreeQuizLoad = data ? 'ready' : query.isError ? 'failed' : 'loading'

  /** A fetch that is still under way would bring back the quiz as it was before. */
  async function store(change: (known: FreeFocusQuiz | undefined) => FreeFocusQuiz | undefined) {
    await cache.cancelQueries({ queryKey })
    cache.setQueryData<FreeFocusQuiz>(queryKey, change)
  }

  function start() {
    if (!target) return
    preloadQuizSounds()
    starting.run(
      async () => {
        // The reply becomes the whole cache entry, and its quiz, if present, switches busy and
        // error over to the answering request.
        const started = await startFocusQuiz(target)
        await store(() => started)
        trackEvent('focus_free_quiz_start')
      },
      failure => {
        // The failed request may still have started the quiz on the server, so the offer is
        // fetched again to find out.
        void cache.invalidateQueries({ queryKey })
        return describeError(failure)
      },
    )
  }

  function answer(question: QuizQuestion, response: QuizResponse) {
    const quiz = data?.quiz
    // A question that already has its answer is not sent twice.
    if (!quiz || question.answer) return
    preloadQuizSounds()
    const sentAt = Date.now()
    const owner = getAccountOwner()
    answering.run(async () => {
      const reply = await answerFocusQuiz(quiz.id, question, response)
      // After a sign-out the rewards would go to the next student's balance.
      if (getAccountOwner() !== owner) return
      // Only quiz and done are replaced; the other fields of the entry stay. If the entry is gone,
      // the updater returns undefined and React Query writes nothing.
      await store(known => known && { ...known, quiz: reply.quiz, done: reply.done })
      trackEvent(reply.question.answer.correct ? 'focus_free_quiz_correct' : 'focus_free_quiz_wrong')
      takeGrade(reply, { rule: 'quiz_correct', label: 'آزمونک بعد از تمرکز' }, sentAt)
      if (reply.done) {
        trackEvent('focus_free_quiz_done')
        notifyLocalChange('study')
      }
    }, describeLostAnswer)
  }

  return { data, load, online, busy, error, start, answer }
}
