import type { BankQuestion } from '../questions/questionBank'
import type { KeptQuiz } from '../quiz/state'

declare module '../core/state' {
  interface ServerState {
    /** Those of today and yesterday. */
    challenge: { days: ChallengeDay[] }
  }
  interface Account {
    /** What the student played today and yesterday. */
    challenge: { plays: Play[] }
  }
}

/** The challenge that the students of one grade get on one day. */
export interface ChallengeDay {
  /** The midnight that began the day. */
  midnight: number
  grade_id: number
  /** When a student first asked for it, which is when the tutor began to write. */
  asked_at: number
  book_label: string
  chapter_label: string | null
  questions: BankQuestion[]
  /** The best three of a day that is over. Null until then. */
  winners: { presence_id: string; correct: number; seconds: number; prize: number }[] | null
}

export interface Play {
  midnight: number
  grade_id: number
  started_at: number
  finished_at: number | null
  questions: KeptQuiz['questions']
}
