import { settledSlideIndex } from '@/ui/env/settledSlideIndex'
import { watchMouseDrag } from './mouseDrag'
import { createPaneLift, fillUnderWeekBar } from './paneLift'
import { middleSlide, onWidthChange, restMs, scrollToSlide, slideGeometry } from './slides'

interface PagerOptions {
  isMotionReduced: () => boolean
  /** The pager has come to rest on a pane. After a neighbour it does nothing more until it is recentred. */
  onRest: (pane: number, swiped: boolean) => void
}

export type PagerScroll = ReturnType<typeof watchPagerScroll>

/** Follows the pager's scrolling outside React, so that a swipe renders nothing until it has settled. */
export function watchPagerScroll(pager: HTMLElement, { isMotionReduced, onRest }: PagerOptions) {
  const lift = createPaneLift(pager)
  const stopped = new AbortController()
  const listening = { signal: stopped.signal, passive: true }
  let glide: { pane: number; swiped: boolean } | null = null
  let isSettled = false
  let isHeld = false
  let timer: ReturnType<typeof setTimeout> | undefined
  let frame = 0

  function checkSoon() {
    clearTimeout(timer)
    timer = setTimeout(check, restMs)
  }

  // A busy page can deliver the timer in the middle of a scroll, so the offset must also hold for one more frame.
  function check() {
    const offset = pager.scrollLeft
    cancelAnimationFrame(frame)
    frame = requestAnimationFrame(() => {
      if (isSettled || isHeld) return
      if (pager.scrollLeft === offset) settle()
      else checkSoon()
    })
  }

  function settle() {
    const pane = settledSlideIndex({ ...slideGeometry(pager), gliding: glide?.pane ?? null })
    if (pane === null) return
    const swiped = glide?.swiped ?? true
    isSettled = pane !== middleSlide
    if (!isSettled) {
      endGlide()
      lift.drop()
    }
    onRest(pane, swiped)
  }

  function glideTo(pane: number, swiped = false) {
    glide = { pane, swiped }
    if (pane !== middleSlide) lift.apply()
    scrollToSlide(pager, pane, isMotionReduced() ? 'instant' : 'smooth')
    // There is no scroll event if the pager is on that pane already.
    checkSoon()
  }

  // Snapping stays off after a drag until its glide has ended, because turning it on makes the pager jump.
  function endGlide() {
    glide = null
    pager.removeAttribute('data-dragging')
  }

  function recentre() {
    isSettled = false
    endGlide()
    scrollToSlide(pager, middleSlide, 'instant')
    lift.land()
  }

  function onScroll() {
    if (Math.abs(Math.abs(pager.scrollLeft) - middleSlide * pager.clientWidth) > 2) lift.apply()
    checkSoon()
  }

  function onTouchEnd(event: Event) {
    isHeld = [...(event as TouchEvent).touches].some(({ target }) => pager.contains(target as Node))
    checkSoon()
  }

  function onTouchStart({ target }: TouchEvent) {
    isHeld = true
    endGlide()
    // A touch ends on the element where it began, and doesn't reach the pager if that element is removed meanwhile.
    target?.addEventListener('touchend', onTouchEnd, listening)
    target?.addEventListener('touchcancel', onTouchEnd, listening)
  }

  pager.addEventListener('scroll', onScroll, listening)
  pager.addEventListener('scrollend', check, listening)
  pager.addEventListener('touchstart', onTouchStart, listening)
  pager.addEventListener('wheel', ({ deltaX }) => deltaX !== 0 && endGlide(), listening)
  watchMouseDrag(
    pager,
    {
      onLock() {
        isHeld = true
        pager.setAttribute('data-dragging', '')
        lift.apply()
      },
      onRelease(step) {
        isHeld = false
        glideTo(middleSlide + step, true)
      },
    },
    stopped.signal,
  )
  const cleanups = [fillUnderWeekBar(pager), onWidthChange(pager, recentre)]

  return {
    glideTo,
    recentre,
    stop() {
      stopped.abort()
      clearTimeout(timer)
      cancelAnimationFrame(frame)
      for (const cleanup of cleanups) cleanup()
    },
  }
}
