import { useEffect, useEffectEvent } from 'react'
import { toPersianDigits } from '@/core/format/persian'
import { RewardChip } from '@/economy/widgets/RewardChip'
import type { Quiz } from '@/quiz/quizRecords'
import { VelmorIcon } from '@/ui/brand/VelmorIcon'
import { Button } from '@/ui/controls/Button'
import { Icon } from '@/ui/icons/Icon'
import { EmberFlame } from '@/ui/marks/EmberFlame'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { MathText } from '@/zerivu/math/MathText'
import type { FreeQuizDone } from '../../../data/afterRound/freeFocusQuiz'
import { flameDaysTitle, type QuizScope, quizScoreLine, tomorrowTexts } from '../freeQuizTexts'
import css from './afterRound.module.css'
import { type PageActions, PageChip } from './PageChip'

interface FreeQuizResultProps extends PageActions {
  quiz: Quiz
  done: FreeQuizDone | null
  scope: QuizScope
  more: string | null
  freeDaily: number
  onMore: () => void
  onShown: () => void
}

/** The day's flame, the score, and what waits tomorrow. */
export function FreeQuizResult(props: FreeQuizResultProps) {
  const { quiz, done, scope, more, freeDaily, onMore, onShown, ...pages } = props
  const { questions } = quiz
  const reportShown = useEffectEvent(onShown)
  useEffect(() => reportShown(), [])

  const correct = done?.correct ?? questions.filter(({ answer }) => answer?.correct).length
  const total = done?.total ?? questions.length
  const afarin = done?.afarin ?? questions.reduce((sum, { answer }) => sum + (answer?.afarin ?? 0), 0)
  const days = Math.max(1, done?.streakDays ?? 1)
  const tomorrow = tomorrowTexts(days, freeDaily)
  return (
    <>
      <div className="flex flex-col items-center gap-1 pt-2 text-center">
        <span
          className={mergeClassNames(
            'mb-1.5 grid size-20 place-items-center rounded-full bg-grad-ember shadow-vm-ember',
            css.flame,
          )}
        >
          <EmberFlame size={46} tone="on-ember" />
        </span>
        <p className="font-bold text-[12.5px] text-ember-text">شعلهٔ امروز روشن شد</p>
        <h2 className="font-black text-[20px] leading-8">{flameDaysTitle(days)}</h2>
      </div>
      <div className="flex flex-col gap-2.5 rounded-vm-lg bg-sunk px-3.5 py-3">
        <div className="flex flex-wrap items-center gap-x-2.5 gap-y-2">
          <span aria-hidden className="flex gap-1">
            {questions.map(({ id, answer }) => (
              <span
                key={id}
                className={mergeClassNames(
                  'grid size-6 place-items-center rounded-full',
                  answer?.correct ? 'bg-grad-brand text-on-brand' : 'bg-danger-quiet text-danger',
                )}
              >
                <Icon name={answer?.correct ? 'check' : 'x'} size={13} strokeWidth={3.2} />
              </span>
            ))}
          </span>
          <span className="min-w-0 flex-1 font-extrabold text-[13.5px]">{quizScoreLine({ correct, total })}</span>
          {afarin > 0 && <RewardChip amount={afarin} />}
        </div>
        <ol className="flex flex-col">
          {questions.map(({ id, prompt, citation }, index) => (
            <li key={id} className="flex min-h-10 items-center gap-2.5 text-[12.5px] text-mut">
              <span className="min-w-0 flex-1 truncate">
                {toPersianDigits(index + 1)}. <MathText text={prompt.replace(/\*\*|__/g, '')} />
              </span>
              <PageChip citation={citation} short {...pages} />
            </li>
          ))}
        </ol>
      </div>
      <div className="flex items-center gap-3">
        <span aria-hidden className="flex shrink-0 items-center gap-1 text-faint">
          <EmberFlame size={22} />
          <Icon name="fwd" size={13} strokeWidth={2.6} />
          <span className="grid size-8 place-items-center rounded-full border-[1.5px] border-line-strong border-dashed">
            <EmberFlame size={17} tone="cold" />
          </span>
        </span>
        <p className="min-w-0 text-[12.5px] text-mut leading-6">
          <span className="block font-bold text-ink">{tomorrow.streak}</span>
          {tomorrow.quiz}
        </p>
      </div>
      <Button
        block
        // It ends the offer, and the button that has brought the result may have stood in its place.
        isFinal
        variant="secondary"
        size="lg"
        icon={<Icon name="quiz" size={18} />}
        trailing={
          more && (
            <span className="ms-1 inline-flex items-center gap-1 rounded-full bg-hover px-2 py-1 font-bold text-[11.5px] text-mut">
              <VelmorIcon size={13} beside="box" />
              {more}
            </span>
          )
        }
        onClick={onMore}
        className="px-3 text-[14px]"
      >
        ۵ سؤال دیگه از همین {scope}
      </Button>
    </>
  )
}
