/** The frame that scrolls the element. */
export function findScrollFrame(element: Element | null): HTMLElement | null {
  // An explicit mark wins over computed styles, and closest also tests the element itself, unlike
  // the loop below.
  const marked = element?.closest<HTMLElement>('[data-scroll-frame]')
  if (marked) return marked
  for (let parent = element?.parentElement; parent; parent = parent.parentElement) {
    if (/auto|scroll/.test(getComputedStyle(parent).overflowY)) return parent
  }
  return null
}
