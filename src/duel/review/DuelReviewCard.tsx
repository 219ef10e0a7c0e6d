import { useState } from 'react'
import { toPersianDigits } from '@/core/format/persian'
import { trackEvent } from '@/core/telemetry/telemetry'
import { quizAnswerLabel } from '@/quiz/quizAnswerLabel'
import { Button } from '@/ui/controls/Button'
import { Icon } from '@/ui/icons/Icon'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { Card } from '@/ui/surfaces/Card'
import { CardText } from '@/zerivu/cards/CardText'
import { AskZerivuChip } from '@/zerivu/entry/AskZerivuChip'
import type { DuelAnswer, DuelQuestion } from '../data/duelRecords'
import { askWhyText } from './askWhyText'
import { DuelAnswerCell } from './DuelAnswerCell'

interface DuelReviewCardProps {
  place: DuelQuestion
  /** The duel has ended. */
  over: boolean
  /** The opponent's first name. */
  opponent: string
  onOpenPage: (resourceId: string | null, filePage: number) => void
  onAsk: (text: string) => void
}

const marks = {
  right: { icon: 'check', label: 'درست جواب دادی', look: 'bg-brand-quiet text-brand-text' },
  wrong: { icon: 'x', label: 'غلط جواب دادی', look: 'bg-ember-quiet text-ember-text' },
  none: { icon: 'x', label: 'جواب ندادی', look: 'bg-ink/6 text-faint' },
} as const

const markOf = (answer: DuelAnswer | null) => marks[answer ? (answer.correct ? 'right' : 'wrong') : 'none']

/** One question of the duel: the right answer, both students' answers, and ways to find out why. */
export function DuelReviewCard({ place, over, opponent, onOpenPage, onAsk }: DuelReviewCardProps) {
  const [isOpen, setOpen] = useState(false)
  const { question, me } = place
  if (!question) return null
  const { answer, citation, prompt } = question
  const correct = quizAnswerLabel(question, answer?.correctAnswer)
  const mine = quizAnswerLabel(question, me?.response)
  const mark = markOf(me)

  function ask() {
    trackEvent('duel_ask_zerivu')
    onAsk(askWhyText({ prompt, correct, mine }))
  }

  return (
    <Card className="flex flex-col gap-3 [contain-intrinsic-height:auto_180px] [content-visibility:auto]">
      <div className="flex gap-2.5">
        <span className={mergeClassNames('grid size-7 shrink-0 place-items-center rounded-full', mark.look)}>
          <Icon name={mark.icon} size={15} strokeWidth={3} label={mark.label} />
        </span>
        <div className="min-w-0 flex-1">
          <p className="font-bold text-[11.5px] text-faint leading-5">
            {toPersianDigits(`دور ${place.round}، سؤال ${place.position}`)}
          </p>
          <CardText text={prompt} className="font-bold text-[14px] text-ink leading-7" />
        </div>
      </div>
      {correct && (
        <p className="flex items-start gap-2 rounded-vm-md bg-brand-quiet px-3 py-2 text-[13px] text-ink leading-6">
          <Icon name="check" size={15} strokeWidth={3} className="mt-1 shrink-0 text-brand-text" />
          <span className="min-w-0">
            <strong className="text-brand-text">جواب درست: </strong>
            <CardText text={correct} inline />
          </span>
        </p>
      )}
      <div className="grid grid-cols-2 gap-2">
        <DuelAnswerCell label="تو" answer={me} text={mine} />
        <DuelAnswerCell label={opponent} answer={place.opponent} pending={!over && !place.opponentPlayed} />
      </div>
      {isOpen && answer?.explanation && (
        <CardText text={answer.explanation} className="text-[13.5px] text-ink leading-7" />
      )}
      <div className="flex flex-wrap items-center gap-2">
        {answer?.explanation && (
          <Button
            size="sm"
            variant="secondary"
            pill
            aria-expanded={isOpen}
            icon={<Icon name="info" size={15} />}
            onClick={() => setOpen(!isOpen)}
          >
            {isOpen ? 'بستن توضیح' : 'چرا؟'}
          </Button>
        )}
        {citation?.filePage != null && (
          <Button
            size="sm"
            variant="secondary"
            pill
            icon={<Icon name="book" size={15} />}
            onClick={() => onOpenPage(citation.resourceId, citation.filePage!)}
          >
            {citation.page === null ? 'صفحه‌اش تو کتاب' : toPersianDigits(`صفحهٔ ${citation.page} کتاب`)}
          </Button>
        )}
        <AskZerivuChip label="از dazo بپرس چرا" onClick={ask} />
      </div>
    </Card>
  )
}
