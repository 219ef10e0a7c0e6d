import { z } from 'zod'
import { apiFetch } from '@/core/api/apiFetch'
import { rewardItemSchema } from '@/core/session/records'
import { type QuizQuestion, type QuizResponse, quizAnswerSchema, quizSchema } from '@/quiz/quizRecords'
import type { TimerState } from '../records/timer'
import { writeFreeQuizLeft } from './freeQuizLeft'

// The free quiz after a focus round on a book. The server needs some seconds to write it, so it is asked for while the
// round still runs.

const doneSchema = z.object({
  correct: z.number(),
  total: z.number(),
  afarin: z.number(),
  /** How many days in a row the student has studied, today included. */
  streakDays: z.number(),
})
export type FreeQuizDone = z.infer<typeof doneSchema>

const freeFocusQuizSchema = z.object({
  /** "preparing" while the questions are written, "ready" when they can be started. */
  status: z.string().nullish(),
  quiz: quizSchema.nullish(),
  count: z.number().nullish(),
  /** Afarin for each right answer. */
  reward: z.number().nullish(),
  chapterLabel: z.string().nullish(),
  /** How many free quizzes the student has left today. */
  freeLeft: z.number().nullish(),
  /** Set once every question is answered. */
  done: doneSchema.nullish(),
})
export type FreeFocusQuiz = z.infer<typeof freeFocusQuizSchema>

const answerReplySchema = z.object({
  quiz: quizSchema,
  done: doneSchema.nullish(),
  question: z.object({ answer: quizAnswerSchema }),
  rewards: z.array(rewardItemSchema).nullish(),
  afarinBalance: z.number().nullish(),
})

/** The round that a quiz belongs to, as it is sent to the server. */
export interface FocusQuizTarget {
  sessionId: string
  bookId: number
  topicId: string | null
}

type Source = Pick<TimerState, 'sessionId' | 'bookId' | 'topicId'>

/** Returns null for a round that has no book, because such a round gets no quiz. */
export function focusQuizTarget(source: Source | null): FocusQuizTarget | null {
  const { sessionId, bookId = null, topicId = null } = source ?? {}
  return sessionId && bookId !== null ? { sessionId, bookId, topicId } : null
}

const path = '/api/v1/study/focus-quiz'
/** The card's buttons are locked until it is answered. The server writes the questions later, and only compares answers. */
const promptly = { timeoutMs: 20_000 }

export const freeQuizKey = (sessionId: string) => ['focus', 'free-quiz', sessionId]

const keptMs = 21_600_000
export const focusQuizOfferCacheOptions = { staleTime: 60_000, gcTime: keptMs }

async function ask(step: 'offer' | 'start', target: FocusQuizTarget) {
  const reply = freeFocusQuizSchema.parse(
    await apiFetch(`${path}/${step}`, { method: 'POST', body: target, ...promptly }),
  )
  if (typeof reply.freeLeft === 'number') writeFreeQuizLeft(reply.freeLeft)
  return reply
}

export const requestFocusQuizOffer = (target: FocusQuizTarget) => ask('offer', target)

export const startFocusQuiz = (target: FocusQuizTarget) => ask('start', target)

export async function answerFocusQuiz(quizId: string, question: QuizQuestion, response: QuizResponse) {
  const body = { questionId: question.id, response }
  return answerReplySchema.parse(
    await apiFetch(`${path}/${encodeURIComponent(quizId)}/answers`, { method: 'POST', body, ...promptly }),
  )
}

/** The rounds whose free quiz was reported to telemetry as shown, so that each is reported once in this window. */
export const shownFreeQuizzes = new Set<string>()
