import { type RefObject, useEffect, useState } from 'react'

function isInShownScreen(element: Element) {
  // data-hidden="false" marks a screen of the stack that is shown.
  return !element.parentElement?.closest('[data-hidden]:not([data-hidden="false"]), [data-covered]')
}

/**
 * Calls `onChange` with the element's visibility, at once and on every change. It is visible when it is in the
 * viewport, the page is in the foreground, and its screen is neither hidden nor covered. Returns its cleanup.
 */
export function watchVisibility(element: Element, onChange: (visible: boolean) => void) {
  let onScreen = true
  let last: boolean | undefined

  function check() {
    const visible = onScreen && !document.hidden && isInShownScreen(element)
    if (visible === last) return
    last = visible
    onChange(visible)
  }

  const intersections =
    typeof IntersectionObserver === 'undefined'
      ? undefined
      : new IntersectionObserver(
          entries => {
            const latest = entries.at(-1)!
            onScreen = latest.isIntersecting && latest.intersectionRatio >= 0.01
            check()
          },
          { threshold: 0.01 },
        )
  intersections?.observe(element)

  const marks = new MutationObserver(check)
  for (let parent = element.parentElement; parent; parent = parent.parentElement) {
    marks.observe(parent, { attributeFilter: ['data-hidden', 'data-covered'] })
  }
  document.addEventListener('visibilitychange', check)
  check()

  return () => {
    intersections?.disconnect()
    marks.disconnect()
    document.removeEventListener('visibilitychange', check)
  }
}

/** Returns whether the element is visible, and how many times it has come back into view. */
export function useInView(ref: RefObject<Element | null>, enabled = true) {
  const [state, setState] = useState({ inView: true, visits: 0 })
  useEffect(() => {
    if (!enabled || !ref.current) return
    return watchVisibility(ref.current, inView =>
      setState(before =>
        before.inView === inView ? before : { inView, visits: inView ? before.visits + 1 : before.visits },
      ),
    )
  }, [ref, enabled])
  return state
}
