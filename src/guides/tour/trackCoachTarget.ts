import { findCoachTarget } from '@/ui/activity/coachTarget'
import { findScrollFrame } from '@/ui/surfaces/findScrollFrame'
import type { Rect } from './coachPlace'

export type CoachTargetView =
  { state: 'none' | 'searching' | 'missing' } | { state: 'found'; element: HTMLElement; rect: Rect; radius: number }

const lookEveryMs = 120
const checkEveryMs = 300
/** A target closer than this to an edge of the window is scrolled to the window's middle. */
const edge = { top: 64, bottom: 96 }
const settleMs = 700
const scrollMs = 1100
const restMs = 250
const longestRunMs = 4000

/**
 * Looks for a target for up to `waitMs`, scrolls it into view and follows it as it moves. Calls `report` on every
 * change. Returns its cleanup.
 */
export function trackCoachTarget(
  id: string,
  { waitMs, isStill, report }: { waitMs: number; isStill: boolean; report: (view: CoachTargetView) => void },
): () => void {
  const startedAt = performance.now()
  let stop = () => {}

  function look() {
    const element = findCoachTarget(id)
    if (element) {
      stop = follow(element, isStill, report, look)
    } else if (performance.now() - startedAt < waitMs) {
      const timer = setTimeout(look, lookEveryMs)
      stop = () => clearTimeout(timer)
    } else {
      report({ state: 'missing' })
    }
  }
  look()
  return () => stop()
}

function follow(
  element: HTMLElement,
  isStill: boolean,
  report: (view: CoachTargetView) => void,
  onGone: () => void,
): () => void {
  let shown: { rect: Rect; radius: number } | undefined
  let frame = 0
  let changedAt = 0

  /** Reports the target's box if it has changed. Returns true when the target has moved or been resized. */
  function measure(): boolean {
    const { x, y, width, height } = element.getBoundingClientRect()
    const rect = { x, y, width, height }
    const radius = cornerRadius(element, rect)
    const hasMoved = !shown || !isNear(rect, shown.rect)
    if (hasMoved) changedAt = performance.now()
    if (hasMoved || shown?.radius !== radius) {
      shown = { rect, radius }
      report({ state: 'found', element, ...shown })
    }
    return hasMoved
  }

  /** Measures at every frame until the target has come to rest. */
  function followFor(atLeastMs: number) {
    const from = performance.now()
    cancelAnimationFrame(frame)
    frame = requestAnimationFrame(function next(now) {
      measure()
      const isMoving = now - from < atLeastMs || now - changedAt < restMs || isOutOfView(element)
      if (isMoving && now - from < longestRunMs) frame = requestAnimationFrame(next)
    })
  }
  function measureSoon() {
    cancelAnimationFrame(frame)
    frame = requestAnimationFrame(measure)
  }

  const hasScrolled = bringIntoView(element, isStill)
  measure()
  followFor(hasScrolled ? scrollMs : settleMs)

  const listening = new AbortController()
  window.addEventListener('resize', measureSoon, listening)
  window.addEventListener('scroll', measureSoon, { capture: true, passive: true, signal: listening.signal })
  const sizes = new ResizeObserver(measureSoon)
  sizes.observe(element)
  const check = setInterval(() => {
    if (!element.isConnected) {
      stop()
      onGone()
    } else if (measure()) followFor(0)
  }, checkEveryMs)

  function stop() {
    cancelAnimationFrame(frame)
    clearInterval(check)
    sizes.disconnect()
    listening.abort()
  }
  return stop
}

const isNear = (a: Rect, b: Rect) =>
  (['x', 'y', 'width', 'height'] as const).every(side => Math.abs(a[side] - b[side]) < 0.5)

function isOutOfView(element: Element) {
  const { top, bottom } = element.getBoundingClientRect()
  return bottom <= 0 || top >= window.innerHeight
}

/**
 * Scrolls only the target's own scroll container, so that ancestors such as sheets are not shifted. Returns true if it
 * scrolled.
 */
function bringIntoView(element: HTMLElement, isStill: boolean): boolean {
  const { top, bottom, height } = element.getBoundingClientRect()
  if (top >= edge.top && bottom <= window.innerHeight - edge.bottom) return false
  // A target that is taller than the window can't be shown whole, and centring it would scroll its beginning away.
  if (height > window.innerHeight && top >= edge.top && top < window.innerHeight / 2) return false
  const frame = findScrollFrame(element)
  if (!frame) return false
  const before = frame.scrollTop
  const by = top + height / 2 - window.innerHeight / 2
  const end = Math.max(0, Math.min(before + by, frame.scrollHeight - frame.clientHeight))
  if (Math.abs(end - before) < 1) return false
  frame.scrollTo({ top: end, behavior: isStill ? 'instant' : 'smooth' })
  return true
}

function cornerRadius(element: Element, { width, height }: Rect): number {
  const value = getComputedStyle(element).borderTopLeftRadius
  const radius = Number.parseFloat(value)
  if (Number.isNaN(radius)) return 12
  if (radius > 0) return value.includes('%') ? (radius / 100) * Math.min(width, height) : radius
  // A plain wrapper has no radius of its own, so use that of the child that fills its width.
  const inner = element.firstElementChild
  const box = inner?.getBoundingClientRect()
  return box && Math.abs(box.width - width) < 1 ? cornerRadius(inner!, box) : 0
}
