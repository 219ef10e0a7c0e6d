import { type ReactNode, useDeferredValue, useLayoutEffect, useRef } from 'react'
import { flushSync } from 'react-dom'
import { useLatestCallback } from '@/ui/activity/useLatestCallback'
import { useReducedMotion } from '@/ui/env/signals'
import { addDays } from '../../data/days/calendar'
import css from './DayPager.module.css'
import { type PagerScroll, watchPagerScroll } from './pagerScroll'
import { middleSlide } from './slides'

/** A way from the shown day to the one that the student has asked for. Each new one begins another glide. */
export interface DayMove {
  from: string
  to: string
}

interface DayPagerProps {
  day: string
  move: DayMove | null
  /** A neighbour has settled. The owner must answer by making it the shown day. */
  onSettle: (day: string, swiped: boolean) => void
  /** The pager rests on the shown day again, so that no move is under way. */
  onStay: () => void
  children: (day: string) => ReactNode
}

/** A day that is further away takes the place of the neighbour on its side, so that reaching it is one glide. */
const paneDays = (day: string, farDay: string | null) => [
  farDay && farDay < day ? farDay : addDays(day, -1),
  day,
  farDay && farDay > day ? farDay : addDays(day, 1),
]

/** Shows a day between its two neighbours. After each move the panes are shifted and the pager is put back in the middle. */
export function DayPager({ day, move, onSettle, onStay, children: renderPane }: DayPagerProps) {
  const element = useRef<HTMLDivElement>(null)
  const scroll = useRef<PagerScroll>(null)
  const nextDay = move?.to ?? null
  const days = paneDays(day, nextDay)
  // A new neighbour is out of sight, so it is rendered in the background and can't delay the day that is shown.
  const earlierDay = useDeferredValue(day, '')
  const isDrawn = (paneDay: string) =>
    paneDay === day || paneDay === nextDay || (earlierDay !== '' && paneDays(earlierDay, null).includes(paneDay))

  const reducedMotion = useReducedMotion()
  const isMotionReduced = useLatestCallback(() => reducedMotion)
  const onRest = useLatestCallback((pane: number, swiped: boolean) => {
    if (pane === middleSlide) onStay()
    // A click that came before the new day is shown would count from the old one.
    else flushSync(() => onSettle(days[pane]!, swiped))
  })

  useLayoutEffect(() => {
    scroll.current = watchPagerScroll(element.current!, { isMotionReduced, onRest })
    return scroll.current.stop
  }, [isMotionReduced, onRest])
  useLayoutEffect(() => scroll.current!.recentre(), [day])
  useLayoutEffect(() => {
    if (move) scroll.current!.glideTo(middleSlide + Math.sign(move.to.localeCompare(move.from)))
  }, [move])

  return (
    <div ref={element} data-day-pager data-no-back-swipe className={css.pager}>
      {days.map(paneDay => (
        <div
          key={paneDay}
          data-day-pane={paneDay}
          inert={paneDay !== day}
          aria-hidden={paneDay !== day || undefined}
          className={css.pane}
        >
          {isDrawn(paneDay) && renderPane(paneDay)}
        </div>
      ))}
    </div>
  )
}
