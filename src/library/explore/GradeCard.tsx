/*
 * A single wide button that shows the grade in view and opens the picker through onOpen. It keeps
 * no state; the caller decides which grade is shown and whether it is the student's own.
 */
import { joinParts } from '@/core/format/lines'
import { toPersianDigits } from '@/core/format/persian'
import { Icon } from '@/ui/icons/Icon'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { Badge } from '@/ui/surfaces/Badge'
import { countsLine } from '../libraryRules'
import type { GradeKey } from '../libraryTab'
import { type GradeInfo, gradeKeyLabel, stageLabelOf } from './grades'

interface GradeCardProps {
  grade: GradeKey
  /**
   * Without it the card still names the grade but gives no counts.
   */
  info?: GradeInfo
  /**
   * Turns on the brand colours and the badge, and puts the track in the line in place of the
   * stage.
   */
  mine: boolean
  /** The label of the student's track. */
  track?: string
  onOpen: () => void
}

export function GradeCard({ grade, info, mine, track, onOpen }: GradeCardProps) {
  // The track is used only for the student's own grade, even if the caller passes one for another
  // grade. The counts follow it, with a Persian "and" between books and handouts instead of the
  // default separator of countsLine.
  const line = joinParts([mine ? track : stageLabelOf(grade), info && countsLine(info.books, info.handouts, ' و ')])
  return (
    <button
      type="button"
      aria-haspopup="dialog"
      onClick={onOpen}
      className="press-98 flex w-full items-center gap-2.5 rounded-vm-xl bg-surf p-3 text-start shadow-vm-card"
    >
      <span
        className={mergeClassNames(
          'grid size-11 shrink-0 place-items-center rounded-vm-md font-black text-[19px]',
          mine ? 'bg-grad-brand text-on-brand' : 'bg-raised text-ink inset-ring inset-ring-line-strong',
        )}
      >
        {grade === 'other' ? <Icon name="book" /> : <span className="label-middle">{toPersianDigits(grade)}</span>}
      </span>
      <span className="min-w-0 flex-1">
        <span className="flex flex-wrap items-center gap-x-1.5 font-black text-[15px] text-ink">
          {gradeKeyLabel(grade)}
          {mine && <Badge tone="brand">پایهٔ تو</Badge>}
        </span>
        <span className="block text-[11.5px] text-faint">{line}</span>
      </span>
      <span className="flex h-8 shrink-0 items-center gap-1 rounded-full px-2.5 font-extrabold text-[11.5px] text-mut inset-ring inset-ring-line-strong">
        پایه‌های دیگه
        <Icon name="chev" size={13} />
      </span>
    </button>
  )
}
