/*
 * Sums up the planned pieces of a section in one line: how many there are and when the next unread
 * one is due. The whole line is a button that opens the plan.
 */
import { toPersianDigits } from '@/core/format/persian'
import { Icon } from '@/ui/icons/Icon'
import type { ExamPlannedTask } from '../plan/examPlan'
import { pieceDayLabel } from '../plan/planDays'

interface ExamPlannedSummaryProps {
  /** Open pieces first, then by date. */
  planned: readonly ExamPlannedTask[]
  /**
   * Without it the button is disabled and the edit hint at its end is left out.
   */
  onOpen?: () => void
}

export function ExamPlannedSummary({ planned, onOpen }: ExamPlannedSummaryProps) {
  // The first open piece is the next one only because the list arrives sorted.
  const next = planned.find(({ done }) => !done)
  const state = next ? `بعدی ${pieceDayLabel(next.date)}` : 'همه‌ش خونده شد'
  return (
    <button
      type="button"
      disabled={!onOpen}
      onClick={onOpen}
      className="flex min-h-9 items-center gap-2 rounded-vm-md bg-ink/5 px-3 text-start text-[12px] text-mut"
    >
      <Icon name="cal" size={14} className="shrink-0 text-brand-text" />
      <span className="min-w-0 flex-1 truncate">{`${toPersianDigits(planned.length)} تیکه تو برنامه‌ت، ${state}`}</span>
      {onOpen && (
        <span className="flex shrink-0 items-center gap-0.5 font-extrabold text-ink">
          ویرایش
          <Icon name="fwd" size={13} />
        </span>
      )}
    </button>
  )
}
