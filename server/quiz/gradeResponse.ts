/*
 * Compares a student's response with the key of a question and gives a score from 0 to 1, with the
 * explanation and, for some kinds, the result of each part. `gradeResponse` picks the rule by the
 * question's kind, and the rules finish through its inner `graded`, which builds the common
 * record. A response of the wrong shape gives null, which is not the same as a wrong answer:
 * `answerQuestion` refuses it and the question stays open. Nothing is stored or charged here.
 */
import type { QuizAnswer, QuizResponse } from '@/quiz/quizRecords'
import { parseAnswerKey } from '@/zerivu/cards/checker/checkAnswer'
import { judgeAnswerByWords } from '../answers/judge'
import { phrases, plainWords } from '../library/plainWords'
import { searchTerms } from '../library/searchTerms'
import type { BankQuestion } from '../questions/questionBank'

/**
 * The two omitted fields depend on the reward, which `answerQuestion` adds after grading.
 */
type Grade = Omit<QuizAnswer, 'afarin' | 'capped'>

/**
 * Needs at least one part, as an empty list would give NaN.
 */
const share = (parts: boolean[]) => parts.filter(Boolean).length / parts.length

const givingUp = phrases(`
  نمیدون، نمیدان، نمیتون، نمیتوان، نمیفهم، نمیخوا، ندونست، نتونست، نفهمید، نخوند، نمیشه، نشد، بلد نیست/نبود، یادم نیست/نمی/رفت، هیچ،
  ول/ولش/رد/ردش کن/کنیم، رد شو، حل/حلش نکرد، بی خیال، خسته، خستم، گیر کرد، بعدی، بگذر، سخته، حال ندار، حوصله، حوصلم، تسلیم، جواب … بگو/چی/نشون،
  نظری/ایده‌ای ندار، نه!، نچ!، پاس!، کمک!`)
/**
 * The letter checks on both sides keep «سه» from being found inside «مدرسه».
 */
const anyNumber = /\d|(?<!\p{L})(صفر|یک|دو|سه|چهار|پنج|شش|هفت|هشت|ده|صد|هزار|نیم|نصف)(?!\p{L})/u

/** «بلد نبودم» and «ولش کن» lead on to the next question. «هیچی» may also be the right answer. */
function givesUp(text: string, key: string) {
  const plain = plainWords(text)
  // With a key of 0, «هیچ» is passed on to be judged instead of counting as giving up.
  const isZero = /^\W*0\W*$/.test(key) && plain.includes('هیچ')
  return /^[\s.!?؟…]+$/.test(text) || (givingUp.test(plain) && !anyNumber.test(plain) && !isZero)
}

/** Returns null for a response that doesn't answer this kind of question. */
export function gradeResponse(question: BankQuestion, response: QuizResponse): Grade | null {
  const { explanation } = question
  const graded = (score: number, correctAnswer: QuizAnswer['correctAnswer'], more: Partial<Grade> = {}): Grade => {
    // `correct` looks at the unrounded score, so 0.997 is stored as 1 but is not fully right.
    const rounded = Math.round(100 * score) / 100
    return { correct: score === 1, score: rounded, response, correctAnswer, explanation, ...more }
  }

  switch (question.type) {
    case 'mcq': {
      const { index } = response
      // An index outside the options is refused, not graded as wrong.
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
      // The map keeps one partner for each term, so a term sent twice leaves another one out and
      // the size falls short.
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
      // Compares the words, so two items that read the same may change places. For the order 2, 0,
      // 1 the response 2, 1, 0 has one of three places right and scores 0.33.
      const parts = order.map((item, place) => items[given[place]!] === items[item])
      return graded(share(parts), question.correctAnswer, { parts })
    }
    case 'essay':
      return gradeEssay(question.correctAnswer.rubric, response, graded)
    case 'problem': {
      const text = response.text?.trim()
      const expected = parseAnswerKey(question.correctAnswer.answer)
      if (!text || !expected) return null
      // Must come before the judging, which throws on words that it can't read as an answer.
      if (givesUp(text, question.correctAnswer.answer)) return graded(0, question.correctAnswer)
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
    // Half is enough: two of three terms meet a point, one of three doesn't. With a photo, the
    // first, third and fifth points are met whatever the text says.
    return { text: point, met: found >= terms.length / 2 || (image !== undefined && index % 2 === 0) }
  })
  // Replaces the response in the grade, so the kept answer notes that there was a photo without
  // holding the image.
  const response = { text, ...(image && { photo: true }) }
  return graded(share(checks.map(({ met }) => met)), null, { checks, response })
}
