import type { QuizAnswer } from './quizRecords'

export type QuizVerdict = 'ok' | 'part' | 'no'

/** Returns null for a question that is not graded yet. */
export function quizVerdict(answer: Pick<QuizAnswer, 'correct' | 'score'> | null | undefined): QuizVerdict | null {
  if (!answer) return null
  if (answer.correct) return 'ok'
  return answer.score > 0 ? 'part' : 'no'
}
