/*
 * Shows one day of an exam as a card with its date, its format and a row for each section. The
 * card keeps no state and passes changes up by two ways: onChange carries fields of the sitting,
 * including a whole new `sections` array when a row is added or removed, while onChangeSection
 * carries a change within one section by its key. The pickers for the day and the book are opened
 * by the owner, so the card only asks for them.
 */
import { toPersianDigits } from '@/core/format/persian'
import type { BookRecord } from '@/core/nav/bookRecord'
import { daysBetween, weekdayIndex, weekdayNames } from '@/study/data/days/calendar'
import { takingRow } from '@/ui/activity/strayTaps'
import { Button } from '@/ui/controls/Button'
import { IconButton } from '@/ui/controls/IconButton'
import { SegmentedControl } from '@/ui/controls/SegmentedControl'
import { Icon } from '@/ui/icons/Icon'
import { examDayParts } from '../examDay'
import { examFormats } from '../examLabels'
import { CustomSectionRow } from './CustomSectionRow'
import { type EditedSection, type EditedSitting, newSection } from './editedExam'

interface CustomSittingCardProps {
  sitting: EditedSitting
  books: readonly BookRecord[]
  today: string
  /** Counts from 1. Null if the exam has only this sitting. */
  place: number | null
  onChange: (change: Partial<EditedSitting>) => void
  onChangeSection: (key: number, change: Partial<EditedSection>) => void
  /**
   * Left out when the sitting may not be removed, and then the button isn't drawn.
   */
  onRemove?: () => void
  onPickDay: () => void
  /**
   * Hands over the section itself, since the owner needs its key to store the book and its book_id
   * to mark the current one.
   */
  onPickBook: (section: EditedSection) => void
}

/**
 * The control expects `value` where the labels have `key`. The list is fixed, so it is built once
 * for all cards.
 */
const formats = examFormats.map(({ key, label }) => ({ value: key, label }))

export function CustomSittingCard(props: CustomSittingCardProps) {
  const { sitting, books, today, place, onChange, onChangeSection, onRemove, onPickDay, onPickBook } = props
  // A removed row is filtered out by identity and not by key, which works because the rows are
  // drawn from this same array.
  const { sections } = sitting
  return (
    <div className="flex flex-col gap-3 rounded-vm-xl bg-ink/4 p-3">
      <div className="flex items-center gap-1.5">
        <DayButton day={sitting.day} today={today} place={place} onClick={onPickDay} />
        {onRemove && (
          <IconButton label="حذف این روز" tone="plain" className="text-faint" data-final onClick={takingRow(onRemove)}>
            <Icon name="trash" size={17} />
          </IconButton>
        )}
      </div>
      <SegmentedControl
        aria-label="نوع امتحان"
        segments={formats}
        value={sitting.format}
        onChange={format => onChange({ format })}
      />
      <h4 className="font-extrabold text-[12.5px] text-mut">درس‌های این روز</h4>
      {sections.map(section => (
        <CustomSectionRow
          key={section.key}
          section={section}
          books={books}
          onChange={change => onChangeSection(section.key, change)}
          onRemove={() => onChange({ sections: sections.filter(other => other !== section) })}
          onPickBook={() => onPickBook(section)}
        />
      ))}
      <Button
        size="sm"
        variant="tonal"
        className="self-start"
        icon={<Icon name="plus" size={14} strokeWidth={2.4} />}
        onClick={() => onChange({ sections: [...sections, newSection()] })}
      >
        یه درس دیگه این روز
      </Button>
    </div>
  )
}

interface DayButtonProps extends Pick<CustomSittingCardProps, 'today' | 'place'> {
  day: string
  onClick: () => void
}

function DayButton({ day, today, place, onClick }: DayButtonProps) {
  const parts = examDayParts(day)
  // Looked up only if the day could be split into parts. Otherwise the button shows a question
  // mark, and the weekday and the distance, which both need a real day, are left out.
  const weekday = parts && weekdayNames[weekdayIndex(day)]!
  return (
    <button
      type="button"
      onClick={onClick}
      className="press-98 flex min-w-0 flex-1 items-center gap-3 rounded-vm-lg bg-surf p-2 pe-3 text-start inset-ring inset-ring-line-strong"
    >
      <span className="w-14 shrink-0 rounded-vm-md bg-brand-quiet py-1.5 text-center text-[11px] text-brand-text leading-tight">
        <strong className="block font-black text-[18px]">{parts?.day ?? '؟'}</strong>
        {parts?.month}
      </span>
      <span className="min-w-0 flex-1">
        {weekday && (
          <>
            <span className="block truncate font-extrabold text-[14px] text-ink">
              {place === null ? weekday : `روز ${toPersianDigits(place)}، ${weekday}`}
            </span>
            <span className="block text-[12px] text-mut">{distanceLabel(daysBetween(today, day))}</span>
          </>
        )}
      </span>
      <span className="shrink-0 font-bold text-[12px] text-brand-text">عوض کردن</span>
    </button>
  )
}

/**
 * Expects whole days counted from today: -2 gives «برگزار شد», 0 «امروز», 1 «فردا» and 5 «۵ روز
 * دیگه». Days in the past aren't counted out, so yesterday and last month read the same.
 */
function distanceLabel(days: number) {
  if (days < 0) return 'برگزار شد'
  if (days === 0) return 'امروز'
  return days === 1 ? 'فردا' : `${toPersianDigits(days)} روز دیگه`
}
