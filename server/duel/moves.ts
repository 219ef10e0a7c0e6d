import type { DuelAnswerReply, DuelTurn } from '@/duel/data/duelRecords'
import type { QuizResponse } from '@/quiz/quizRecords'
import { Refusal } from '../core/refusal'
import type { ApiServer } from '../core/server'
import type { BankQuestion } from '../questions/questionBank'
import { gradeResponse } from '../quiz/gradeResponse'
import { answerView, duelDetail, questionView } from './duelViews'
import { otherSide } from './players'
import { clockAt, currentTurn, pointsFor, roundLength, roundOf, secondsFor } from './rules'
import type { Duel, DuelSide, KeptAnswer } from './state'
import { endTurnWhenPlayed, raisePlay } from './turns'

const secondsOf = ({ type }: BankQuestion) => (type === 'true_false' ? secondsFor.true_false : secondsFor.mcq)
const timeOut: KeptAnswer = { response: null, correct: false, points: 0, timedOut: true }

function keepAnswer(server: ApiServer, duel: Duel, side: DuelSide, answer: KeptAnswer) {
  side.answers.push(answer)
  side.dealt_at = null
  endTurnWhenPlayed(server, duel, server.clock.now())
  raisePlay(server, duel)
}

/**
 * Deals the next question and starts its clock. One that is open comes again, with the time that is left. If it ran out
 * while the student was away, it counts as timed out and the next one is dealt.
 */
export function dealQuestion(server: ApiServer, duel: Duel, side: DuelSide): DuelTurn {
  const now = server.clock.now()
  while (duel.status === 'active' && currentTurn(duel)?.place === side.place) {
    if (side.place === 1) duel.accepted = true
    const index = side.answers.length
    const question = duel.questions[index]!
    const seconds = secondsOf(question)
    side.dealt_at ??= now
    const { remaining, isOver } = clockAt(side.dealt_at, seconds, now)
    if (isOver) {
      keepAnswer(server, duel, side, timeOut)
      continue
    }
    return {
      done: false,
      question: questionView(question),
      round: roundOf(index),
      index: 1 + (index % roundLength),
      count: roundLength,
      seconds,
      remaining,
      deadline: server.clock.iso(side.dealt_at + 1000 * seconds),
      duel: null,
    }
  }
  return { done: true, question: null, duel: duelDetail(server, duel, side) }
}

function grade(server: ApiServer, question: BankQuestion, dealtAt: number, response: QuizResponse | null): KeptAnswer {
  if (!response) return timeOut
  const given = gradeResponse(question, response)
  if (!given) throw new Refusal(422, 'INVALID_REQUEST')
  const seconds = secondsOf(question)
  const { remaining, isOver } = clockAt(dealtAt, seconds, server.clock.now())
  if (isOver) return { ...timeOut, response }
  const { correct } = given
  return { response, correct, points: correct ? pointsFor(remaining / seconds) : 0, timedOut: false }
}

/** The server's clock decides. An answer that comes again, because its reply was lost, gets the same reply. */
export function answerQuestion(
  server: ApiServer,
  duel: Duel,
  side: DuelSide,
  { questionId, response }: { questionId: string; response: QuizResponse | null },
): DuelAnswerReply {
  const index = duel.questions.findIndex(({ id }) => id === questionId)
  const question = duel.questions[index]
  const isOpen = index === side.answers.length && side.dealt_at !== null
  if (!question || (index >= side.answers.length && !isOpen)) throw new Refusal(409, 'NOT_DEALT')
  // Where the whole turn ran out under the question, nothing is kept any more, but the student must get away from it.
  if (isOpen && duel.status === 'active') {
    keepAnswer(server, duel, side, grade(server, question, side.dealt_at!, response))
  }
  const answer = side.answers[index] ?? timeOut
  return {
    question: questionView(question, answer),
    points: answer.points,
    timedOut: answer.timedOut,
    opponent: answerView(otherSide(duel, side).answers[index]),
    duel: duelDetail(server, duel, side),
  }
}
