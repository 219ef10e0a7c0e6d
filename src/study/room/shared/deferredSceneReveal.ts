import { runWhenIdle } from '@/core/time/idle'
import { findScrollFrame } from '@/ui/surfaces/findScrollFrame'

const nearbyMargin = '1200px 0px'

/**
 * A scene that is ready has its elements, but the browser neither lays them out nor paints them. Left to itself it would do
 * so for a whole row of desks at once, when the row comes near the screen.
 */
export type SceneStage = 'ready' | 'shown'

/** Takes some of those that wait, in the order in which they were added, whenever `schedule` says so. */
function createQueue(atOnce: number, take: (job: () => void) => void, schedule: (drain: () => void) => void) {
  const waiting = new Set<() => void>()
  let isScheduled = false

  function scheduleDrain() {
    if (isScheduled || waiting.size === 0) return
    isScheduled = true
    schedule(drain)
  }
  function drain() {
    isScheduled = false
    for (const job of [...waiting].slice(0, atOnce)) {
      waiting.delete(job)
      take(job)
    }
    scheduleDrain()
  }
  return {
    add(job: () => void) {
      waiting.add(job)
      scheduleDrain()
    },
    remove: (job: () => void) => waiting.delete(job),
  }
}

/** A scene costs a cheap phone most of a frame, so no frame gets two of them. */
const nextFrames = createQueue(
  1,
  job => job(),
  drain => requestAnimationFrame(drain),
)
const idleMoments = createQueue(4, nextFrames.add, drain => runWhenIdle(drain, { quietMs: 400, maxWaitMs: 1200 }))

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
 * Says when the scene in the box may be built, which is in an idle moment, and when it is to be shown, which is when the
 * box comes near the viewport. A board has dozens of scenes, and a cheap phone freezes if they are all drawn together.
 * Returns its cleanup.
 */
export function deferredSceneReveal(box: Element, onStage: (stage: SceneStage) => void) {
  if (typeof IntersectionObserver === 'undefined') {
    onStage('shown')
    return () => {}
  }
  const watch = watchOf(box)
  const makeReady = () => onStage('ready')
  function show() {
    forget()
    onStage('shown')
  }
  function forget() {
    watch.remove(box)
    for (const job of [makeReady, show]) {
      idleMoments.remove(job)
      nextFrames.remove(job)
    }
  }
  // After a fling or a jump, the scenes that were only passed would be drawn before those on the screen.
  watch.add(box, isNear => (isNear ? nextFrames.add(show) : nextFrames.remove(show)))
  idleMoments.add(makeReady)
  return forget
}
