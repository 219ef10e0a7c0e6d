import { runWhenIdle } from '@/core/time/idle'
import { isAmbientRest } from '@/ui/env/signals'
import { scanLoopAnimations } from '@/ui/motion/endlessAnimations'

/** Animations with these names carry information, such as progress, so they are never paused. */
const restKeepPattern =
  /spin|shimmer|indeterminate|busy|pulse|ping|caret|countdown|ringing|runstep|chase|load|progress|think/i
const keepers = '[aria-busy="true"], [role="progressbar"], [role="status"], [data-loop-keep]'

const movingMs = 8000
const calmMs = 2000

/**
 * Limits decorative animations on weak devices. They pause when the student touches, types or scrolls, resume two
 * seconds after the last input, and pause again after running for eight seconds. Returns its cleanup.
 */
export function runAmbientRest(): () => void {
  const page = document.documentElement
  const stop = new AbortController()
  const options = { capture: true, passive: true, signal: stop.signal }
  const loops = new Set<Element>()
  let timer = window.setTimeout(rest, movingMs)
  let frame = 0
  let cancelSearch = () => {}

  function hold() {
    for (const element of loops) {
      if (!element.isConnected) loops.delete(element)
      else if (!element.closest(keepers)) element.setAttribute('data-rest-held', '')
    }
  }

  function rest() {
    clearTimeout(timer)
    if (isAmbientRest()) return
    page.setAttribute('data-ambient-rest', '')
    frame = requestAnimationFrame(hold)
  }

  function wake() {
    cancelAnimationFrame(frame)
    page.removeAttribute('data-ambient-rest')
    for (const element of loops) element.removeAttribute('data-rest-held')
  }

  function wakeLater() {
    clearTimeout(timer)
    timer = window.setTimeout(() => {
      wake()
      timer = window.setTimeout(rest, movingMs)
    }, calmMs)
  }

  function search() {
    for (const { target, name } of scanLoopAnimations()) {
      if (!restKeepPattern.test(name)) loops.add(target)
    }
    if (isAmbientRest()) hold()
  }

  function searchSoon() {
    cancelSearch()
    cancelSearch = runWhenIdle(search, { quietMs: 700 })
  }

  searchSoon()
  window.addEventListener('animationstart', searchSoon, options)
  for (const type of ['pointerdown', 'keydown', 'scroll']) window.addEventListener(type, rest, options)
  for (const type of ['pointerup', 'pointercancel', 'keydown', 'scroll']) {
    window.addEventListener(type, wakeLater, options)
  }

  return () => {
    stop.abort()
    clearTimeout(timer)
    cancelSearch()
    wake()
  }
}
