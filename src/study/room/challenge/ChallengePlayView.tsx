import { useEffect, useEffectEvent, useState } from 'react'
import { toPersianDigits } from '@/core/format/persian'
import { firstOpenQuestion, type QuizQuestion, type QuizResponse } from '@/quiz/quizRecords'
import { playQuizFeedback, preloadQuizSounds } from '@/quiz/quizSounds'
import { quizVerdict } from '@/quiz/quizVerdict'
import { ChoiceQuestion } from '../../timer/quiz/cards/ChoiceQuestion'
import { QuizProgressDots } from '../../timer/quiz/cards/QuizProgressDots'
import { ChallengeElapsedClock } from './ChallengeElapsedClock'

/** How long a grade is shown before the next question comes. */
const verdictMs = 900

interface ChallengePlayViewProps {
  questions: QuizQuestion[]
  startedAt: string | null
  skewMs: number
  busy: boolean
  error: string | null
  onAnswer: (question: QuizQuestion, response: QuizResponse) => void
  /** Is called when the grade of the last question has been shown. */
  onDone: () => void
}

/** The questions one after another, with the time that the student has taken so far. */
export function ChallengePlayView({
  questions,
  startedAt,
  skewMs,
  busy,
  error,
  onAnswer,
  onDone,
}: ChallengePlayViewProps) {
  const [index, setIndex] = useState(() => firstOpenQuestion({ questions }))
  const question = questions[index]

  const goOn = useEffectEvent(() => {
    const next = questions.findIndex(({ answer }) => !answer)
    if (next >= 0) setIndex(next)
    else onDone()
  })
  const showVerdict = useEffectEvent(() => playQuizFeedback(quizVerdict(question?.answer)))
  const isGraded = Boolean(question?.answer)
  // The grade may also come from another device, or after its own reply was lost.
  useEffect(() => {
    if (!isGraded) return
    showVerdict()
    const timer = setTimeout(goOn, verdictMs)
    return () => clearTimeout(timer)
  }, [index, isGraded])

  if (!question) return null

  function pick(response: QuizResponse) {
    if (busy || !question || question.answer) return
    preloadQuizSounds()
    onAnswer(question, response)
  }

  return (
    <div aria-busy={busy} className="flex flex-col gap-3.5">
      <header className="flex items-center gap-3">
        <span className="shrink-0 font-bold text-[12.5px] text-mut">
          {toPersianDigits(`سؤال ${index + 1} از ${questions.length}`)}
        </span>
        <QuizProgressDots questions={questions} shown={index} />
        <span className="ms-auto">
          <ChallengeElapsedClock startedAt={startedAt} skewMs={skewMs} />
        </span>
      </header>
      <ChoiceQuestion key={question.id} question={question} busy={busy} error={error} onAnswer={pick} />
    </div>
  )
}
