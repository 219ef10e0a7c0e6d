/**
 * A ref callback for what is dragged by a finger. The browser takes a quick drag for a fling even where nothing may
 * scroll, and then spends the next tap on stopping it. React's touch listeners are passive and can't prevent that.
 */
export function preventFlings(element: HTMLElement | null) {
  const prevent = (event: Event) => event.preventDefault()
  element?.addEventListener('touchmove', prevent, { passive: false })
  return () => element?.removeEventListener('touchmove', prevent)
}
