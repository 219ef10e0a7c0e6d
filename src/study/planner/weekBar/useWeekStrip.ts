import { type RefObject, useLayoutEffect, useRef } from 'react'
import { useLatestCallback } from '@/ui/activity/useLatestCallback'
import { settledSlideIndex } from '@/ui/env/settledSlideIndex'
import { middleSlide, onWidthChange, restMs, scrollToSlide, slideGeometry } from '../pager/slides'

/** Just after the strip is recentred, the browser may still report the scroll that led there. */
const quietAfterRecentreMs = 400

/** The page to which the strip scrolls by itself, until the student takes hold of it. */
type Glide = RefObject<number | null>

function watchWeekStrip(strip: HTMLElement, glide: Glide, onShift: (weeks: number) => void) {
  const recentre = () => scrollToSlide(strip, middleSlide, 'instant')
  const recentredAt = performance.now()
  let timer: ReturnType<typeof setTimeout> | undefined

  function checkAfter(delayMs: number) {
    clearTimeout(timer)
    timer = setTimeout(check, delayMs)
  }

  function check() {
    const earlyMs = recentredAt + quietAfterRecentreMs - performance.now()
    if (earlyMs > 0) return checkAfter(earlyMs)
    const page = settledSlideIndex({ ...slideGeometry(strip), gliding: glide.current })
    if (page !== null && page !== middleSlide) onShift(page - middleSlide)
  }

  recentre()
  // Chromium adds the rest of a running smooth scroll to a jump, before the next frame. So the strip jumps once more.
  const frame = requestAnimationFrame(recentre)
  const [event, delayMs] = 'onscrollend' in window ? ['scrollend', 0] : ['scroll', restMs]
  const onScroll = () => checkAfter(delayMs)
  const takeHold = () => {
    glide.current = null
  }
  strip.addEventListener(event, onScroll, { passive: true })
  strip.addEventListener('touchstart', takeHold, { passive: true })
  strip.addEventListener('wheel', takeHold, { passive: true })
  const stopResizing = onWidthChange(strip, recentre)
  return () => {
    clearTimeout(timer)
    cancelAnimationFrame(frame)
    strip.removeEventListener(event, onScroll)
    strip.removeEventListener('touchstart', takeHold)
    strip.removeEventListener('wheel', takeHold)
    stopResizing()
  }
}

interface WeekStrip {
  selected: string
  /** On which side of the selected week the day is that will be selected in a moment: -1, 0 or 1. */
  side: number
  isMotionReduced: boolean
  onShift: (weeks: number) => void
}

/**
 * Keeps the strip of three weeks on its middle page, and reports a swipe to one of the others. While another week is on
 * its way, the strip shows the page on that side.
 */
export function useWeekStrip(
  strip: RefObject<HTMLElement | null>,
  { selected, side, isMotionReduced, onShift }: WeekStrip,
) {
  const shift = useLatestCallback((weeks: number) => {
    if (weeks !== side) onShift(weeks)
  })
  const glide: Glide = useRef(null)
  useLayoutEffect(() => {
    glide.current = middleSlide + side
    scrollToSlide(strip.current!, middleSlide + side, isMotionReduced ? 'instant' : 'smooth')
  }, [strip, side, isMotionReduced])
  // The strip is recentred for every new day, because a swipe of the days can overtake a swipe to another week. This comes
  // last, so that the day's arrival ends the glide to it: the student may have taken hold of the strip again.
  useLayoutEffect(() => {
    glide.current = null
    return watchWeekStrip(strip.current!, glide, shift)
  }, [strip, selected, shift])
}
