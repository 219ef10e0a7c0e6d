import { findCoachTarget } from '@/ui/activity/coachTarget'
import type { Rect } from './coachPlace'

export type CoachTargetView =
  { state: 'none' | 'searching' | 'missing' } | { state: 'found'; element: HTMLElement; rect: Rect; radius: number }

const lookEveryMs = 120
const checkEveryMs = 300
const settleMs = 700
const restMs = 250
const longestRunMs = 4000

/**
 * Looks for a target for up to `waitMs`, and follows it as it moves. Calls `report` on every change. Returns its
 * cleanup.
 */
export function trackCoachTarget(
  id: string,
  { waitMs, report }: { waitMs: number; report: (view: CoachTargetView) => void },
): () => void {
  const startedAt = performance.now()
  let stop = () => {}

  function look() {
    const element = findCoachTarget(id)
    if (element) {
      stop = follow(element, report, look)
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

function follow(element: HTMLElement, report: (view: CoachTargetView) => void, onGone: () => void): () => void {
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

  measure()
  followFor(settleMs)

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
