import type { QuizQuestion, QuizResponse } from '../quizRecords'

/** For questions that are answered in several steps, and sent by a button of their host. */
export interface DraftAnswerProps {
  question: QuizQuestion
  /** True while an answer is being sent, or when none can be given. */
  disabled: boolean
  /** Gets the whole response, or null while something of it is missing. */
  onDraft: (response: QuizResponse | null) => void
}
