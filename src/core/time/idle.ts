import { useEffect } from 'react'

const activities = [
  'pointerdown',
  'pointerup',
  'keydown',
  'wheel',
  'scroll',
  'touchmove',
  'animationstart',
  'transitionrun',
] as const

let latestActivity = Number.NEGATIVE_INFINITY
let tracking = false

/** Starts recording the time of the latest input or animation start. Further calls do nothing. */
export function trackInputActivity() {
  if (tracking) return
  tracking = true
  const note = () => {
    latestActivity = performance.now()
  }
  for (const type of activities) window.addEventListener(type, note, { capture: true, passive: true })
}

function requestIdle(run: () => void) {
  if (!window.requestIdleCallback) {
    const timer = setTimeout(run, 50)
    return () => clearTimeout(timer)
  }
  const request = window.requestIdleCallback(run, { timeout: 2000 })
  return () => window.cancelIdleCallback(request)
}

/**
 * Runs the task when the browser is idle and there has been no activity for `quietMs`. After `maxWaitMs` it runs at the
 * next idle moment, whatever the student is doing. Returns a function that cancels it.
 */
export function runWhenIdle(task: () => void, { quietMs = 1200, maxWaitMs = 10_000 } = {}) {
  trackInputActivity()
  const start = performance.now()
  let cancel = () => {}

  function remainingMs() {
    const now = performance.now()
    return Math.min(quietMs - (now - latestActivity), maxWaitMs - (now - start))
  }

  function wait() {
    const leftMs = remainingMs()
    if (leftMs > 0) {
      const timer = setTimeout(wait, leftMs + 16)
      cancel = () => clearTimeout(timer)
    } else cancel = requestIdle(() => (remainingMs() > 0 ? wait() : task()))
  }

  wait()
  return () => cancel()
}

/** Runs the task once the page is idle, and again whenever `task` changes. A rejection is ignored. */
export function useIdleTask(task: () => Promise<unknown>) {
  useEffect(() => runWhenIdle(() => void task().catch(() => {})), [task])
}
