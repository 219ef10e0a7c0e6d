/**
 * Gives the conversation room at its end for what the risen composer covers. The room under a new question grows with
 * the style property, at once, so that the conversation can be scrolled right after this call.
 */
export function setKeyboardRoom(content: HTMLElement, height: number) {
  if (height > 0) {
    content.dataset.keyboardRoom = String(height)
    content.style.setProperty('--keyboard-room', `${height}px`)
    content.style.paddingBottom = `calc(var(--zerivu-bottom, 150px) + 16px + ${height}px)`
  } else {
    delete content.dataset.keyboardRoom
    content.style.removeProperty('--keyboard-room')
    content.style.paddingBottom = ''
  }
}

/** Scrolls at once. Less than half a pixel is no movement, and would only stop a running one. */
export function scrollAtOnce(view: Element, by: number) {
  if (Math.abs(by) >= 0.5) view.scrollBy({ top: by, behavior: 'instant' })
}

export const liftTransform = (height: number) => (height > 0.5 ? `translate3d(0, ${-height}px, 0)` : 'none')

export const topOf = (element: Element) => element.getBoundingClientRect().top
