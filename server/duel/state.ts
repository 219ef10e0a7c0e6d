import type { DuelReaction, DuelSummary } from '@/duel/data/duelRecords'
import type { QuizResponse } from '@/quiz/quizRecords'
import type { BankQuestion } from '../questions/questionBank'

declare module '../core/state' {
  interface ServerState {
    duel: {
      duels: Record<string, Duel>
      /** How long the tutor takes to write questions, and a simulated student to play a turn. */
      pace: DuelPace
    }
  }
  interface Account {
    duel: {
      code: string
      /** Whose invitations the student doesn't want. */
      blocks: { id: string; presence_id: string; first_name: string }[]
    }
  }
}

type SecondsRange = [from: number, to: number]

export interface DuelPace {
  writing: SecondsRange
  /** Null for opponents who let their turns run out. */
  opponent: SecondsRange | null
}

export interface Duel {
  id: string
  origin: 'random' | 'room' | 'code' | 'friend'
  status: DuelSummary['status']
  book: { id: number; label: string; scope: string }
  /** Nine, with their keys. */
  questions: BankQuestion[]
  /** The challenger first. */
  sides: [DuelSide, DuelSide]
  /** Counts the turns that are over. */
  turn: number
  deadline: number
  /** When the simulated student whose turn it is will play it. */
  plays_at: number | null
  /** The invited student has begun to play. */
  accepted: boolean
  /** What the challenger paid. */
  price: number
  created_at: number
  finished_at: number | null
  forfeit: DuelSide['place'] | null
}

export interface DuelSide {
  place: 0 | 1
  presence_id: string
  /** The id of the account; null for a simulated student. */
  account: string | null
  /** In the order of the questions. */
  answers: KeptAnswer[]
  /** When the question after the answered ones was dealt. */
  dealt_at: number | null
  reaction: DuelReaction | null
  /** What the duel brought. */
  afarin: number
}

export interface KeptAnswer {
  response: QuizResponse | null
  correct: boolean
  points: number
  timedOut: boolean
}
