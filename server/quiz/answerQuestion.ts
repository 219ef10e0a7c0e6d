import type { QuizAnswer, QuizResponse } from '@/quiz/quizRecords'
import { Refusal } from '../core/refusal'
import type { ApiServer } from '../core/server'
import type { Account } from '../core/state'
import { costs, ruleOf } from '../economy/rules'
import { gradeResponse } from './gradeResponse'
import type { KeptQuiz } from './state'

export function findQuiz({ quiz }: Account, id: string) {
  const found = quiz.quizzes.find(one => one.id === id)
  if (!found) throw new Refusal(404, 'NOT_FOUND')
  return found
}

interface Outcome {
  answer: QuizAnswer
  /** The velmor that the grading cost. */
  charged: number
  /** The reward for a quiz without a mistake, given with its last answer. */
  perfect: ReturnType<ApiServer['ledger']['grant']>
}

/** Grades a question once; sending it again returns the first grade. Returns null when the student can't pay for it. */
export function answerQuestion(
  server: ApiServer,
  student: Account,
  quiz: KeptQuiz,
  { questionId, response }: { questionId: string; response: QuizResponse },
): Outcome | null {
  const { ledger, clock } = server
  const question = quiz.questions.find(({ id }) => id === questionId)
  if (!question) throw new Refusal(404, 'NOT_FOUND')
  if (question.graded) return { answer: question.graded, charged: 0, perfect: null }
  const grade = gradeResponse(question, response)
  if (!grade) throw new Refusal(422, 'INVALID_REQUEST')

  const event = `${quiz.id}:${questionId}`
  const price = question.type === 'essay' ? costs.essay_grade : 0
  if (price && !ledger.charge(student, { action: 'essay_grade', price }, event)) return null

  // An essay earns by its points, any other question only when it is fully right.
  const isEssay = question.type === 'essay'
  const amount = isEssay ? Math.round(ruleOf('essay').amount * grade.score) : ruleOf(quiz.rule).amount
  const earns = isEssay ? amount > 0 : grade.correct
  const reward = earns ? ledger.grant(student, isEssay ? 'essay' : quiz.rule, event, { amount }) : null
  const answer = { ...grade, afarin: reward?.amount ?? 0, capped: reward?.capped ?? false }
  question.graded = answer

  const isFinished = quiz.questions.every(({ graded }) => graded)
  if (isFinished) quiz.finishedAt = clock.now()
  const isPerfect = isFinished && quiz.questions.length > 1 && quiz.questions.every(({ graded }) => graded?.correct)
  const perfect = isPerfect && !quiz.retryOf ? ledger.grant(student, 'quiz_perfect', quiz.id) : null
  if (perfect) quiz.bonus = perfect.amount
  return { answer, charged: price, perfect }
}
