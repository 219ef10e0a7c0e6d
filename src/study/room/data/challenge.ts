import type { QueryClient } from '@tanstack/react-query'
import { z } from 'zod'
import { avatarFieldSchema } from '@/avatar/data/avatar'
import { atLeastOne, count, counted, intOrNull, off, text, textOrNull } from '@/core/records/fields'
import { type QuizResponse, quizQuestionSchema } from '@/quiz/quizRecords'
import { challengeQueryKey } from './challengeKey'
import { readRoom, sendRoom } from './readRoom'

const resultSchema = z.object({
  correct: count,
  total: count,
  /** How long it took, by the server's clock. */
  seconds: z.number().default(0),
  /** Null until the student is ranked. */
  rank: intOrNull,
  players: counted,
})
export type ChallengeResult = z.infer<typeof resultSchema>

/** A challenge without its lists is one whose questions are still to come, so whatever may be missing has a default. */
export const challengeStateSchema = z.object({
  /** With the first three there is no challenge for this student. */
  status: z.enum(['off', 'no_grade', 'unavailable', 'preparing', 'ready']).catch('preparing'),
  day: text.nullish().transform(day => day ?? ''),
  started: off,
  finished: off,
  started_at: textOrNull,
  count: counted,
  book_label: textOrNull,
  chapter_label: textOrNull,
  /** Afarin for the first, second and third place. */
  prizes: z
    .array(count)
    .nullish()
    .transform(prizes => prizes ?? [0, 0, 0]),
  questions: z
    .array(quizQuestionSchema)
    .nullish()
    .transform(questions => questions ?? []),
  result: resultSchema.nullable().default(null),
  server_time: textOrNull,
})

export type ChallengeState = z.infer<typeof challengeStateSchema> & {
  /** How far the server's clock is ahead of the device's. */
  skew_ms: number
  /** Set while nobody knows whether the last call has counted. The student's clock may be running. */
  is_unsure?: boolean
}

const boardRowSchema = z.object({
  first_name: text,
  avatar: avatarFieldSchema,
  rank: atLeastOne,
  correct: count,
  seconds: z.number(),
  is_self: off,
})

export const challengeBoardSchema = z.object({
  day: text,
  items: z.array(boardRowSchema.extend({ presence_id: text })).default([]),
  total: counted,
  self_rank: intOrNull,
  prizes: z.array(count).default([0, 0, 0]),
  /** Fewer correct answers win no prize. */
  min_correct: counted,
  ends_at: text,
  yesterday: z.array(boardRowSchema.extend({ prize: counted })).default([]),
})
export type ChallengeBoard = z.infer<typeof challengeBoardSchema>

export const challengeBoardQueryKey = [...challengeQueryKey, 'board'] as const

/** Notes how far the device's clock is off, so that the play screen shows the time that the server counts. */
export function withClockSkew(state: z.infer<typeof challengeStateSchema>, now = Date.now()): ChallengeState {
  return { ...state, skew_ms: Date.parse(state.server_time ?? '') - now || 0 }
}

export const fetchChallengeState = async () => withClockSkew(await readRoom(challengeStateSchema, 'challenge'))

/** For the two calls below. Whoever gets no answer reads the challenge again, which tells whether the call has counted. */
const timeoutMs = 10_000

export const startChallenge = async () =>
  withClockSkew(challengeStateSchema.parse(await sendRoom('POST', 'challenge/start', {}, timeoutMs)))

const answerReplySchema = z.object({ question: quizQuestionSchema, state: challengeStateSchema })

export async function answerChallengeQuestion({ id, response }: { id: string; response: QuizResponse }) {
  const body = { question_id: id, response }
  const reply = answerReplySchema.parse(await sendRoom('POST', 'challenge/answers', body, timeoutMs))
  return { question: reply.question, state: withClockSkew(reply.state) }
}

export const fetchChallengeBoard = () => readRoom(challengeBoardSchema, 'challenge/board')

/** Caches the state that a call returned. A fetch that is still running may be older, so it is cancelled first. */
export async function storeChallengeState(cache: QueryClient, state: ChallengeState) {
  await cache.cancelQueries({ queryKey: challengeQueryKey, exact: true })
  cache.setQueryData(challengeQueryKey, state)
  if (state.finished) void cache.invalidateQueries({ queryKey: challengeBoardQueryKey })
}
