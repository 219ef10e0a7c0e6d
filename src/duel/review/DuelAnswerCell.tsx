import type { ReactNode } from 'react'
import { toPersianDigits } from '@/core/format/persian'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { CardText } from '@/zerivu/cards/CardText'
import type { DuelAnswer } from '../data/duelRecords'

interface DuelAnswerCellProps {
  label: string
  answer: DuelAnswer | null
  /** The words of the answer. */
  text?: string
  /** The answer may still come. */
  pending?: boolean
}

/** How one of the two did on a question. */
export function DuelAnswerCell({ label, answer, text, pending }: DuelAnswerCellProps) {
  const tone = answer ? (answer.correct ? 'bg-brand-quiet' : 'bg-ember-quiet') : 'bg-ink/4'
  const color = answer ? (answer.correct ? 'text-brand-text' : 'text-ember-text') : 'text-mut'
  return (
    <div className={mergeClassNames('min-w-0 rounded-vm-md px-3 py-2 text-[12.5px] leading-6', tone)}>
      <p className="truncate font-bold text-[11.5px] text-mut leading-5">{label}</p>
      <p className={mergeClassNames('font-extrabold', color)}>{answer ? outcome(answer, text) : noAnswer(pending)}</p>
    </div>
  )
}

const noAnswer = (pending = false) => (pending ? 'هنوز بازی نکرده' : 'جواب نداد')

function outcome({ timedOut, correct, points }: DuelAnswer, text: string | undefined): ReactNode {
  if (timedOut) return 'وقتش تموم شد'
  if (correct) {
    return (
      <>
        درست، <bdi dir="ltr">{toPersianDigits(`+${points}`)}</bdi>
      </>
    )
  }
  if (!text) return 'غلط'
  return (
    <>
      «<CardText text={text} inline />»
    </>
  )
}
