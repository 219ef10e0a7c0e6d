import { duelReactions } from '@/duel/data/duelRecords'
import type { QuizResponse } from '@/quiz/quizRecords'
import { createRandom, type Random } from '../core/random'
import type { BankQuestion } from '../questions/questionBank'
import { currentTurn, pointsFor } from './rules'
import type { Duel, KeptAnswer } from './state'

// A simulated student knows about two answers in three, and now and then lets the time run out.

const neverAnswered: KeptAnswer = { response: null, correct: false, points: 0, timedOut: true }

function answerTo({ type, payload, correctAnswer }: BankQuestion, random: Random): KeptAnswer {
  const luck = random(1, 100)
  if (luck > 94 || (type !== 'mcq' && type !== 'true_false')) return neverAnswered
  const correct = luck <= 65
  const slip = correct ? 0 : 1
  const response: QuizResponse =
    type === 'mcq'
      ? { index: (correctAnswer.index + slip * random(1, payload.options.length - 1)) % payload.options.length }
      : { value: correctAnswer.value === correct }
  return { response, correct, points: correct ? pointsFor(random(20, 85) / 100) : 0, timedOut: false }
}

/** Plays the whole turn, the same way each time. */
export function playTurn(duel: Duel) {
  const { place, until } = currentTurn(duel)!
  const side = duel.sides[place]
  const random = createRandom(`${duel.id} plays ${duel.turn}`)
  const open = duel.questions.slice(side.answers.length, until)
  side.answers.push(...open.map(question => answerTo(question, random)))
  side.reaction = random(0, 2) === 0 ? side.reaction : (duelReactions[random(0, duelReactions.length - 1)] ?? null)
  if (place === 1) duel.accepted = true
}
