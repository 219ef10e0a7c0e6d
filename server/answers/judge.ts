import { answerWords } from '@/zerivu/cards/checker/answerWords'
import { type AnswerTrap, checkAnswer, parseAnswerKey } from '@/zerivu/cards/checker/checkAnswer'
import { closeEnough, constantValue } from '@/zerivu/cards/checker/expression'
import { readingsOf } from '@/zerivu/cards/checker/otherReadings'
import { latexToPlain } from '@/zerivu/cards/checker/plainMath'
import { splitNumberUnit } from '@/zerivu/cards/checker/units'

interface Judgement {
  verdict: 'right' | 'partial' | 'wrong'
  feedback: string
  /** Names the error in a few words. */
  slip?: string
}

/**
 * Judges an answer that the device could not. The real judge understands sentences. This one only looks for the words of
 * the key, in whatever order, so it never claims to know more than that. Returns null for a problem without a key.
 */
export function judgeAnswerByWords(key: string, answer: string, traps: AnswerTrap[]): Judgement | null {
  const expected = parseAnswerKey(key)
  if (!expected) return null
  const { verdict, trap } = checkAnswer(expected, answer, traps)
  const isMeant = (text: string) => checkAnswer(expected, text, []).verdict === 'right'
  if (trap) return { verdict: 'wrong', feedback: trap.why, slip: trap.why }
  if (verdict === 'right' || readingsOf(latexToPlain(answer), true).some(({ text }) => isMeant(text))) {
    return { verdict: 'right', feedback: 'جوابت با جواب مسئله یکیه.' }
  }
  if (expected.kind === 'number') return judgeNumber(expected.value, answer)
  if (expected.kind !== 'text') return noMatch

  const given = answerWords(latexToPlain(answer))
  const shares = expected.options.map(option => {
    const words = answerWords(latexToPlain(option)).filter(word => word.length > 2)
    return words.filter(word => given.some(other => other.startsWith(word))).length / (words.length || 1)
  })
  const share = Math.max(...shares)
  if (share === 0) return noMatch
  return { verdict: 'partial', feedback: 'بخشی از جواب توش هست، ولی کامل و دقیق نیست.', slip: 'جواب ناقص' }
}

const noMatch: Judgement = {
  verdict: 'wrong',
  feedback: 'این رو با جواب مسئله یکی نمی‌بینم. قدم‌هات رو یه بار دیگه مرور کن.',
}

function judgeNumber(value: number, answer: string): Judgement {
  const { number, unitText } = splitNumberUnit(latexToPlain(answer))
  const isNear = !unitText && closeEnough(constantValue(number), value, 0.01)
  if (!isNear) return noMatch
  return {
    verdict: 'wrong',
    feedback: 'خیلی نزدیکه، ولی دقیق نیست. حسابت رو یه بار دیگه نگاه کن.',
    slip: 'خطای محاسبه',
  }
}
