import { type AnswerTrap, checkAnswer, type ExpectedAnswer } from '@/zerivu/cards/checker/checkAnswer'
import { slashToPoint } from '@/zerivu/cards/checker/otherReadings'
import { latexToPlain } from '@/zerivu/cards/checker/plainMath'
import { splitNumberUnit } from '@/zerivu/cards/checker/units'
import { refuse } from '../core/refusal'

interface Judgement {
  verdict: 'right' | 'wrong'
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
  throw refuse(422, 'ANSWER_NOT_READ', 'الان نتونستم بررسیش کنم.')
}

/** Many write "1/5 N" for 1.5 N. A fraction without a unit stays one. */
function isDecimalMeant(expected: ExpectedAnswer, answer: string) {
  const plain = latexToPlain(answer)
  const hasUnit = splitNumberUnit(plain).unitText !== ''
  return expected.kind === 'number' && hasUnit && checkAnswer(expected, slashToPoint(plain)).verdict === 'right'
}
