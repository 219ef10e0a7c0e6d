/*
 * Builds the student's message line by line from a quiz question, leaving out the lines whose data
 * is missing, and joins them with line breaks.
 */
import { toPersianDigits } from '@/core/format/persian'
import { quizAnswerLabel } from '@/quiz/quizAnswerLabel'
import type { QuizQuestion } from '@/quiz/quizRecords'

/** Returns the question that asks the tutor to explain one of a quiz, with the student's mistake. */
export function explainQuizQuestion(question: QuizQuestion) {
  const { type, prompt, payload, answer, citation } = question
  const lines = [`این سؤال آزمونک رو بیشتر برام توضیح بده: «${prompt}»`]
  if (type === 'mcq' && payload.options?.length) {
    const options = payload.options.map((option, index) => `${toPersianDigits(index + 1)}) ${option}`)
    lines.push(`گزینه‌ها: ${options.join('، ')}`)
  }
  const correct = quizAnswerLabel(question, answer?.correctAnswer)
  const given = quizAnswerLabel(question, answer?.response)
  // Asking why makes sense only for a wrong answer. If the labels are equal, or there is none for
  // the given answer, only the right one is named; without a right one, neither line is added.
  if (correct && given && correct !== given) {
    lines.push(`جواب درست «${correct}» بود ولی من «${given}» رو زدم؛ چرا؟`)
  } else if (correct) {
    lines.push(`جواب درست «${correct}» بود.`)
  }
  if (citation?.page) lines.push(`(از صفحهٔ ${toPersianDigits(citation.page)} کتاب)`)
  return lines.join('\n')
}
