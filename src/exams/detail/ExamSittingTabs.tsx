/*
 * Renders the sittings as a row of tabs, each with its date, a progress bar and the days left. The
 * selection isn't kept here: the parent passes the selected sitting, and a tap reports an id back
 * through onSelect.
 */
import { moveTabFocus } from '@/ui/controls/tabKeys'
import { mergeClassNames } from '@/ui/mergeClassNames'
import type { ExamSitting } from '../data/examRecords'
import { examDayParts } from '../examDay'
import { examDaysLeftLabel } from '../examLabels'

interface ExamSittingTabsProps {
  sittings: readonly ExamSitting[]
  selected: ExamSitting
  next: ExamSitting | null
  onSelect: (id: string) => void
}

/**
 * With next null, the comparison is against undefined, which equals no sitting's id, so no tab is
 * marked as next.
 */
export const ExamSittingTabs = ({ sittings, selected, next, onSelect }: ExamSittingTabsProps) => (
  <section className="flex flex-col gap-2">
    <p className="text-[12px] text-mut">آزمون‌های پیش رو؛ هر کدوم رو بزنی بودجه‌ش رو می‌بینی</p>
    <div role="tablist" aria-label="آزمون‌ها" onKeyDown={moveTabFocus} className="-mx-4.5 swipe-row gap-2 px-4.5 py-1">
      {sittings.map(sitting => (
        <ExamSittingTab
          key={sitting.id}
          sitting={sitting}
          isSelected={sitting.id === selected.id}
          isNext={sitting.id === next?.id}
          onSelect={() => onSelect(sitting.id)}
        />
      ))}
    </div>
  </section>
)

interface ExamSittingTabProps {
  sitting: ExamSitting
  isSelected: boolean
  isNext: boolean
  onSelect: () => void
}

function ExamSittingTab({ sitting, isSelected, isNext, onSelect }: ExamSittingTabProps) {
  const isToday = sitting.days_left === 0
  // The parts can be missing. The tab then shows a question mark for the day and a general word
  // for the month, so it keeps its shape.
  const parts = examDayParts(sitting.day)
  // Also goes into the aria-label, which replaces the tab's visible content for a screen reader.
  const daysLeft = examDaysLeftLabel(sitting)
  // Today wins over next, so a sitting that is both gets only the badge for today. The badge is
  // rendered even when it has no text, because its fixed height keeps the day numbers level across
  // the tabs. Today's tab is dimmed, but not while it is selected.
  return (
    <button
      type="button"
      role="tab"
      aria-selected={isSelected}
      aria-label={`${sitting.title}، ${daysLeft}`}
      onClick={onSelect}
      className={mergeClassNames(
        'press-97 flex w-23 shrink-0 flex-col items-center rounded-vm-lg bg-surf px-2 pt-2 pb-2.5',
        isSelected ? 'inset-ring-[1.5px] inset-ring-brand-mark' : 'inset-ring inset-ring-line',
        isToday && !isSelected && 'opacity-60',
      )}
    >
      <span
        className={mergeClassNames(
          'h-4.5 rounded-full px-2 font-extrabold text-[10px] leading-4.5',
          isToday ? 'bg-ember/14 text-ember-text' : isNext && 'bg-brand-quiet text-brand-text',
        )}
      >
        {isToday ? 'امروز' : isNext && 'بعدی'}
      </span>
      <strong className="font-black text-[22px] text-ink leading-tight">{parts?.day ?? '؟'}</strong>
      <span className="text-[11.5px] text-mut">{parts?.month ?? 'تاریخ'}</span>
      <span className="my-1.5 h-1 w-full overflow-clip rounded-full bg-ink/8">
        <span className="block h-full rounded-full bg-brand-mark" style={{ width: `${sitting.percent}%` }} />
      </span>
      <span className="max-w-full truncate text-[10.5px] text-faint">
        {isToday ? 'روز آزمون' : sitting.days_left === null ? 'اعلام نشده' : daysLeft}
      </span>
    </button>
  )
}
