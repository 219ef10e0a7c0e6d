import { McqAnswer } from '@/quiz/answers/McqAnswer'
import { TrueFalseAnswer } from '@/quiz/answers/TrueFalseAnswer'
import type { QuizQuestion, QuizResponse } from '@/quiz/quizRecords'
import { FieldError } from '@/ui/controls/FieldError'
import { CardText } from '@/zerivu/cards/CardText'

interface ChoiceQuestionProps {
  question: QuizQuestion
  busy: boolean
  error: string | null
  onAnswer: (response: QuizResponse) => void
}

/** A question that is answered with one tap, and what went wrong with sending the answer. */
export function ChoiceQuestion({ question, busy, error, onAnswer }: ChoiceQuestionProps) {
  const Answer = question.type === 'true_false' ? TrueFalseAnswer : McqAnswer
  return (
    <>
      <h3>
        <CardText text={question.prompt} className="font-bold text-[15px] leading-7.5" />
      </h3>
      <Answer question={question} disabled={busy} onSubmit={onAnswer} />
      <FieldError>{error}</FieldError>
    </>
  )
}
