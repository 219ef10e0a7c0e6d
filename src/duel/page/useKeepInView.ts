import { useEffect, useState } from 'react'
import { useReducedMotion } from '@/ui/env/signals'
import { findScrollFrame } from '@/ui/surfaces/findScrollFrame'

/**
 * Returns a ref for an element that is scrolled into view whenever its height changes, the top before the rest. Its
 * scroll margins stay free.
 */
export function useKeepInView() {
  const isStill = useReducedMotion()
  const [element, setElement] = useState<HTMLElement | null>(null)
  useEffect(() => {
    const frame = findScrollFrame(element)
    if (!element || !frame) return
    const observer = new ResizeObserver(() => {
      const view = frame.getBoundingClientRect()
      const { top, bottom } = element.getBoundingClientRect()
      const { scrollMarginTop, scrollMarginBottom } = getComputedStyle(element)
      const above = top - view.top - Number.parseFloat(scrollMarginTop)
      const below = bottom - view.bottom + Number.parseFloat(scrollMarginBottom)
      const distance = Math.min(above, Math.max(below, 0))
      if (distance !== 0) frame.scrollBy({ top: distance, behavior: isStill ? 'instant' : 'smooth' })
    })
    observer.observe(element)
    return () => observer.disconnect()
  }, [element, isStill])
  return setElement
}
