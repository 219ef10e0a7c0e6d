/*
 * Draws a month header and, under it, a strip of three pages: the week before, the week of
 * `selected` and the week after. The selection belongs to the caller: a tapped day goes out
 * through `onSelect`, a swipe or an arrow through `onShift`, and the strip is centred again when a
 * new `selected` comes back. Two helpers work on the elements behind React's back, through refs:
 * `useWeekStrip` scrolls the pages, and `watchBarCollapse` writes the styles of the collapse.
 */
import { useLayoutEffect, useRef } from 'react'
import { Button } from '@/ui/controls/Button'
import { IconButton } from '@/ui/controls/IconButton'
import { moveTabFocus } from '@/ui/controls/tabKeys'
import { useCanHover, useReducedMotion } from '@/ui/env/signals'
import { Icon } from '@/ui/icons/Icon'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { m } from '@/ui/motion/m'
import { indicatorSpring } from '@/ui/motion/presets'
import { addDays, persianMonthName, weekDaysOf, weekdayIndex } from '../../data/days/calendar'
import type { ExamTag } from '../exams/examTags'
import { watchBarCollapse } from './barCollapse'
import { useWeekStrip } from './useWeekStrip'
import { type DayMark, WeekBarDay } from './WeekBarDay'
import './weekBar.css'

interface WeekBarProps {
  selected: string
  /** The day that will be selected in a moment, or the selected one. */
  heading: string
  today: string
  /**
   * Is asked for 21 days on each render, since the weeks on both sides are drawn too.
   */
  markOf: (day: string) => DayMark
  examsOf: (day: string) => ExamTag[]
  onSelect: (day: string) => void
  /**
   * Gets −1 for the week before and 1 for the week after.
   */
  onShift: (weeks: number) => void
}

/**
 * The Set drops the second name when the first and last day share a month, so the dash appears
 * only for a week that spans two.
 */
const monthLabel = (days: string[]) => [...new Set([days[0]!, days[6]!].map(persianMonthName))].join(' – ')

/**
 * The three pages share this look so that their columns line up. Each is as wide as the strip and
 * can't shrink, so one week fills it.
 */
const pageLook = 'relative grid w-full shrink-0 snap-start snap-always grid-cols-7 px-2'

/** The days of the selected week. It sticks to the top of the page, and collapses while the day scrolls under it. */
export function WeekBar({ selected, heading, today, markOf, examsOf, onSelect, onShift }: WeekBarProps) {
  const canHover = useCanHover()
  const isMotionReduced = useReducedMotion()
  const marker = useRef<HTMLDivElement>(null)
  const card = useRef<HTMLDivElement>(null)
  const line = useRef<HTMLDivElement>(null)
  const bar = useRef<HTMLDivElement>(null)
  const header = useRef<HTMLDivElement>(null)
  const strip = useRef<HTMLDivElement>(null)
  const days = weekDaysOf(selected)
  // Where the pointer can hover, this stays false, and the other week appears only once `selected`
  // changes.
  const isMoving = !canHover && !days.includes(heading)
  // The days are compared as text. If `heading` is nine days after `selected`, it lies outside
  // `days` and isn't smaller, so the side is 1 and the strip glides to the last page.
  // `useWeekStrip` doesn't report a swipe to that same side, as that week is already on its way.
  const side = !isMoving ? 0 : heading < selected ? -1 : 1
  useWeekStrip(strip, { selected, side, isMotionReduced, onShift })
  // The refs are filled by the time a layout effect runs, and the bar is measured before the first
  // paint. The returned cleanup stops the old watcher before a change of `isMotionReduced` starts
  // another.
  useLayoutEffect(() => {
    const parts = { marker: marker.current!, card: card.current!, line: line.current! }
    return watchBarCollapse({ ...parts, bar: bar.current!, header: header.current! }, isMotionReduced)
  }, [isMotionReduced])

  // The key is the column, not the day, so the seven buttons of a page stay mounted and change
  // their content when the week does. Only the middle page can be reached with the Tab key,
  // because the outer two are hidden from screen readers.
  const cells = (weeks: number) =>
    days
      .map(day => addDays(day, 7 * weeks))
      .map((day, column) => (
        <WeekBarDay
          key={column}
          day={day}
          today={today}
          selected={day === selected}
          focusable={weeks === 0}
          mark={markOf(day)}
          exams={examsOf(day)}
          onSelect={onSelect}
        />
      ))

  return (
    <>
      <div ref={marker} />
      {/* The collapsed bar keeps its box, whose empty lower part must not catch taps on the day under it. */}
      <div className="pointer-events-none sticky top-0 z-10">
        <div ref={card} className="absolute -inset-x-4.5 bottom-0 origin-top bg-surf shadow-vm-card">
          <div ref={line} className="absolute inset-x-0 bottom-0 h-px bg-brand-mark/60" />
        </div>
        <div ref={bar} data-week-bar className="pointer-events-auto relative py-2">
          <div ref={header} className="mb-2 flex h-8 items-center gap-1.5 ps-3.5 pe-2.5">
            <Icon name="cal" size={16} className="text-brand-text" />
            <h2 className="label-middle flex-1 font-extrabold text-[13.5px] text-ink">{monthLabel(days)}</h2>
            {!days.includes(today) && (
              <Button size="xs" variant="tonal" pill onClick={() => onSelect(today)}>
                امروز
              </Button>
            )}
            <IconButton label="هفتهٔ قبل" size={32} round onClick={() => onShift(-1)}>
              <Icon name="back" size={15} />
            </IconButton>
            <IconButton label="هفتهٔ بعد" size={32} round onClick={() => onShift(1)}>
              <Icon name="fwd" size={15} />
            </IconButton>
          </div>
          <div
            ref={strip}
            tabIndex={-1}
            data-no-back-swipe
            className={mergeClassNames(
              '-my-1 flex snap-x snap-mandatory overflow-y-hidden overscroll-x-contain py-1',
              canHover ? 'overflow-x-hidden' : 'overflow-x-auto',
            )}
          >
            <div aria-hidden className={pageLook}>
              {cells(-1)}
            </div>
            <div role="tablist" aria-label="روزهای هفته" onKeyDown={moveTabFocus} className={pageLook}>
              <m.span
                aria-hidden
                initial={false}
                animate={{ x: `${-100 * weekdayIndex(selected)}%` }}
                transition={indicatorSpring}
                className="absolute inset-y-0 start-2 w-[calc((100%-16px)/7)] px-0.5"
              >
                <span className="block size-full rounded-vm-lg bg-grad-brand" />
              </m.span>
              {cells(0)}
            </div>
            <div aria-hidden className={pageLook}>
              {cells(1)}
            </div>
          </div>
        </div>
      </div>
    </>
  )
}
