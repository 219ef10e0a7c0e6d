import { z } from 'zod'
import { apiFetch } from '@/core/api/apiFetch'
import { sendingMs } from '@/core/api/sendingTime'
import { type QuizResponse, quizAnswerSchema, quizSchema } from './quizRecords'

const gradingTimeoutMs = 120_000
/** For answers that are only compared, which takes the server no time. */
const comparingTimeoutMs = 20_000
const listeningTimeoutMs = 45_000

const unpaidSchema = z.object({
  status: z.literal('velmor_out'),
  /** What the grading costs, in velmor. */
  needed: z.number().default(0),
})

const gradedSchema = z.object({
  // Any other status, or none, means that the answer was graded.
  status: z
    .unknown()
    .optional()
    .transform(() => 'answered' as const),
  quiz: quizSchema,
  question: z.object({ answer: quizAnswerSchema }),
  /** The velmor that this answer cost. */
  charged: z
    .number()
    .nullish()
    .transform(amount => amount ?? 0),
  /** The afarin that came on top of the question's own. */
  bonus: z
    .number()
    .nullish()
    .transform(amount => amount ?? 0),
  afarinBalance: z.number().nullish(),
})

const resultSchema = z.union([unpaidSchema, gradedSchema])
type QuizAnswerResult = z.infer<typeof resultSchema>

interface QuizAnswerBody {
  questionId: string
  response: QuizResponse
  /** Names the attempt, so that it is charged once. */
  requestId?: string
}

const pathOf = (quizId: string) => `/api/v1/zerivu/quizzes/${encodeURIComponent(quizId)}`

/** Sends one answer for grading. Throws if the reply holds neither a grade nor the price of one. */
export async function postQuizAnswer(quizId: string, body: QuizAnswerBody): Promise<QuizAnswerResult> {
  const { text, image } = body.response
  const isRead = text !== undefined || image !== undefined
  const timeoutMs = isRead ? gradingTimeoutMs + sendingMs(image?.length ?? 0) : comparingTimeoutMs
  const options = { method: 'POST', body, timeoutMs }
  return resultSchema.parse(await apiFetch(`${pathOf(quizId)}/answers`, options))
}

/** Returns a new quiz with the questions that were answered wrong. */
export async function retryQuizWrong(quizId: string) {
  const options = { method: 'POST', body: {}, timeoutMs: gradingTimeoutMs }
  return quizSchema.parse(await apiFetch(`${pathOf(quizId)}/retry`, options))
}

const heardSchema = z.object({ text: z.string().nullish() })

/** Returns the words that were heard in a recording, or '' if there were none. `audio` is a WAV file in base64. */
export async function postVoiceAnswer(audio: string, kind: string, question: string) {
  const body = { audio, format: 'wav', kind, question }
  const options = { method: 'POST', body, timeoutMs: listeningTimeoutMs + sendingMs(audio.length) }
  return heardSchema.parse(await apiFetch('/api/v1/zerivu/voice-answer', options)).text?.trim() ?? ''
}
