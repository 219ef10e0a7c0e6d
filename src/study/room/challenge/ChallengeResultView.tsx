/*
 * Shows how a challenge went: three tiles with the score, the time and the place, then the
 * questions in order, each with a mark, its right answer and the explanation. ChallengeResultView
 * only formats the numbers and passes the review handlers on to each ChallengeReviewItem, which
 * decides from them which buttons appear and which can be pressed. Nothing here fetches or keeps
 * state, so the output depends on the props alone.
 */
import type { ReactNode } from 'react'
import { minutesSecondsText } from '@/core/format/durations'
import { toPersianDigits } from '@/core/format/persian'
import { quizAnswerLabel } from '@/quiz/quizAnswerLabel'
import type { QuizCitation, QuizQuestion } from '@/quiz/quizRecords'
import { Button } from '@/ui/controls/Button'
import { Icon } from '@/ui/icons/Icon'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { CardText } from '@/zerivu/cards/CardText'
import { AskZerivuChip } from '@/zerivu/entry/AskZerivuChip'
import type { ChallengeResult } from '../data/challenge'

/**
 * The handlers are optional, and a missing one has a different effect for each button: without
 * `onAskWhy` the chip is not drawn, while without `onOpenPage` the page button stays but is
 * disabled.
 */
interface ReviewActions {
  onOpenPage?: (citation: QuizCitation) => void
  /** False for a page of a file that no book of the library has. */
  canOpenPage?: (citation: QuizCitation) => boolean
  onAskWhy?: (question: QuizQuestion) => void
}

interface ChallengeResultViewProps extends ReviewActions {
  result: ChallengeResult
  questions: QuizQuestion[]
}

/** How the student did, and every question again with its right answer. */
export function ChallengeResultView({ result, questions, ...actions }: ChallengeResultViewProps) {
  // A missing rank shows as a dash, and the number of players is added only when it is above zero.
  // Rank 7 with 9 players reads «۷ از ۹», and with 0 players just «۷».
  const { correct, total, rank, players } = result
  // Rounding comes before the choice of the unit, so 59.6 becomes 60 and is shown as minutes and
  // seconds. A negative time shows as 0.
  const seconds = Math.max(0, Math.round(result.seconds))
  return (
    <>
      <div className="grid grid-cols-3 gap-2">
        <ChallengeStatTile
          label="جواب درست"
          tone={correct === total ? 'brand' : 'ink'}
          value={toPersianDigits(`${correct} از ${total}`)}
        />
        <ChallengeStatTile
          label="زمان"
          value={
            seconds < 60 ? toPersianDigits(`${seconds} ثانیه`) : <bdi dir="ltr">{minutesSecondsText(seconds)}</bdi>
          }
        />
        <ChallengeStatTile
          label="جای تو"
          value={toPersianDigits(players > 0 ? `${rank ?? '—'} از ${players}` : (rank ?? '—'))}
        />
      </div>
      <ol className="flex flex-col">
        {questions.map((question, index) => (
          <ChallengeReviewItem key={question.id} index={index} question={question} {...actions} />
        ))}
      </ol>
    </>
  )
}

function ChallengeStatTile({
  label,
  tone = 'ink',
  value,
}: {
  label: string
  tone?: 'brand' | 'ink'
  /**
   * A node and not just a string, because the time tile passes a `bdi` element that keeps the
   * minutes and seconds in left-to-right order.
   */
  value: ReactNode
}) {
  return (
    <p className="flex min-w-0 flex-col items-center gap-0.5 rounded-vm-lg bg-surf px-1.5 py-2.5 inset-ring inset-ring-line">
      <span
        className={mergeClassNames(
          'max-w-full truncate font-black text-[15px] tabular-nums',
          tone === 'brand' ? 'text-brand-text' : 'text-ink',
        )}
      >
        {value}
      </span>
      <span className="text-[11px] text-mut">{label}</span>
    </p>
  )
}

interface ChallengeReviewItemProps extends ReviewActions {
  index: number
  question: QuizQuestion
}

function ChallengeReviewItem({ index, question, onOpenPage, canOpenPage, onAskWhy }: ChallengeReviewItemProps) {
  const { prompt, answer, citation } = question
  // A question without an answer counts as wrong here: it gets the cross, and the line with the
  // right answer is left out.
  const isRight = answer?.correct === true
  // The button is drawn when the citation has a `page`, but opening needs its `filePage` and a
  // handler too, so a citation with only the first gets a disabled button. Without `canOpenPage` a
  // page counts as one that can be opened, since only an explicit false forbids it.
  const canOpen = citation?.filePage != null && onOpenPage !== undefined && canOpenPage?.(citation) !== false
  return (
    <li className="flex gap-2.5 border-line border-b py-3 first:pt-1 last:border-b-0 last:pb-0">
      <span
        className={mergeClassNames(
          'mt-0.5 grid size-6 shrink-0 place-items-center rounded-full',
          isRight ? 'bg-grad-brand text-on-brand' : 'bg-danger-quiet text-danger',
        )}
      >
        <Icon name={isRight ? 'check' : 'x'} size={13} strokeWidth={3.2} label={isRight ? 'درست' : 'غلط'} />
      </span>
      <div className="flex min-w-0 flex-1 flex-col gap-1.5">
        <p className="flex gap-1 font-bold text-[13px] text-ink leading-6.5">
          {toPersianDigits(index + 1)}. <CardText text={prompt} />
        </p>
        {answer && <RightAnswer label={quizAnswerLabel(question, answer.correctAnswer)} why={answer.explanation} />}
        <div className="flex flex-wrap items-center gap-2 pt-0.5 empty:hidden">
          {citation?.page != null && (
            <Button
              variant="secondary"
              size="sm"
              pill
              icon={<Icon name="book" size={14} />}
              disabled={!canOpen}
              onClick={() => onOpenPage?.(citation)}
              className="h-8 px-3 text-[12px]"
            >
              {toPersianDigits(`صفحهٔ ${citation.page}`)}
            </Button>
          )}
          {onAskWhy && <AskZerivuChip label="از dazo بپرس چرا" onClick={() => onAskWhy(question)} />}
        </div>
      </div>
    </li>
  )
}

/**
 * Either part may be missing, and the dash appears only between two parts that are both there.
 */
const RightAnswer = ({ label, why }: { label: string; why: string | null | undefined }) => (
  <p className="text-[12.5px] text-mut leading-6.5">
    {label && (
      <b className="font-extrabold text-ink">
        <CardText text={label} inline />
      </b>
    )}
    {label && why && ' — '}
    {why && <CardText text={why} inline />}
  </p>
)
