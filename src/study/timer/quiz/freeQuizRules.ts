import type { FreeFocusQuiz } from '../../data/afterRound/freeFocusQuiz'

export type FreeQuizLoad = 'ready' | 'loading' | 'failed'

interface DecisionInput {
  /** Whether free quizzes exist for this student. */
  on: boolean
  offerShown: boolean
  hasBook: boolean
  online: boolean
  load: FreeQuizLoad
  data: FreeFocusQuiz | null
  /** How many free quizzes today still holds, as far as the device knows. */
  freeLeftHint: number | null
}

/** `hold` keeps the free quiz's place while the server is asked, so that no other card shows for a moment. */
export function freeQuizDecision(input: DecisionInput): 'free' | 'hold' | 'none' {
  const { on, offerShown, hasBook, online, load, data, freeLeftHint } = input
  if (!on || !offerShown || !hasBook) return 'none'
  if (data) return data.quiz || data.status === 'ready' || data.status === 'preparing' ? 'free' : 'none'
  return load !== 'failed' && online && freeLeftHint !== 0 ? 'hold' : 'none'
}

export type FreeQuizPhase = 'hold' | 'intro' | 'preparing' | 'play' | 'done'

export function freeQuizPhase(data: FreeFocusQuiz | null): FreeQuizPhase {
  if (!data) return 'hold'
  if (!data.quiz) return data.status === 'preparing' ? 'preparing' : 'intro'
  return data.quiz.questions.every(({ answer }) => answer) ? 'done' : 'play'
}
