/*
 * Offers a month calendar in a sheet, from which one tap picks the day of an exam. The sheet gets
 * its months from `today` and gives them to Calendar, which keeps only the index of the month on
 * view. A tapped day is reported first and the sheet closes right after, with no separate step to
 * confirm.
 */
import { useState } from 'react'
import { persianDayNumber, weekdayIndex, weekdayShortNames } from '@/study/data/days/calendar'
import { IconButton } from '@/ui/controls/IconButton'
import { Icon } from '@/ui/icons/Icon'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { StudyDrawer } from '@/ui/sheet/StudyDrawer'
import { useLastShown } from '@/ui/sheet/useLastShown'
import { useOpeningKey } from '@/ui/sheet/useOpeningKey'
import { SheetHeader } from '@/ui/surfaces/SheetHeader'
import { type CalendarMonth, examCalendarMonths } from './calendarMonths'

interface ExamDayPickerSheetProps {
  open: boolean
  /**
   * Null if no day is set, and the calendar then opens on the month of today.
   */
  value: string | null
  today: string
  layer?: number
  onPick: (day: string) => void
  onClose: () => void
}

const title = 'روز امتحان'

export function ExamDayPickerSheet({ open, value, today, layer, onPick, onClose }: ExamDayPickerSheetProps) {
  // Used as the key of Calendar: when it changes, React mounts the calendar anew and the month is
  // worked out again from the day shown.
  const opening = useOpeningKey(open)
  // The editor sets its sitting to null on closing, so `value` is null by then. The calendar
  // therefore reads the day from here and not from `value`.
  const shownDay = useLastShown(open ? value : null)
  const months = examCalendarMonths(today)
  return (
    <StudyDrawer open={open} onOpenChange={next => !next && onClose()} title={title} layer={layer}>
      <SheetHeader title={title} onClose={onClose} />
      <Calendar
        key={opening}
        months={months}
        value={shownDay}
        today={today}
        onPick={day => {
          // Has to come before onClose, which makes the editor forget the sitting that the day is
          // meant for.
          onPick(day)
          onClose()
        }}
      />
    </StudyDrawer>
  )
}

type CalendarProps = Pick<ExamDayPickerSheetProps, 'value' | 'today' | 'onPick'> & { months: CalendarMonth[] }

function Calendar({ months, value, today, onPick }: CalendarProps) {
  // The strings are compared as they are, so the day must be written like those in `months`. A day
  // found in the third month gives 2, and one in none of them gives -1, which is raised to 0 to
  // open the first month.
  const [index, setIndex] = useState(() =>
    Math.max(
      0,
      months.findIndex(({ days }) => days.includes(value ?? today)),
    ),
  )
  // The index stays in range because the arrows are disabled at both ends, but `months` must not
  // be empty.
  const { label, days } = months[index]!
  return (
    <div dir="rtl" className="px-4.5 pb-[max(20px,var(--study-safe-area-bottom))]">
      <header className="flex items-center justify-between pb-2">
        <IconButton label="ماه قبل" disabled={index === 0} onClick={() => setIndex(index - 1)}>
          <Icon name="back" size={17} />
        </IconButton>
        <h3 aria-live="polite" className="font-extrabold text-[15px] text-ink">
          {label}
        </h3>
        <IconButton label="ماه بعد" disabled={index === months.length - 1} onClick={() => setIndex(index + 1)}>
          <Icon name="fwd" size={17} />
        </IconButton>
      </header>
      {/* Six rows fit every month, so the sheet keeps its height while the months change. */}
      <div
        role="group"
        aria-label={label}
        className="grid h-80 auto-rows-[44px] grid-cols-7 justify-items-center gap-y-0.5"
      >
        {weekdayShortNames.map(name => (
          <span key={name} aria-hidden className="grid place-items-center font-bold text-[12px] text-faint">
            {name}
          </span>
        ))}
        {days.map((day, place) => (
          <button
            key={day}
            type="button"
            aria-pressed={day === value}
            aria-current={day === today ? 'date' : undefined}
            onClick={() => onPick(day)}
            style={place === 0 ? { gridColumnStart: weekdayIndex(day) + 1 } : undefined}
            className={mergeClassNames(
              'press-92 size-11 rounded-full font-extrabold text-[14px] text-ink hover:bg-ink/6',
              day === today && 'inset-ring-[1.5px] inset-ring-brand-mark',
              day === value && 'bg-grad-brand text-on-brand inset-ring-0',
            )}
          >
            {persianDayNumber(day)}
          </button>
        ))}
      </div>
    </div>
  )
}
