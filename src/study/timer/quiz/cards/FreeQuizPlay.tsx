import { type MouseEvent, useState } from 'react'
import { flushSync } from 'react-dom'
import { toPersianDigits } from '@/core/format/persian'
import { RewardChip } from '@/economy/widgets/RewardChip'
import { firstOpenQuestion, type Quiz, type QuizQuestion, type QuizResponse } from '@/quiz/quizRecords'
import { noteMove } from '@/ui/activity/strayTaps'
import { Button } from '@/ui/controls/Button'
import { Icon } from '@/ui/icons/Icon'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { CardText } from '@/zerivu/cards/CardText'
import { ChoiceQuestion } from './ChoiceQuestion'
import { type PageActions, PageChip } from './PageChip'
import { QuizProgressDots } from './QuizProgressDots'
import { useStepFocus } from './useStepFocus'

interface FreeQuizPlayProps extends PageActions {
  quiz: Quiz
  busy: boolean
  error: string | null
  onAnswer: (question: QuizQuestion, response: QuizResponse) => void
  onFinish: () => void
}

/** The questions, one after another. */
export function FreeQuizPlay({ quiz, busy, error, onAnswer, onFinish, ...pages }: FreeQuizPlayProps) {
  const { questions } = quiz
  const [wanted, setWanted] = useState(() => firstOpenQuestion(quiz))
  const index = Math.min(wanted, questions.length - 1)
  const question = questions[index]
  const area = useStepFocus<HTMLDivElement>(`${index}:${Boolean(question?.answer)}`)
  if (!question) return null
  const isLast = index === questions.length - 1

  function leadOn({ currentTarget }: MouseEvent) {
    const card = currentTarget.closest('section')!
    // The next question may be lower, and what stands below the card moves up under her finger.
    noteMove('final')
    flushSync(isLast ? onFinish : () => setWanted(index + 1))
    // Below a long explanation, the beginning of what comes may lie above the screen.
    if (card.getBoundingClientRect().top < 0) card.scrollIntoView()
  }

  return (
    <div ref={area} tabIndex={-1} aria-busy={busy} className="flex flex-col gap-3.5 outline-none">
      <header className="flex min-h-6 items-center gap-3 pe-8">
        <span className="font-bold text-[12.5px] text-mut">
          {toPersianDigits(`سؤال ${index + 1} از ${questions.length}`)}
        </span>
        <QuizProgressDots questions={questions} shown={index} />
      </header>
      <ChoiceQuestion
        key={question.id}
        question={question}
        busy={busy}
        error={error}
        onAnswer={response => onAnswer(question, response)}
      />
      <div aria-live="polite" className="empty:hidden">
        {question.answer && <Verdict question={question} {...pages} />}
      </div>
      {question.answer && (
        <Button block variant={isLast ? 'primary' : 'tonal'} size="lg" onClick={leadOn}>
          {isLast ? 'ببین چی شد' : 'سؤال بعد'}
        </Button>
      )}
    </div>
  )
}

function Verdict({ question: { answer, citation }, ...pages }: { question: QuizQuestion } & PageActions) {
  const { correct, afarin, explanation, capped } = answer!
  return (
    <div
      className={mergeClassNames(
        'flex flex-col items-start gap-2 rounded-vm-lg px-3.5 py-3 text-[13.5px] leading-7',
        correct ? 'bg-brand-quiet' : 'bg-danger-quiet',
      )}
    >
      <p
        className={mergeClassNames(
          'flex w-full items-center gap-2 font-black text-[15px]',
          correct ? 'text-brand-text' : 'text-danger',
        )}
      >
        <Icon name={correct ? 'check' : 'x'} size={18} strokeWidth={3} className="shrink-0" />
        <span className="min-w-0 flex-1">{correct ? 'آفرین، درست بود!' : 'نه، این نبود'}</span>
        {afarin > 0 && <RewardChip amount={afarin} />}
      </p>
      {explanation && <CardText text={explanation} />}
      {capped && <p className="text-[12.5px] text-mut">سقف آفرین امروز پر شده؛ فردا دوباره.</p>}
      <PageChip citation={citation} {...pages} />
    </div>
  )
}
