import type { QueryClient } from '@tanstack/react-query'
import { isOutcomeUnknown } from '@/economy/economyApi'
import { answerDuelQuestion } from '../data/duelApi'
import { invalidateDuels } from '../data/invalidateDuels'
import { forgetOldQuestions, forgetOpenQuestion, readTapped } from './openQuestion'

/**
 * Sends what the student has tapped and the server may not have. An answer that it has already changes nothing, so this
 * may run beside an open turn. Resolves to whether an answer has failed whose question's time still runs.
 */
export async function sendTapped(client: QueryClient): Promise<boolean> {
  forgetOldQuestions()
  let isUrgent = false
  for (const { duelId, questionId, response, overAt } of readTapped()) {
    try {
      await answerDuelQuestion(duelId, questionId, response)
    } catch (failure) {
      if (isOutcomeUnknown(failure)) {
        isUrgent ||= Date.now() < overAt
        continue
      }
    }
    forgetOpenQuestion(duelId, questionId)
    void invalidateDuels(client)
  }
  return isUrgent
}
