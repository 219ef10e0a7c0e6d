import { useKeptText } from '@/study/planner/data/unsavedForms'
import type { DraftAnswerProps } from './draftAnswerProps'

export interface TypedAnswerProps extends DraftAnswerProps {
  /** Another quiz may have the same question. */
  quizId: string
}

/** The text that the student types as the answer. It outlives the page until the question is graded. */
export const useTypedAnswer = ({ quizId, question: { id, answer } }: TypedAnswerProps) =>
  useKeptText(`answer ${quizId} ${id}`, answer === null)
