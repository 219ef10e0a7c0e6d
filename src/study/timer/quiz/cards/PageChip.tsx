import { toPersianDigits } from '@/core/format/persian'
import type { QuizCitation } from '@/quiz/quizRecords'
import { Icon } from '@/ui/icons/Icon'

export interface PageActions {
  onOpenPage: (citation: QuizCitation) => void
  /** False for a page of a file that no book of the library has. */
  canOpenPage: (citation: QuizCitation) => boolean
}

interface PageChipProps extends PageActions {
  citation: QuizCitation | null
  short?: boolean
}

/** Opens the page that a question rests on. Renders nothing for a question without a page. */
export function PageChip({ citation, short, onOpenPage, canOpenPage }: PageChipProps) {
  if (citation?.page == null) return null
  const page = toPersianDigits(citation.page)
  return (
    <button
      type="button"
      aria-label={`صفحهٔ ${page} کتاب`}
      disabled={citation.filePage === null || !canOpenPage(citation)}
      onClick={() => onOpenPage(citation)}
      className="press-96 relative inline-flex h-7 shrink-0 items-center gap-1.5 whitespace-nowrap rounded-full bg-surf px-2.5 font-bold text-[11.5px] text-ink inset-ring inset-ring-line-strong after:absolute after:-inset-1.5 disabled:text-mut disabled:opacity-60"
    >
      <Icon name="book" size={13} />
      <span className="label-middle leading-none">{short ? `ص ${page}` : `صفحهٔ ${page} کتاب`}</span>
    </button>
  )
}
