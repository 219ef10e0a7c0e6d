import { EssayAnswer } from '../answers/EssayAnswer'
import { FillBlankAnswer } from '../answers/FillBlankAnswer'
import { MatchingAnswer } from '../answers/MatchingAnswer'
import { MathProblemAnswer } from '../answers/MathProblemAnswer'
import { McqAnswer } from '../answers/McqAnswer'
import { OrderingAnswer } from '../answers/OrderingAnswer'
import { TrueFalseAnswer } from '../answers/TrueFalseAnswer'
import type { QuizQuestion, QuizResponse } from '../quizRecords'

interface QuestionAnswerProps {
  quizId: string
  question: QuizQuestion
  disabled: boolean
  onDraft: (response: QuizResponse | null) => void
  /** Without an element, the answer didn't come from a button. */
  onSubmit: (response: QuizResponse, element?: HTMLElement) => void
}

/** These are answered with one tap, so they have no draft. */
export const isTapped = ({ type }: QuizQuestion) => type === 'mcq' || type === 'true_false'

/** The part of a question in which it is answered. A kind that this version doesn't know has none. */
export function QuestionAnswer({ quizId, question, disabled, onDraft, onSubmit }: QuestionAnswerProps) {
  const props = { question, disabled }
  switch (question.type) {
    case 'mcq':
      return <McqAnswer {...props} onSubmit={onSubmit} />
    case 'true_false':
      return <TrueFalseAnswer {...props} onSubmit={onSubmit} />
    case 'fill_blank':
      return <FillBlankAnswer {...props} onDraft={onDraft} />
    case 'matching':
      return <MatchingAnswer {...props} onDraft={onDraft} />
    case 'ordering':
      return <OrderingAnswer {...props} onDraft={onDraft} />
    case 'essay':
      return <EssayAnswer {...props} quizId={quizId} onDraft={onDraft} />
    case 'problem':
      return <MathProblemAnswer {...props} quizId={quizId} onDraft={onDraft} onSubmit={onSubmit} />
    default:
      return null
  }
}
