import { useEffect, useEffectEvent } from 'react'
import { Icon } from '@/ui/icons/Icon'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { CardText } from '@/zerivu/cards/CardText'
import { GuidedSteps } from '@/zerivu/cards/GuidedSteps'
import { MathAnswerField } from '@/zerivu/cards/mathField/MathAnswerField'
import type { QuizAnswer, QuizResponse } from '../quizRecords'
import { type TypedAnswerProps, useTypedAnswer } from './useTypedAnswer'

interface MathProblemAnswerProps extends TypedAnswerProps {
  /** Is called by the field's own enter key. */
  onSubmit: (response: QuizResponse) => void
}

/** A problem of which only the final answer is typed. Once graded, it shows the worked solution. */
export function MathProblemAnswer(props: MathProblemAnswerProps) {
  const { question, disabled, onDraft, onSubmit } = props
  const [value, setValue] = useTypedAnswer(props)
  const text = value.trim()
  const reportDraft = useEffectEvent(() => {
    if (!question.answer) onDraft(text ? { text } : null)
  })
  useEffect(() => reportDraft(), [text])
  if (question.answer) return <GradedProblem answer={question.answer} />

  return (
    <div className="flex flex-col gap-2">
      <MathAnswerField
        value={value}
        onChange={setValue}
        onSubmit={() => text && onSubmit({ text })}
        placeholder="جواب آخرت رو بنویس…"
        label="جواب مسئله"
        question={question.prompt}
        disabled={disabled}
      />
      <p className="text-[12px] text-faint leading-5">با کیبورد ریاضی کسر، توان، رادیکال و واحد رو بنویس.</p>
    </div>
  )
}

function GradedProblem({ answer }: { answer: QuizAnswer }) {
  const { correct, response, slip, correctAnswer } = answer
  const solution = correctAnswer?.solution ?? []
  return (
    <div className="flex flex-col gap-3.5">
      <div
        data-tone={correct ? 'ok' : 'no'}
        className={mergeClassNames(
          'flex items-start gap-2 rounded-vm-lg px-3 py-2.5 text-[14px] leading-7',
          correct ? 'bg-brand-quiet text-brand-text' : 'bg-danger-quiet text-danger',
        )}
      >
        <Icon name={correct ? 'check' : 'x'} size={17} strokeWidth={3} className="mt-1.5 shrink-0" />
        <p className="min-w-0">
          جوابت:{' '}
          <bdi>
            <CardText text={response?.text ?? ''} inline className="font-extrabold" />
          </bdi>
          {!correct && slip && ` — ${slip}`}
        </p>
      </div>
      {solution.length > 0 && <GuidedSteps steps={solution} answer={correctAnswer?.answer} />}
    </div>
  )
}
