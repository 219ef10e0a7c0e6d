/** How long a touched stack stays open after the finger has left, in ms. */
const openAfterTouch = 3000

const isInside = (target: EventTarget | null) => target instanceof Element && target.closest('[data-toaster]') !== null

/**
 * The toasts wait and spread while a mouse hovers over them. After a tap, browsers tell of a mouse that is not there
 * and never leaves; here the finger leaves instead. Gives the function that removes the guard.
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
    }, openAfterTouch)
  }
  const dropEmulated = (event: MouseEvent) => {
    // Leaving something else for the toasts counts as entering them.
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
