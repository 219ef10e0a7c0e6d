import { z } from 'zod'
import { readStored, removeStored, writeStored } from '@/core/storage/localStore'
import { type QuizResponse, quizResponseSchema } from '@/quiz/quizRecords'

// What the student tapped is kept on the device until the server has it. If the page is killed on a dead line, it is
// sent when the question is dealt again.

const keyOf = (duelId: string) => `study.duel.tapped.v1:${duelId}`

const tappedSchema = z.object({ questionId: z.string(), response: quizResponseSchema })

export const keepTapped = (duelId: string, questionId: string, response: QuizResponse) =>
  writeStored(keyOf(duelId), { questionId, response })

export const forgetTapped = (duelId: string) => removeStored(keyOf(duelId))

/** Returns null if nothing was tapped for this question. */
export function readTapped(duelId: string, questionId: string): QuizResponse | null {
  const kept = readStored(keyOf(duelId), tappedSchema)
  return kept?.questionId === questionId ? kept.response : null
}
