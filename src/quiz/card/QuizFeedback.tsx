import { toPersianDigits } from '@/core/format/persian'
import { Icon } from '@/ui/icons/Icon'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { m } from '@/ui/motion/m'
import { CardText } from '@/zerivu/cards/CardText'
import type { QuizAnswer, QuizCitation } from '../quizRecords'
import { quizVerdict } from '../quizVerdict'

const verdicts = {
  ok: { word: 'درسته!', look: 'bg-brand-quiet', lead: 'text-brand-text' },
  part: { word: 'تقریباً!', look: 'bg-gold-quiet', lead: 'text-gold-text' },
  no: { word: 'نه دقیقاً:', look: 'bg-danger-quiet', lead: 'text-danger' },
}

interface QuizFeedbackProps {
  answer: QuizAnswer
  citation: QuizCitation | null
  onOpenPage: (citation: QuizCitation) => void
}

/** Says how the answer was, why, and where it stands in the book. */
export function QuizFeedback({ answer, citation, onOpenPage }: QuizFeedbackProps) {
  const tone = quizVerdict(answer)!
  const { word, look, lead } = verdicts[tone]
  return (
    <m.div
      data-tone={tone}
      initial={{ opacity: 0, y: 6 }}
      animate={{ opacity: 1, y: 0 }}
      transition={{ delay: 0.15 }}
      className={mergeClassNames('rounded-vm-lg px-3.5 py-2.5 text-[13.5px] text-ink leading-7', look)}
    >
      <strong className={mergeClassNames('me-1 font-black text-[14.5px]', lead)}>{word}</strong>
      {answer.explanation && <CardText text={answer.explanation} inline />}
      {answer.capped && <span className="text-mut"> (سقف آفرین امروز پر شده)</span>}
      {citation?.page != null && (
        <PageButton
          label={toPersianDigits(`صفحهٔ ${citation.page}`)}
          disabled={citation.filePage === null}
          onClick={() => onOpenPage(citation)}
        />
      )}
    </m.div>
  )
}

interface PageButtonProps {
  label: string
  disabled: boolean
  onClick: () => void
}

/** A small link to a page of the book, in the middle of other text. */
export const PageButton = ({ label, disabled, onClick }: PageButtonProps) => (
  <button
    type="button"
    disabled={disabled}
    onClick={onClick}
    className="press-96 relative ms-1.5 inline-flex h-6.5 items-center gap-1 whitespace-nowrap rounded-full bg-surf px-2.5 align-middle font-bold text-[11.5px] text-ink inset-ring inset-ring-line-strong after:absolute after:-inset-2 disabled:opacity-50"
  >
    <Icon name="book" size={12} />
    <span className="label-middle leading-none">{label}</span>
  </button>
)
