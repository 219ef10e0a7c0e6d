import { toPersianDigits } from '@/core/format/persian'
import { quizAnswerLabel } from '@/quiz/quizAnswerLabel'
import type { QuizQuestion } from '@/quiz/quizRecords'
import type { ChallengeBoard, ChallengeState } from '../data/challenge'

type ChallengePhase = 'preparing' | 'intro' | 'play' | 'done'

/**
 * Returns null when this student has no challenge. While `isHeld`, the questions stay on the screen although the last one
 * is answered, so that the student sees how it was graded.
 */
export function challengePhase(
  { status, started, finished }: Pick<ChallengeState, 'status' | 'started' | 'finished'>,
  isHeld: boolean,
): ChallengePhase | null {
  if (status === 'preparing') return 'preparing'
  if (status !== 'ready') return null
  if (finished && !isHeld) return 'done'
  return started ? 'play' : 'intro'
}

export function challengeTitle({ count, book_label }: Pick<ChallengeState, 'count' | 'book_label'>) {
  const title = `چالش امروز: ${toPersianDigits(count || 5)} سؤال`
  return book_label ? `${title} ${book_label}` : title
}

export function challengeSubtitle(
  phase: ChallengePhase,
  { result, prizes }: Pick<ChallengeState, 'result' | 'prizes'>,
) {
  if (phase === 'preparing') return 'dazo داره سؤال‌های امروز رو می‌نویسه…'
  if (phase === 'play') return 'در حال جواب دادن'
  if (phase === 'done' && result) {
    const score = `${result.correct} از ${result.total} درست`
    if (!result.rank) return toPersianDigits(score)
    const place = `${score}، نفر ${result.rank}`
    return toPersianDigits(result.players > 0 ? `${place} از ${result.players}` : place)
  }
  const best = Math.max(0, ...prizes)
  return best ? `یه بار، با زمان؛ جایزه تا ${toPersianDigits(best)} آفرین` : 'یه بار، با زمان'
}

/** What the student asks the tutor about a question of the challenge. */
export function challengeWhyDraft(question: Pick<QuizQuestion, 'type' | 'payload' | 'prompt' | 'answer'>) {
  const { prompt, answer } = question
  const correct = quizAnswerLabel(question, answer?.correctAnswer)
  const given = answer?.correct ? '' : quizAnswerLabel(question, answer?.response)
  return [
    `تو چالش امروز اتاق این سؤال بود: «${prompt}»`,
    correct && `جواب درست «${correct}» بود${given && ` ولی من «${given}» رو زدم`}.`,
    'چرا؟ برام توضیح بده.',
  ]
    .filter(Boolean)
    .join('\n')
}

/** What the place of this row would bring at midnight, by the rules of the footnote below. */
export function challengePrize(
  { prizes, min_correct }: Pick<ChallengeBoard, 'prizes' | 'min_correct'>,
  { rank, correct, is_self }: Pick<ChallengeBoard['items'][number], 'rank' | 'correct' | 'is_self'>,
  isHidden: boolean,
) {
  if (correct < min_correct || (is_self && isHidden)) return 0
  return prizes.slice(0, 3)[rank - 1] ?? 0
}

/** The footnote of the table. `isHidden` is true for a student who isn't shown to the others. */
export function challengeRulesText(
  { prizes, min_correct }: { prizes: number[]; min_correct: number },
  isHidden: boolean,
) {
  const least = min_correct > 0 ? ` (دست‌کم ${toPersianDigits(min_correct)} درست)` : ''
  const rules = prizes.some(prize => prize > 0)
    ? `بیشترین جواب درست، بعد کمترین زمان. نیمه‌شب نفر اول تا سوم آفرین می‌گیرن${least}.`
    : 'بیشترین جواب درست، بعد کمترین زمان.'
  return isHidden ? `${rules} تو جمع نیستی: فقط خودت جات رو می‌بینی و جایزه نمی‌گیری.` : rules
}
