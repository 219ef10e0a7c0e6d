/*
 * Loads the question for a break and sends its answer to be graded. The query uses the same key
 * that the prefetch fills during focus, so a question already fetched shows without a wait. A
 * graded reply replaces the cached quiz, and the answered question then reaches the card from
 * there, while takeGrade handles the feedback and rewards.
 */
import { skipToken, useQuery, useQueryClient } from '@tanstack/react-query'
import { getAccountOwner } from '@/core/owner/accountOwner'
import { trackEvent } from '@/core/telemetry/telemetry'
import { describeLostAnswer } from '@/quiz/lostAnswer'
import { postQuizAnswer } from '@/quiz/quizApi'
import type { QuizResponse } from '@/quiz/quizRecords'
import { preloadQuizSounds } from '@/quiz/quizSounds'
import { useOnline } from '@/ui/env/signals'
import {
  breakQuestionCacheOptions,
  breakQuestionKey,
  breakQuestionTarget,
  fetchBreakQuestion,
} from '../../data/afterRound/breakQuestion'
import type { FocusQuizOffer } from '../../data/afterRound/focusQuizOffer'
import { takeGrade } from './takeGrade'
import { useQuizRequest } from './useQuizRequest'

interface BreakQuestionOptions {
  /** Null while another card shows, or none. */
  offer: FocusQuizOffer | null
  inBreak: boolean
  on: boolean
}

export function useBreakQuestion({ offer, inBreak, on }: BreakQuestionOptions) {
  const cache = useQueryClient()
  const online = useOnline()
  const target = on ? breakQuestionTarget(offer) : null
  const queryKey = breakQuestionKey(target)
  // Being disabled only stops fetching. Cached data is still returned, so a question already
  // loaded stays readable offline or after the break.
  const query = useQuery({
    queryKey,
    queryFn: target ? () => fetchBreakQuestion(target) : skipToken,
    enabled: online && inBreak,
    ...breakQuestionCacheOptions,
  })
  const { busy, error, run } = useQuizRequest(target?.sessionId)
  const quiz = (target && query.data) ?? null
  const question = quiz?.questions[0] ?? null
  // A quiz in the cache outweighs a failed fetch or a lost connection; without one, either makes
  // the question unavailable.
  const isUnavailable = !target || (!quiz && (query.isError || !online))

  function answer(response: QuizResponse) {
    if (!quiz || !question || question.answer) return
    preloadQuizSounds()
    const sentAt = Date.now()
    // Noted before sending and compared after the reply: if the account has changed by then,
    // neither the cache nor the rewards are touched.
    const owner = getAccountOwner()
    run(async () => {
      const reply = await postQuizAnswer(quiz.id, { questionId: question.id, response })
      // The throw reaches useQuizRequest, which shows the text from describeLostAnswer as the
      // error.
      if (reply.status !== 'answered') throw new Error('The answer was not graded')
      if (getAccountOwner() !== owner) return
      // Must come before the write, or a fetch still under way could put the unanswered quiz back
      // over the graded one.
      await cache.cancelQueries({ queryKey })
      cache.setQueryData(queryKey, reply.quiz)
      trackEvent('break_question_answered')
      takeGrade(reply, { rule: 'break_question', label: 'سؤال استراحت' }, sentAt)
    }, describeLostAnswer)
  }

  return {
    question,
    state: isUnavailable ? ('unavailable' as const) : quiz ? ('ready' as const) : ('loading' as const),
    online,
    busy,
    error,
    answer,
  }
}
