/** The space between the parts of the conversation, in px. */
const contentGap = 16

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

/**
 * Returns the free space between the end of the conversation and the composer. Below 0, the composer covers the end. In a
 * low sheet, the words of an answer need the room more than the buttons under them.
 */
export function spaceBetween(content: HTMLElement, dock: HTMLElement) {
  const buttons = content.querySelector('[data-message-row]:last-child [data-answer-actions]:last-child')
  if (buttons && dock.hasAttribute('data-low')) return topOf(dock) - topOf(buttons)
  // The last element only takes the room that is left.
  const end = content.lastElementChild?.previousElementSibling
  return end ? topOf(dock) - end.getBoundingClientRect().bottom - contentGap : 0
}
