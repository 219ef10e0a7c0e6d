import type { QueryClient } from '@tanstack/react-query'
import { isOutcomeUnknown } from '@/economy/economyApi'
import { answerDuelQuestion } from '../data/duelApi'
import { invalidateDuels } from '../data/invalidateDuels'
import { forgetOldQuestions, forgetOpenQuestion, readTapped } from './openQuestion'

/**
 * Sends what the student has tapped and the server may not have. An answer that it has already changes nothing, so this
 * may run beside an open turn.
 */
export async function sendTapped(client: QueryClient) {
  forgetOldQuestions()
  for (const { duelId, questionId, response } of readTapped()) {
    try {
      await answerDuelQuestion(duelId, questionId, response)
    } catch (failure) {
      if (isOutcomeUnknown(failure)) continue
    }
    forgetOpenQuestion(duelId, questionId)
    void invalidateDuels(client)
  }
}
