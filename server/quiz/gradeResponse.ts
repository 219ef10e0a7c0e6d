import type { QuizAnswer, QuizResponse } from '@/quiz/quizRecords'
import { parseAnswerKey } from '@/zerivu/cards/checker/checkAnswer'
import { judgeAnswerByWords } from '../answers/judge'
import { searchTerms } from '../library/searchTerms'
import type { BankQuestion } from '../questions/questionBank'

type Grade = Omit<QuizAnswer, 'afarin' | 'capped'>

const share = (parts: boolean[]) => parts.filter(Boolean).length / parts.length

/** «نمی‌دونم» leads on to the next question. */
const givingUp = /^(?:نمی[\s\u200c]*د(?:و|ا)نم|بلد نیستم|[?؟]+)[.!\s]*$/

/** Returns null for a response that doesn't answer this kind of question. */
export function gradeResponse(question: BankQuestion, response: QuizResponse): Grade | null {
  const { explanation } = question
  const graded = (score: number, correctAnswer: QuizAnswer['correctAnswer'], more: Partial<Grade> = {}): Grade => {
    const rounded = Math.round(100 * score) / 100
    return { correct: score === 1, score: rounded, response, correctAnswer, explanation, ...more }
  }

  switch (question.type) {
    case 'mcq': {
      const { index } = response
      if (typeof index !== 'number' || !(index in question.payload.options)) return null
      return graded(index === question.correctAnswer.index ? 1 : 0, question.correctAnswer)
    }
    case 'true_false': {
      if (typeof response.value !== 'boolean') return null
      return graded(response.value === question.correctAnswer.value ? 1 : 0, question.correctAnswer)
    }
    case 'fill_blank': {
      const { blanks } = question.correctAnswer
      const given = response.blanks
      if (given?.length !== blanks.length) return null
      const parts = blanks.map((word, index) => given[index] === word)
      return graded(share(parts), question.correctAnswer, { parts })
    }
    case 'matching': {
      const { right } = question.payload
      const partners = new Map(response.pairs)
      if (partners.size !== question.payload.left.length) return null
      // Two terms may read the same, and then either is right.
      const parts = question.correctAnswer.pairs.map(([term, partner]) => right[partners.get(term)!] === right[partner])
      return graded(share(parts), question.correctAnswer)
    }
    case 'ordering': {
      const { order } = question.correctAnswer
      const given = response.order
      if (given?.length !== order.length || new Set(given).size !== order.length) return null
      const { items } = question.payload
      const parts = order.map((item, place) => items[given[place]!] === items[item])
      return graded(share(parts), question.correctAnswer, { parts })
    }
    case 'essay':
      return gradeEssay(question.correctAnswer.rubric, response, graded)
    case 'problem': {
      const text = response.text?.trim()
      const expected = parseAnswerKey(question.correctAnswer.answer)
      if (!text || !expected) return null
      if (givingUp.test(text)) return graded(0, question.correctAnswer)
      const { verdict, slip } = judgeAnswerByWords(expected, text, [])
      return graded(verdict === 'right' ? 1 : 0, question.correctAnswer, { slip })
    }
  }
}

/**
 * A point is met when the text holds half of its words. A photo can't be read here; it stands for every second point, so
 * that its answer can be seen graded.
 */
function gradeEssay(
  rubric: string[],
  { text = '', image }: QuizResponse,
  graded: (score: number, correctAnswer: null, more: Partial<Grade>) => Grade,
) {
  if (!image && text.trim().length < 3) return null
  const words = new Set(searchTerms(text))
  const checks = rubric.map((point, index) => {
    const terms = searchTerms(point)
    const found = terms.filter(term => words.has(term)).length
    return { text: point, met: found >= terms.length / 2 || (image !== undefined && index % 2 === 0) }
  })
  const response = { text, ...(image && { photo: true }) }
  return graded(share(checks.map(({ met }) => met)), null, { checks, response })
}
