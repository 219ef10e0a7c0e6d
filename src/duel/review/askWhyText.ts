import { joinParts } from '@/core/format/lines'

interface AskedQuestion {
  prompt: string
  /** '' where it can't be told in a few words. */
  correct: string
  /** What the student chose, or ''. */
  mine: string
}

/** The question to the tutor about a question of a duel. */
export function askWhyText({ prompt, correct, mine }: AskedQuestion) {
  const parts = [
    `تو دوئل این سؤال رو داشتم: «${prompt}»`,
    correct && `جواب درست «${correct}» بود`,
    mine && mine !== correct && `من «${mine}» رو زدم`,
  ]
  return `${joinParts(parts, '؛ ')}. چرا؟ از روی کتاب برام توضیح بده.`
}
