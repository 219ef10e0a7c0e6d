import { getKeyboardInset } from '@/ui/sheet/keyboardInset'

/** Below this height, the answer needs the room of what can be chosen beside it. */
const enoughHeight = 480

/**
 * Marks the composer's dock with `data-low` while little is left of the sheet: on a phone that lies on its side, or above
 * an open keyboard. Android's keyboard lies over the page, all others make it smaller.
 */
export function markLowSheet(dock: HTMLElement, keyboardInset = getKeyboardInset()) {
  const height = dock.parentElement?.offsetHeight
  // A sheet that isn't laid out measures 0, and keeps its mark.
  if (height) dock.toggleAttribute('data-low', height - keyboardInset < enoughHeight)
}

/** Keeps the mark up to date as the sheet's height changes. Returns its cleanup. */
export function watchLowSheet(dock: HTMLElement | null) {
  if (!dock?.parentElement) return
  const observer = new ResizeObserver(() => markLowSheet(dock))
  observer.observe(dock.parentElement)
  return () => observer.disconnect()
}
