import { useKeptText } from '@/study/planner/data/unsavedForms'
import type { QuizQuestion } from '../quizRecords'

/** The text that the student types as the answer. It outlives the page until the question is graded. */
export const useTypedAnswer = ({ id, prompt, answer }: QuizQuestion) =>
  // Another quiz may give the same id to another question.
  useKeptText(`answer ${id} ${prompt}`, answer === null)
