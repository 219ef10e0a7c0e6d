import { z } from 'zod'
import { readStored, removeStored, storedKeys, writeStored } from '@/core/storage/localStore'
import { dayMs } from '@/core/time/durations'
import { type QuizResponse, quizResponseSchema } from '@/quiz/quizRecords'
import { type DuelDetail, type DuelTurn, duelTurnSchema } from '../data/duelRecords'
import { openQuestionPrefix } from './openQuestionPrefix'
import { moveClock, type QuestionClock } from './questionClock'

// A question's time runs on while the page is reloaded or closed. So the open question is kept on the device, with what
// the student tapped, until the server has its answer.

const keyOf = (duelId: string) => openQuestionPrefix + duelId

const openSchema = z.object({
  turn: duelTurnSchema,
  /** By the device's clock, because that of the page begins anew with each page. */
  clock: z.object({ shownAt: z.number(), endsAt: z.number(), overAt: z.number() }),
  tapped: quizResponseSchema.nullable(),
})

const readOpen = (duelId: string) => readStored(keyOf(duelId), openSchema)

export const keepOpenQuestion = (duelId: string, turn: DuelTurn, clock: QuestionClock) =>
  writeStored(keyOf(duelId), { turn, clock: moveClock(clock, Date.now() - performance.now()), tapped: null })

/** Returns null if the student has left no question open, or if another device has answered it. */
export function readOpenQuestion({ id, status, myTurn, questions }: DuelDetail) {
  const open = status === 'active' && myTurn ? readOpen(id) : null
  if (!open || questions.some(({ question, me }) => me && question?.id === open.turn.question?.id)) return null
  const clock = moveClock(open.clock, performance.now() - Date.now())
  return { ...open, clock: { ...clock, shownAt: performance.now() } }
}

/** Does nothing if another question is open by now. */
export function forgetOpenQuestion(duelId: string, questionId: string) {
  if (readOpen(duelId)?.turn.question?.id === questionId) removeStored(keyOf(duelId))
}

export function keepTapped(duelId: string, questionId: string, tapped: QuizResponse) {
  const open = readOpen(duelId)
  if (open?.turn.question?.id === questionId) writeStored(keyOf(duelId), { ...open, tapped })
}

/** Forgets questions whose turns are over by now, such as those of duels that have gone on elsewhere. */
export function forgetOldQuestions() {
  for (const key of storedKeys(openQuestionPrefix)) {
    const endedAt = readStored(key, openSchema)?.clock.overAt ?? 0
    if (Date.now() - endedAt > 2 * dayMs) removeStored(key)
  }
}

/** Returns the answers that the student has tapped and the server may not have, of all duels. */
export const readTapped = () =>
  storedKeys(openQuestionPrefix).flatMap(key => {
    const open = readStored(key, openSchema)
    const questionId = open?.turn.question?.id
    return open?.tapped && questionId
      ? [{ duelId: key.slice(openQuestionPrefix.length), questionId, response: open.tapped, overAt: open.clock.overAt }]
      : []
  })
