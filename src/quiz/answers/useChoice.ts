import { type MouseEvent, useState } from 'react'
import { isTimedQuestionOpen } from '@/core/timedQuestion'
import { useStrayTap } from '@/ui/activity/strayTaps'
import { vibrate } from '@/ui/device/vibrate'
import type { QuizQuestion, QuizResponse } from '../quizRecords'

/** `wait` is the tapped choice until its grade arrives. */
export type ChoiceState = 'wait' | 'dim' | 'ok' | 'no'

export interface ChoiceAnswerProps {
  question: QuizQuestion
  /** True while an answer is being sent, or when none can be given. */
  disabled: boolean
  /** Gets the tapped button too, because the reward flies from there. */
  onSubmit: (response: QuizResponse, element: HTMLElement) => void
}

/** For questions that are answered with one tap. `field` is where the response holds the choice. */
export function useChoice<Field extends 'index' | 'value'>(
  { question, disabled, onSubmit }: ChoiceAnswerProps,
  field: Field,
) {
  type Choice = NonNullable<QuizResponse[Field]>
  const [tapped, setTapped] = useState<{ questionId: string; choice: Choice } | null>(null)
  const { id, answer } = question
  const isStrayTap = useStrayTap(id)
  const waiting = disabled && !answer && tapped?.questionId === id ? tapped : null

  function stateOf(choice: Choice): ChoiceState | undefined {
    if (!answer) return waiting ? (waiting.choice === choice ? 'wait' : 'dim') : undefined
    const isChosen = answer.response?.[field] === choice
    if (answer.correctAnswer?.[field] === choice || (isChosen && answer.correct)) return 'ok'
    return isChosen ? 'no' : 'dim'
  }

  function choose(choice: Choice, event: MouseEvent<HTMLElement>) {
    if (isStrayTap(event, isTimedQuestionOpen() ? 'sudden' : 'final')) return
    vibrate(12)
    setTapped({ questionId: id, choice })
    onSubmit({ [field]: choice }, event.currentTarget)
  }

  return { stateOf, choose, isLocked: disabled || answer !== null }
}
