/** How long the stack of toasts stays expanded after the finger is lifted. */
const openAfterTouchMs = 3000

const isInside = (target: EventTarget | null) => target instanceof Element && target.closest('[data-toaster]') !== null

/**
 * Toasts expand and pause their timers while the mouse is over them. After a tap, browsers emulate a mouse that enters
 * and never leaves, which would keep the toasts open for good. This drops the emulated events and sends a `mouseout` a
 * while after the finger is lifted. Returns its cleanup.
 */
export function guardToasterTouch() {
  let isMouse = true
  let leaving: ReturnType<typeof setTimeout> | undefined

  const notePress = (event: PointerEvent) => {
    isMouse = event.pointerType === 'mouse'
    if (isInside(event.target)) clearTimeout(leaving)
  }
  const noteLift = ({ target }: PointerEvent) => {
    if (isMouse || !isInside(target)) return
    clearTimeout(leaving)
    leaving = setTimeout(() => {
      const toaster = document.querySelector('[data-toaster]')
      toaster?.dispatchEvent(new MouseEvent('mouseout', { bubbles: true, relatedTarget: document.body }))
    }, openAfterTouchMs)
  }
  const dropEmulated = (event: MouseEvent) => {
    // A `mouseout` from another element towards the toasts also counts as entering them.
    const concerns = isInside(event.target) || isInside(event.relatedTarget)
    if (!isMouse && event.isTrusted && concerns) event.stopPropagation()
  }

  const guard = new AbortController()
  const options = { capture: true, signal: guard.signal }
  window.addEventListener('pointerdown', notePress, options)
  window.addEventListener('pointerup', noteLift, options)
  window.addEventListener('pointercancel', noteLift, options)
  for (const name of ['mouseover', 'mouseout', 'mousemove'] as const) {
    window.addEventListener(name, dropEmulated, options)
  }
  return () => {
    clearTimeout(leaving)
    guard.abort()
  }
}
