import { wait } from '@/core/time/wait'

/** How far the disc must travel, in px, before releasing it starts a refresh. */
const armedPull = 72
const longestPull = 128
const slop = 8

/** Converts the finger's travel into the disc's. The disc moves half as far, and slows further past `armedPull`. */
export function pullDistance(travel: number) {
  const way = Math.max(0, travel) / 2
  return way <= armedPull ? way : Math.min(longestPull, armedPull + 0.4 * (way - armedPull))
}

/** Handles the pull gesture on the frame, moving the disc and calling `refresh` on release. Returns its cleanup. */
export function watchPull(frame: HTMLElement, disc: HTMLElement, refresh: () => Promise<void>) {
  const stop = new AbortController()
  const options = { passive: true, signal: stop.signal }
  let origin: { x: number; y: number } | null = null
  let isPulling = false
  let isBusy = false
  let distance = 0

  const show = (state: 'idle' | 'pulling' | 'armed' | 'busy' | 'done') => {
    disc.dataset.pull = state
  }

  function draw() {
    const share = distance / armedPull
    disc.style.setProperty('--pull', String(distance))
    disc.style.opacity = String(Math.min(1, 1.6 * share))
    disc.style.setProperty('--arc', String(8 + 72 * Math.min(1, share)))
    disc.style.setProperty('--turn', String(270 * share - 90))
    show(distance >= armedPull ? 'armed' : 'pulling')
  }

  function clear(state: 'idle' | 'busy') {
    disc.removeAttribute('style')
    show(state)
  }

  async function release() {
    origin = null
    if (!isPulling) return
    isPulling = false
    if (distance < armedPull) return clear('idle')
    isBusy = true
    clear('busy')
    await refresh()
    show('done')
    await wait(220)
    show('idle')
    isBusy = false
  }

  function cancel() {
    origin = null
    if (isPulling) clear('idle')
    isPulling = false
  }

  function start({ touches, target }: TouchEvent) {
    const [touch] = touches
    if (isBusy) return
    if (touches.length > 1 || !touch) return void release()
    if (frame.scrollTop <= 0 && !ownsPulls(target as Element, frame)) origin = { x: touch.clientX, y: touch.clientY }
  }

  function move({ touches: [touch] }: TouchEvent) {
    if (!origin || !touch) return
    if (isPulling) {
      if (frame.scrollTop > slop) return cancel()
      distance = pullDistance(touch.clientY - origin.y)
      return draw()
    }
    const x = Math.abs(touch.clientX - origin.x)
    const y = touch.clientY - origin.y
    if (Math.max(x, Math.abs(y)) < slop) return
    isPulling = y > 1.2 * x && frame.scrollTop <= 0
    origin = isPulling ? { x: touch.clientX, y: touch.clientY } : null
  }

  frame.addEventListener('touchstart', start, options)
  frame.addEventListener('touchmove', move, options)
  frame.addEventListener('touchend', release, options)
  frame.addEventListener('touchcancel', cancel, options)
  const overscroll = frame.style.overscrollBehaviorY
  frame.style.overscrollBehaviorY = 'none'

  return () => {
    stop.abort()
    frame.style.overscrollBehaviorY = overscroll
  }
}

/** Returns true if the touch is inside an inner scroller that is not at its top, or inside `data-no-pull`. */
function ownsPulls(target: Element, frame: Element) {
  for (let element: Element | null = target; element && element !== frame; element = element.parentElement) {
    if (element instanceof HTMLElement && element.dataset.noPull !== undefined) return true
    if (element.scrollTop > 0 && /auto|scroll/.test(getComputedStyle(element).overflowY)) return true
  }
  return false
}
