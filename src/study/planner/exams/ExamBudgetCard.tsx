import type { ReactNode } from 'react'
import { formatMinutesLong } from '@/core/format/durations'
import { joinParts } from '@/core/format/lines'
import { toPersianDigits } from '@/core/format/persian'
import { ExamLogo } from '@/exams/ExamLogo'
import { examDaysLeftLabel } from '@/exams/examLabels'
import { Icon } from '@/ui/icons/Icon'
import { subjectTintStyle } from '../subjectColors'
import type { ExamTag } from './examTags'

interface ExamBudgetCardProps {
  tag: ExamTag
  count: number
  minutes: number
  onOpen: () => void
  children: ReactNode
}

/** Groups the tasks of a day that belong to one exam. */
export function ExamBudgetCard({ tag, count, minutes, onOpen, children }: ExamBudgetCardProps) {
  const title = `بودجهٔ آزمون ${tag.provider}`
  const daysLeft = examDaysLeftLabel({ days_left: tag.daysLeft, day_note: '' })
  return (
    <section aria-label={title} className="rounded-vm-xl p-2" style={subjectTintStyle(tag.color)}>
      <button type="button" onClick={onOpen} className="flex w-full items-center gap-2.5 px-1.5 pt-1 pb-2.5 text-start">
        <ExamLogo name={tag.provider} logo={tag.logo} color={tag.color} kind={tag.kind} size={32} />
        <span className="min-w-0 flex-1">
          <span className="block truncate font-extrabold text-[13.5px] text-ink">{title}</span>
          <span className="block truncate text-[11.5px] text-mut">{joinParts([tag.sitting, daysLeft])}</span>
        </span>
        <span className="shrink-0 text-end text-[11px] text-mut">
          <span className="block font-extrabold text-[12px] text-ink">{`${toPersianDigits(count)} کار`}</span>
          {formatMinutesLong(minutes)}
        </span>
        <Icon name="fwd" size={15} className="shrink-0 text-faint" />
      </button>
      {children}
    </section>
  )
}
