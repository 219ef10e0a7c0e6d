import { runWhenIdle } from '@/core/time/idle'
import { wait } from '@/core/time/wait'
import { findScrollFrame } from '@/ui/surfaces/findScrollFrame'

type Reveal = () => Promise<unknown>

const nearbyMargin = '1200px 0px'
const revealsWhenIdle = 4
/** While one scene's picture is compressed on another thread, the next ones are painted. */
const revealsAtOnce = 3

/** Boxes that wait for an idle moment, in the order in which they were added. */
const waiting = new Map<Element, Reveal>()
/** Boxes whose turn has come. */
const due = new Map<Element, Reveal>()
let isIdleAwaited = false
let running = 0

function awaitIdle() {
  if (isIdleAwaited || waiting.size === 0) return
  isIdleAwaited = true
  runWhenIdle(takeWaiting, { quietMs: 400, maxWaitMs: 1200 })
}

function takeWaiting() {
  isIdleAwaited = false
  for (const [box, reveal] of [...waiting].slice(0, revealsWhenIdle)) makeDue(box, reveal)
  awaitIdle()
}

function makeDue(box: Element, reveal: Reveal) {
  waiting.delete(box)
  due.set(box, reveal)
  if (running < revealsAtOnce) void revealDue()
}

async function revealDue() {
  running += 1
  // A task for each, so that frames and taps come in between.
  for (await wait(0); due.size > 0; await wait(0)) await due.get(nearestToMiddle([...due.keys()]))!()
  running -= 1
}

/** After a fling or a jump, the scenes on the screen come before those that were only passed. */
function nearestToMiddle(boxes: Element[]) {
  const distances = boxes.map(box => Math.abs(box.getBoundingClientRect().top - window.innerHeight / 2))
  return boxes[distances.indexOf(Math.min(...distances))]!
}

/** The boxes that are watched, by the frame that scrolls them: a margin only reaches beyond the observer's own root. */
const watches = new WeakMap<Element, ReturnType<typeof watchFrame>>()

function watchFrame(frame: Element | null) {
  const listeners = new Map<Element, (isNear: boolean) => void>()
  const observer = new IntersectionObserver(
    entries => {
      for (const { isIntersecting, target } of entries) listeners.get(target)?.(isIntersecting)
    },
    { root: frame, rootMargin: nearbyMargin },
  )
  return {
    add(box: Element, onMove: (isNear: boolean) => void) {
      listeners.set(box, onMove)
      observer.observe(box)
    },
    remove(box: Element) {
      listeners.delete(box)
      observer.unobserve(box)
    },
  }
}

function watchOf(box: Element) {
  const frame = findScrollFrame(box)
  const watch = (frame && watches.get(frame)) ?? watchFrame(frame)
  if (frame) watches.set(frame, watch)
  return watch
}

/**
 * Calls `reveal` once, when the box comes near the viewport, or earlier in an idle moment. A board has dozens of scenes,
 * and a cheap phone freezes if they are all painted together. Returns its cleanup.
 */
export function deferredSceneReveal(box: Element, reveal: Reveal) {
  if (typeof IntersectionObserver === 'undefined') {
    void reveal()
    return () => {}
  }
  const watch = watchOf(box)
  function forget() {
    watch.remove(box)
    waiting.delete(box)
    due.delete(box)
  }
  function revealOnce() {
    forget()
    return reveal()
  }
  watch.add(box, isNear => (isNear ? makeDue(box, revealOnce) : due.delete(box)))
  waiting.set(box, revealOnce)
  awaitIdle()
  return forget
}
