import type { RewardItem } from '@/core/session/records'
import { applyRewards } from '@/economy/rewards'
import type { QuizAnswer } from '@/quiz/quizRecords'
import { playQuizFeedback } from '@/quiz/quizSounds'
import { quizVerdict } from '@/quiz/quizVerdict'

interface Reply {
  question: { answer: QuizAnswer }
  rewards?: RewardItem[] | null
  afarinBalance?: number | null
}

/** Lets the student hear and feel the grade, and passes its rewards on. `sentAt` is when the answer was sent. */
export function takeGrade(
  { question: { answer }, rewards, afarinBalance }: Reply,
  source: Pick<RewardItem, 'rule' | 'label'>,
  sentAt: number,
) {
  playQuizFeedback(quizVerdict(answer))
  const { afarin: amount, capped } = answer
  // An answer that earned nothing because the day's limit is reached is passed on too, so that the student is told.
  const own: RewardItem[] =
    amount > 0 || capped ? [{ ...source, kind: 'quiz', amount, capped, currency: 'afarin' }] : []
  applyRewards([...own, ...(rewards ?? [])], afarinBalance, sentAt)
}
