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

/** Notes when the student last did something; the app starts it once. */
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
 * Runs the task at an idle moment after `quietMs` without activity, and once `maxWaitMs` has passed at the next idle
 * moment whatever the student does. Gives a function that cancels it.
 */
export function runWhenIdle(task: () => void, { quietMs = 1200, maxWaitMs = 10_000 } = {}) {
  trackInputActivity()
  const start = performance.now()
  let cancel = () => {}

  function remaining() {
    const now = performance.now()
    return Math.min(quietMs - (now - latestActivity), maxWaitMs - (now - start))
  }

  function wait() {
    const left = remaining()
    if (left > 0) {
      const timer = setTimeout(wait, left + 16)
      cancel = () => clearTimeout(timer)
    } else cancel = requestIdle(() => (remaining() > 0 ? wait() : task()))
  }

  wait()
  return () => cancel()
}

/** Runs the task once the page is idle, and again when another task is given. */
export function useIdleTask(task: () => Promise<unknown>) {
  useEffect(() => runWhenIdle(() => void task().catch(() => {})), [task])
}
