/*
 * Draws one day of the week bar as a tab: its short weekday name, its number, a dot for its mark
 * and a badge for its exams. It only displays what it is given and reports a tap with its own
 * `day`. The background of the selected day isn't drawn here but by the bar, behind the buttons.
 */
import { toPersianDigits } from '@/core/format/persian'
import { ExamLogo } from '@/exams/ExamLogo'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { persianDayNumber, weekdayIndex, weekdayNames, weekdayShortNames } from '../../data/days/calendar'
import type { ExamTag } from '../exams/examTags'

export type DayMark = 'none' | 'open' | 'done'

interface WeekBarDayProps {
  day: string
  today: string
  selected: boolean
  focusable: boolean
  mark: DayMark
  exams: ExamTag[]
  onSelect: (day: string) => void
}

/**
 * The order of the checks decides: a selected day gets the same dot whether its mark is open or
 * done. An open day turns ember only once it is over, so today, which isn't before itself, keeps
 * the ink dot. For 'none' there is no colour, but the empty dot still takes up its space.
 */
function dotLook(mark: DayMark, selected: boolean, isPast: boolean) {
  if (mark === 'none') return undefined
  if (selected) return 'bg-on-brand'
  if (mark === 'done') return 'bg-brand-mark'
  return isPast ? 'bg-ember' : 'bg-ink/60'
}

export function WeekBarDay({ day, today, selected, focusable, mark, exams, onSelect }: WeekBarDayProps) {
  const weekday = weekdayIndex(day)
  const number = persianDayNumber(day)
  const isToday = day === today
  // Is undefined for an empty list, which leaves out both the badge and the label's exam part. The
  // badge shows the logo of this first exam, and a count from two exams on, while the label names
  // the sittings of all.
  const [exam] = exams
  const label = [
    `${weekdayNames[weekday]} ${number}`,
    isToday && '، امروز',
    exam && `، آزمون: ${exams.map(({ sitting }) => sitting).join('، ')}`,
  ]
  return (
    <button
      type="button"
      role="tab"
      aria-selected={selected}
      aria-label={label.filter(Boolean).join('')}
      tabIndex={focusable ? 0 : -1}
      onClick={() => onSelect(day)}
      className={mergeClassNames(
        'relative mx-0.5 flex h-14.5 min-w-0 flex-col items-center justify-center rounded-vm-lg transition-colors duration-150',
        selected ? 'text-on-brand' : 'text-mut hover:text-ink',
        isToday && !selected && 'text-brand-text inset-ring inset-ring-brand-mark/60',
      )}
    >
      {exam && (
        <span className="absolute end-[calc(50%+4px)] -top-0.5 flex -space-x-1">
          <ExamLogo name={exam.provider} logo={exam.logo} color={exam.color} kind={exam.kind} size={15} round />
          {exams.length > 1 && (
            <span className="grid size-3.5 place-items-center rounded-full bg-ember font-black text-[9px] text-on-brand leading-none">
              {toPersianDigits(exams.length)}
            </span>
          )}
        </span>
      )}
      <span className="font-bold text-[10.5px] leading-4">
        {isToday && !selected ? 'امروز' : weekdayShortNames[weekday]}
      </span>
      <span className="font-black text-[16px] leading-6">{number}</span>
      <span className={mergeClassNames('size-[5px] rounded-full', dotLook(mark, selected, day < today))} />
    </button>
  )
}
