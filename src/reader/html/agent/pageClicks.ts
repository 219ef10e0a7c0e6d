import { frameLimits } from '../frame/frameLimits'
import { markSelector, selectedRange } from './pageMarks'
import { type Post, rectOf } from './postToHost'

/** Returns the element around the event's target that matches, also inside a shadow root. */
export const closestTo = (event: Event, selector: string) =>
  event.composedPath().find((node): node is Element => node instanceof Element && node.matches(selector))

/** Keeps a link from navigating the frame, and reports it or a tap on a mark to the host. */
export function handleClick(event: Event, post: Post) {
  const link = closestTo(event, ':any-link')
  const href = (link?.getAttribute('href') ?? link?.getAttribute('xlink:href'))?.trim()
  if (href?.startsWith('#')) {
    followAfterPage(event, href)
  } else if (href !== undefined && !/^javascript:/i.test(href)) {
    event.preventDefault()
    return post({ type: 'link', href: resolve(href).slice(0, frameLimits.href) })
  }
  const mark = closestTo(event, markSelector)
  if (mark && !selectedRange())
    post({ type: 'mark-tap', id: mark.getAttribute('data-velmor-mark')!, rect: rectOf(mark) })
}

function resolve(href: string) {
  try {
    return new URL(href, document.baseURI).href
  } catch {
    return href
  }
}

/**
 * Follows a link to a place in the page, unless the page's own listeners prevent that. The browser can't be left to do
 * it: an inline document resolves "#part" against the app's address, and would load the app into the frame. Replacing
 * the address also adds no entry to the history, so Back still closes the reader.
 */
function followAfterPage(click: Event, fragment: string) {
  const path = click.composedPath()
  function follow(event: Event) {
    const isLastListener = event.cancelBubble || event.currentTarget === window
    if (event !== click || !isLastListener || event.defaultPrevented) return
    event.preventDefault()
    location.replace(`about:srcdoc${fragment}`)
  }
  // The page may stop the click anywhere on its way up, so every element on that way gets the listener.
  for (const target of path) target.addEventListener('click', follow)
  setTimeout(() => {
    for (const target of path) target.removeEventListener('click', follow)
  })
}
