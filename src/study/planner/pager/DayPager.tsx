import {
  type ReactNode,
  type Ref,
  useDeferredValue,
  useImperativeHandle,
  useLayoutEffect,
  useRef,
  useState,
} from 'react'
import { useLatestCallback } from '@/ui/activity/useLatestCallback'
import { useReducedMotion } from '@/ui/env/signals'
import { addDays } from '../../data/days/calendar'
import css from './DayPager.module.css'
import { type PagerScroll, watchPagerScroll } from './pagerScroll'
import { middleSlide } from './slides'

export interface DayPagerHandle {
  goTo: (day: string) => void
}

interface DayPagerProps {
  ref: Ref<DayPagerHandle>
  day: string
  /** A neighbour has settled. The owner must answer by making it the shown day. */
  onSettle: (day: string, swiped: boolean) => void
  children: (day: string) => ReactNode
}

/** A day that is further away takes the place of the neighbour on its side, so that reaching it is one glide. */
const paneDays = (day: string, farDay: string | null) => [
  farDay && farDay < day ? farDay : addDays(day, -1),
  day,
  farDay && farDay > day ? farDay : addDays(day, 1),
]

/** Shows a day between its two neighbours. After each move the panes are shifted and the pager is put back in the middle. */
export function DayPager({ ref, day, onSettle, children: renderPane }: DayPagerProps) {
  const element = useRef<HTMLDivElement>(null)
  const scroll = useRef<PagerScroll>(null)
  const [far, setFar] = useState<{ from: string; to: string } | null>(null)
  if (far && far.from !== day) setFar(null)
  const farDay = far?.from === day ? far.to : null
  const days = paneDays(day, farDay)
  // A new neighbour is out of sight, so it is rendered in the background and can't delay the day that is shown.
  const earlierDay = useDeferredValue(day, '')
  const isDrawn = (paneDay: string) =>
    paneDay === day || paneDay === farDay || (earlierDay !== '' && paneDays(earlierDay, null).includes(paneDay))

  const reducedMotion = useReducedMotion()
  const isMotionReduced = useLatestCallback(() => reducedMotion)
  const onRest = useLatestCallback((pane: number, swiped: boolean) => {
    if (pane === middleSlide) setFar(null)
    else onSettle(days[pane]!, swiped)
  })

  useLayoutEffect(() => {
    scroll.current = watchPagerScroll(element.current!, { isMotionReduced, onRest })
    return scroll.current.stop
  }, [isMotionReduced, onRest])
  useLayoutEffect(() => scroll.current!.recentre(), [day])
  useLayoutEffect(() => {
    if (far) scroll.current!.glideTo(middleSlide + (far.to < far.from ? -1 : 1))
  }, [far])

  useImperativeHandle(ref, () => ({
    goTo(target) {
      if (scroll.current!.isSettled()) return
      if (days.includes(target)) scroll.current!.glideTo(days.indexOf(target))
      else setFar({ from: day, to: target })
    },
  }))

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
