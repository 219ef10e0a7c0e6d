import { type RefObject, useLayoutEffect } from 'react'
import { useLatestCallback } from '@/ui/activity/useLatestCallback'
import { settledSlideIndex } from '@/ui/env/settledSlideIndex'
import { middleSlide, onWidthChange, restMs, scrollToSlide, slideGeometry } from '../pager/slides'

/** Just after the strip is recentred, the browser may still report the scroll that led there. */
const quietAfterRecentreMs = 400

function watchWeekStrip(strip: HTMLElement, onShift: (weeks: number) => void) {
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
    const page = settledSlideIndex({ ...slideGeometry(strip), gliding: null })
    if (page !== null && page !== middleSlide) onShift(page - middleSlide)
  }

  recentre()
  // Chromium adds the rest of a running smooth scroll to a jump, before the next frame. So the strip jumps once more.
  const frame = requestAnimationFrame(recentre)
  const [event, delayMs] = 'onscrollend' in window ? ['scrollend', 0] : ['scroll', restMs]
  const onScroll = () => checkAfter(delayMs)
  strip.addEventListener(event, onScroll, { passive: true })
  const stopResizing = onWidthChange(strip, recentre)
  return () => {
    clearTimeout(timer)
    cancelAnimationFrame(frame)
    strip.removeEventListener(event, onScroll)
    stopResizing()
  }
}

/** Keeps the strip of three weeks on its middle page, and reports a swipe to one of the others. */
export function useWeekStrip(strip: RefObject<HTMLElement | null>, selected: string, onShift: (weeks: number) => void) {
  const shift = useLatestCallback(onShift)
  // The strip is recentred for every new day, because a swipe of the days can overtake a swipe to another week.
  useLayoutEffect(() => watchWeekStrip(strip.current!, shift), [strip, selected, shift])
}
