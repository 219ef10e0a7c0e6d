import { type PointerEvent, type TouchEvent, useEffect, useEffectEvent, useRef, useState } from 'react'
import { useScreenSeen } from '@/ui/env/screenActive'
import { useReducedMotion } from '@/ui/env/signals'

const slideMs = 5000
const resumeAfterMs = 4000
const settleMs = 140
/** How far the copy may be from its place for the jump to the first slide to go unnoticed, in px. */
const jumpTolerance = 4

/** Moves the track of a carousel with `count` slides, which are followed by a copy of the first one. */
export function useExamCarousel(count: number) {
  const track = useRef<HTMLDivElement>(null)
  const bar = useRef<HTMLSpanElement>(null)
  const frame = useRef(0)
  const settling = useRef<ReturnType<typeof setTimeout>>(undefined)
  const [nearest, setNearest] = useState(0)
  const [isHeld, setHeld] = useState(false)
  const [resumeAt, setResumeAt] = useState(0)
  const canPlay = useCanPlay(track)
  const active = nearest % count

  const pause = () => setResumeAt(Date.now() + resumeAfterMs)

  function release() {
    setHeld(false)
    pause()
  }

  function follow() {
    frame.current ||= requestAnimationFrame(() => {
      frame.current = 0
      if (track.current) setNearest(nearestSlide(track.current))
    })
    clearTimeout(settling.current)
    settling.current = setTimeout(() => {
      if (track.current) leaveCopy(track.current, count)
    }, settleMs)
  }

  useEffect(
    () => () => {
      cancelAnimationFrame(frame.current)
      clearTimeout(settling.current)
    },
    [],
  )

  const releaseMouse = useEffectEvent((event: globalThis.PointerEvent) => {
    if (event.pointerType !== 'touch') release()
  })
  // A mouse button can be released outside the track.
  useEffect(() => {
    if (!isHeld) return
    const listener = (event: globalThis.PointerEvent) => releaseMouse(event)
    window.addEventListener('pointerup', listener)
    window.addEventListener('pointercancel', listener)
    return () => {
      window.removeEventListener('pointerup', listener)
      window.removeEventListener('pointercancel', listener)
    }
  }, [isHeld])

  useEffect(() => {
    if (!canPlay || isHeld) return
    let filling: Animation | undefined
    let next: ReturnType<typeof setTimeout> | undefined
    const waiting = setTimeout(
      () => {
        filling = bar.current?.animate({ transform: ['scaleX(0)', 'scaleX(1)'] }, slideMs)
        next = setTimeout(() => track.current && goTo(track.current, active + 1, 'smooth'), slideMs)
      },
      Math.max(0, resumeAt - Date.now()),
    )
    return () => {
      clearTimeout(waiting)
      clearTimeout(next)
      filling?.cancel()
    }
  }, [canPlay, isHeld, active, resumeAt])

  return {
    active,
    bar,
    trackProps: {
      ref: track,
      onScroll: follow,
      onWheel: pause,
      onTouchStart: () => setHeld(true),
      onTouchEnd: (event: TouchEvent) => event.touches.length === 0 && release(),
      onTouchCancel: (event: TouchEvent) => event.touches.length === 0 && release(),
      onPointerDown: (event: PointerEvent) => event.pointerType !== 'touch' && setHeld(true),
    },
    showSlide(index: number) {
      pause()
      // The jump from the copy would end a glide that has just begun. The scroll events of the glide plan it anew.
      clearTimeout(settling.current)
      if (track.current) goTo(track.current, index, 'smooth')
    },
  }
}

/** Returns whether the carousel may move by itself: somebody must be able to see it, and not mind. */
function useCanPlay(track: { current: HTMLElement | null }) {
  const isScreenSeen = useScreenSeen()
  const isStill = useReducedMotion()
  const [isInView, setInView] = useState(typeof IntersectionObserver === 'undefined')

  useEffect(() => {
    if (!track.current || typeof IntersectionObserver === 'undefined') return
    const observer = new IntersectionObserver(entries => setInView(entries.at(-1)!.intersectionRatio >= 0.5), {
      threshold: 0.5,
    })
    observer.observe(track.current)
    return () => observer.disconnect()
  }, [track])

  return !isStill && isScreenSeen && isInView
}

/** Returns for each slide how far the track has to be scrolled to bring it to its place. */
function slideDistances(track: HTMLElement) {
  const edge = getComputedStyle(track).direction === 'ltr' ? 'left' : 'right'
  const start = track.getBoundingClientRect()[edge]
  return [...track.querySelectorAll('[data-slide]')].map(slide => slide.getBoundingClientRect()[edge] - start)
}

function nearestSlide(track: HTMLElement) {
  const distances = slideDistances(track).map(Math.abs)
  return distances.indexOf(Math.min(...distances))
}

/** `scrollBy` would stop at the first slide on the way. */
const goTo = (track: HTMLElement, index: number, behavior: ScrollBehavior) =>
  track.scrollTo({ left: track.scrollLeft + slideDistances(track)[index]!, behavior })

function leaveCopy(track: HTMLElement, copy: number) {
  const distances = slideDistances(track)
  if (nearestSlide(track) !== copy || Math.abs(distances[copy]!) > jumpTolerance) return
  goTo(track, 0, 'instant')
}
