import { answerWords, changesAmount } from '@/zerivu/cards/checker/answerWords'
import { type AnswerTrap, checkAnswer, type ExpectedAnswer } from '@/zerivu/cards/checker/checkAnswer'
import { slashToPoint } from '@/zerivu/cards/checker/otherReadings'
import { latexToPlain } from '@/zerivu/cards/checker/plainMath'
import { refuse } from '../core/refusal'

interface Judgement {
  verdict: 'right' | 'partial' | 'wrong'
  feedback: string
  /** Names the error in a few words. */
  slip?: string
}

/**
 * Judges an answer that the device could not. The real judge understands sentences. This one only knows the words of the
 * key, so it refuses an answer with any other word: it may be right.
 */
export function judgeAnswerByWords(expected: ExpectedAnswer, answer: string, traps: AnswerTrap[]): Judgement {
  const { verdict, trap } = checkAnswer(expected, answer, traps)
  if (trap) return { verdict: 'wrong', feedback: trap.why, slip: trap.why }
  if (verdict === 'right' || isDecimalMeant(expected, answer)) {
    return { verdict: 'right', feedback: 'جوابت با جواب مسئله یکیه.' }
  }
  if (verdict !== 'unreadable') {
    return { verdict: 'wrong', feedback: 'این رو با جواب مسئله یکی نمی‌بینم. قدم‌هات رو یه بار دیگه مرور کن.' }
  }
  if (expected.kind === 'text' && isPartOf(expected.options, answer)) {
    return { verdict: 'partial', feedback: 'بخشی از جواب توش هست، ولی کامل و دقیق نیست.', slip: 'جواب ناقص' }
  }
  throw refuse(422, 'ANSWER_NOT_READ', 'الان نتونستم بررسیش کنم.')
}

/** Many write "1/5 N" for 1.5 N. A fraction without a unit stays one. */
const isDecimalMeant = (expected: ExpectedAnswer, answer: string) =>
  expected.kind === 'number' &&
  !/^\s*[\d/]+\s*$/.test(latexToPlain(answer)) &&
  checkAnswer(expected, slashToPoint(latexToPlain(answer))).verdict === 'right'

function isPartOf(options: readonly string[], answer: string) {
  const given = answerWords(latexToPlain(answer))
  const isKnown = (option: string) => {
    const words = answerWords(latexToPlain(option))
    return given.length < words.length && given.every(word => words.includes(word))
  }
  return !changesAmount(answer) && options.some(isKnown)
}
