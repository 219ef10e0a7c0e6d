import { type RefObject, useLayoutEffect, useRef } from 'react'
import { findScrollFrame } from './findScrollFrame'

/**
 * When `view` changes and the element's top is scrolled out of sight, scrolls back to it. Otherwise the new view would
 * open somewhere in its middle.
 */
export function useStartAtTop(element: RefObject<HTMLElement | null>, view: unknown) {
  const shown = useRef(view)
  useLayoutEffect(() => {
    if (shown.current === view) return
    shown.current = view
    const frame = findScrollFrame(element.current)
    if (!frame) return
    const contentTop = frame.getBoundingClientRect().top + Number.parseFloat(getComputedStyle(frame).paddingTop)
    const hiddenHeight = contentTop - element.current!.getBoundingClientRect().top
    if (hiddenHeight > 0) frame.scrollBy({ top: -hiddenHeight })
  }, [element, view])
}
