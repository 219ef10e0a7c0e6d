const pauseMs = 64
/** The pages above and below the view are ready for a larger move than this. */
const longestStep = 300

/**
 * Lets only some scroll events through to the viewer inside the stage, and always the last. The viewer works out its
 * whole layout for each of them, which on a slow phone takes half of every frame.
 */
export function thinScrollEvents(stage: HTMLElement, signal: AbortSignal) {
  let passed = { at: 0, top: 0 }
  let held: EventTarget | null = null
  let timer: ReturnType<typeof setTimeout> | undefined

  function onScroll(event: Event) {
    const top = (event.target as Element).scrollTop
    clearTimeout(timer)
    if (event.isTrusted && event.timeStamp - passed.at < pauseMs && Math.abs(top - passed.top) < longestStep) {
      event.stopPropagation()
      held = event.target
      timer = setTimeout(passHeld, pauseMs)
    } else {
      held = null
      passed = { at: event.timeStamp, top }
    }
  }

  function passHeld() {
    if (!signal.aborted) held?.dispatchEvent(new Event('scroll'))
  }

  stage.addEventListener('scroll', onScroll, { capture: true, signal })
  // A pinch that ends takes the place to zoom round from the viewer's scroll offset.
  stage.addEventListener('touchend', passHeld, { capture: true, signal })
}
