/*
 * Shows one sitting of an exam: a progress ring, the title, its kind and a row of chips. The day
 * of the sitting is the special case. It changes the first chip, drops the pages left and adds a
 * note that planning is over, with a button to the next sitting if there is one.
 */
import { joinParts } from '@/core/format/lines'
import { toPersianDigits } from '@/core/format/persian'
import { Button } from '@/ui/controls/Button'
import { Icon } from '@/ui/icons/Icon'
import { ProgressRing } from '@/ui/indicators/ProgressRing'
import { Card } from '@/ui/surfaces/Card'
import type { ExamSitting } from '../data/examRecords'
import { examDaysLeftLabel } from '../examLabels'
import { ExamChip } from './ExamChip'

interface ExamSittingCardProps {
  sitting: ExamSitting
  /** Shows the sitting after today's; absent if there is none. */
  onNext?: () => void
}

export function ExamSittingCard({ sitting, onNext }: ExamSittingCardProps) {
  // The ring takes a fraction and its label the percentage: 45 is passed as 0.45 and written as
  // ۴۵٪.
  const { title, percent, pages_left, total_questions, duration_min, kind_label, format_label, phase } = sitting
  // The strict test keeps a null days_left, as a sitting without a known date has, from counting
  // as today.
  const isToday = sitting.days_left === 0
  // Questions and duration are tested against null, so a 0 would still get its chip. The pages
  // left must be above 0.
  return (
    <Card className="flex flex-col gap-3">
      <div className="flex items-center gap-3.5">
        <ProgressRing value={percent / 100} size={68} stroke={6}>
          <span className="font-black text-[16px] text-ink">{`${toPersianDigits(percent)}٪`}</span>
        </ProgressRing>
        <div className="min-w-0 flex-1">
          <h3 className="font-black text-[16px] text-ink">{title}</h3>
          <p className="text-[12px] text-mut">{joinParts([kind_label, format_label, phase])}</p>
          <p className="mt-2 flex flex-wrap gap-1.5">
            {isToday ? (
              <ExamChip tone="warm">امروز آزمونه</ExamChip>
            ) : (
              <ExamChip tone="strong">{examDaysLeftLabel(sitting)}</ExamChip>
            )}
            {total_questions !== null && <ExamChip>{`${toPersianDigits(total_questions)} سؤال`}</ExamChip>}
            {duration_min !== null && <ExamChip>{`${toPersianDigits(duration_min)} دقیقه`}</ExamChip>}
            {pages_left > 0 && !isToday && <ExamChip>{`${toPersianDigits(pages_left)} صفحه مونده`}</ExamChip>}
          </p>
        </div>
      </div>
      {isToday && (
        <div className="flex items-center gap-2.5 rounded-vm-lg bg-ember/10 p-3 text-[12px] text-ink leading-relaxed">
          <Icon name="exam" size={18} className="shrink-0 text-ember-text" />
          <p className="flex-1">
            این آزمون امروزه؛ دیگه برنامه‌ای براش لازم نیست. کارنامه‌ش که اومد از «برنامه» تحلیلش کن.
          </p>
          {onNext && (
            <Button size="sm" variant="secondary" onClick={onNext}>
              آزمون بعدی
            </Button>
          )}
        </div>
      )}
    </Card>
  )
}
