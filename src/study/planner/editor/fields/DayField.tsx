/*
 * Offers the days for a task as a row of chips: any time first, then the days from today on. A day
 * of the form that lies outside that range gets a chip of its own at the end, so the current
 * choice can be seen and kept. The row is scrolled to the chosen chip once, when the field
 * appears.
 */
import { useEffectEvent, useLayoutEffect, useRef } from 'react'
import { ChipRow, FilterChip } from '@/ui/controls/FilterChip'
import { addDays, daysBetween, persianDayNumber, weekdayIndex, weekdayNames } from '../../../data/days/calendar'
import type { FormProps } from '../editorForm'
import { EditorSection } from './EditorSection'

const offeredDays = 14

/**
 * The distance in days is the index: 0 and 1 find a word, while 5, or -1 for yesterday, finds
 * nothing and falls back to the weekday and day number.
 */
const dayLabel = (day: string, today: string) =>
  ['امروز', 'فردا'][daysBetween(today, day)] ?? `${weekdayNames[weekdayIndex(day)]} ${persianDayNumber(day)}`

interface DayFieldProps extends Pick<FormProps, 'onChange'> {
  /** Null means any time. */
  value: string | null
  today: string
}

export function DayField({ value, today, onChange }: DayFieldProps) {
  const coming = Array.from({ length: offeredDays }, (_, index) => addDays(today, index))
  const days = value === null || coming.includes(value) ? coming : [...coming, value]
  const row = useRef<HTMLDivElement>(null)
  // Only the first few days fit, so a later one that the task has would otherwise be out of sight.
  const showChosen = useEffectEvent(() => {
    const chosen = row.current!.querySelector<HTMLElement>('[aria-pressed=true]')
    // Any time counts as today here, which gives index 0 and no scrolling.
    if (chosen && days.indexOf(value ?? today) > 1) {
      // This centres the chip: one 80 wide at offset 600 in a row 320 wide gives 600 - 120 = 480.
      chosen.parentElement!.scrollLeft = chosen.offsetLeft - (row.current!.clientWidth - chosen.offsetWidth) / 2
    }
  })
  // The empty list makes this run only on mount, before the first paint, so later picks don't move
  // the row.
  useLayoutEffect(() => showChosen(), [])

  return (
    <EditorSection
      icon="cal"
      title="کی؟"
      note={value === null ? 'بدون روز: تو «امروز» می‌مونه تا انجامش بدی.' : undefined}
    >
      <div ref={row} className="relative">
        <ChipRow className="-mx-3.5 gap-1.5 px-3.5">
          {[null, ...days].map(day => (
            <FilterChip key={day} tone="brand" selected={day === value} onClick={() => onChange({ day })}>
              {day === null ? 'هر وقت' : dayLabel(day, today)}
            </FilterChip>
          ))}
        </ChipRow>
      </div>
    </EditorSection>
  )
}
