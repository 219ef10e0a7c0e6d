import type { QuizQuestion, QuizResponse } from './quizRecords'

/** Returns the words of a chosen or correct answer, or '' where the kind has no single one. */
export function quizAnswerLabel(
  { type, payload }: Pick<QuizQuestion, 'type' | 'payload'>,
  answer: Pick<QuizResponse, 'index' | 'value'> | null | undefined,
) {
  if (type === 'true_false') return answer?.value === true ? 'درست' : answer?.value === false ? 'غلط' : ''
  return typeof answer?.index === 'number' ? (payload.options?.[answer.index] ?? '') : ''
}
