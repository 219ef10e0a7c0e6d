import type { QuizAnswer } from '@/quiz/quizRecords'
import type { Rule } from '../economy/rules'
import type { BankQuestion } from '../questions/questionBank'

declare module '../core/state' {
  interface Account {
    quiz: { quizzes: KeptQuiz[]; rounds: RoundQuiz[] }
  }
}

export interface KeptQuiz {
  id: string
  /** With their answer keys, which stay here until a question is graded. */
  questions: (BankQuestion & { graded: QuizAnswer | null })[]
  scopeLabel: string
  /** The rule that rewards a right answer. */
  rule: Rule
  retryOf: string | null
  startedAt: number
  finishedAt: number | null
  /** Afarin for a quiz without a mistake. */
  bonus: number
}

/** What one focus round got: the free quiz after it, or the question in its break. */
export interface RoundQuiz {
  kind: 'free' | 'break'
  sessionId: string
  askedAt: number
  /** Absent until the student starts the quiz. */
  quizId?: string
}
