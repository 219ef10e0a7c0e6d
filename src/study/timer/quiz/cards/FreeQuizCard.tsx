import { useState } from 'react'
import type { QuizQuestion, QuizResponse } from '@/quiz/quizRecords'
import { freeQuizPhase } from '../freeQuizRules'
import { quizScope } from '../freeQuizTexts'
import { AfterRoundCard } from './AfterRoundCard'
import { FreeQuizIntro, type FreeQuizIntroProps } from './FreeQuizIntro'
import { FreeQuizPlay } from './FreeQuizPlay'
import { FreeQuizResult } from './FreeQuizResult'
import type { PageActions } from './PageChip'

interface FreeQuizCardProps extends Omit<FreeQuizIntroProps, 'phase'>, PageActions {
  enter: boolean
  /** The price of a paid quiz. */
  more: string | null
  freeDaily: number
  onAnswer: (question: QuizQuestion, response: QuizResponse) => void
  onMore: () => void
  /** Is called when the result first shows. */
  onEnd: () => void
  onDismiss: () => void
}

/** The free quiz of a round: what it is, its questions, and its result. */
export function FreeQuizCard(props: FreeQuizCardProps) {
  const { data, topical, busy, error, enter, onAnswer, onDismiss } = props
  // The last answer stays on the screen until the student asks for the result.
  const [isPlaying, setPlaying] = useState(false)
  const reached = freeQuizPhase(data)
  const phase = reached === 'done' && isPlaying ? 'play' : reached
  const quiz = data?.quiz
  const pages = { onOpenPage: props.onOpenPage, canOpenPage: props.canOpenPage }

  return (
    <AfterRoundCard
      label="آزمونک رایگان بعد از تمرکز"
      tint="brand"
      step={!data ? null : quiz ? phase : 'intro'}
      busy={phase === 'hold'}
      enter={enter}
      closeLabel={phase === 'done' ? 'بستن' : 'الان نه'}
      onClose={onDismiss}
    >
      {!quiz ? (
        <FreeQuizIntro {...props} phase={phase} />
      ) : phase === 'done' ? (
        <FreeQuizResult
          key={quiz.id}
          quiz={quiz}
          done={data.done ?? null}
          scope={quizScope(topical)}
          more={props.more}
          freeDaily={props.freeDaily}
          onMore={props.onMore}
          onShown={props.onEnd}
          {...pages}
        />
      ) : (
        <FreeQuizPlay
          key={quiz.id}
          quiz={quiz}
          busy={busy}
          error={error}
          onAnswer={(question, response) => {
            setPlaying(true)
            onAnswer(question, response)
          }}
          onFinish={() => setPlaying(false)}
          {...pages}
        />
      )}
    </AfterRoundCard>
  )
}
