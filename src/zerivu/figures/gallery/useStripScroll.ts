import { useLayoutEffect, useRef } from 'react'
import { useReducedMotion } from '@/ui/env/signals'

/** A slide is the current one when so much of the strip lies beside it at most. */
const mostBeside = 0.4
const longestGlideMs = 900

/**
 * Keeps a strip of slides and the current index together. When the student scrolls, the slide that is mostly seen becomes
 * the current one. When the index changes elsewhere, the strip glides there, and the slides on its way don't count.
 */
export function useStripScroll(index: number, onIndex: (index: number) => void) {
  const ref = useRef<HTMLDivElement>(null)
  const shown = useRef(0)
  const heading = useRef<number | null>(null)
  const isPlaced = useRef(false)
  const isStill = useReducedMotion()

  useLayoutEffect(() => {
    const strip = ref.current
    // A strip that appears begins at its slide, without a movement.
    const behavior = isPlaced.current && !isStill ? 'smooth' : 'instant'
    isPlaced.current = true
    if (!strip || index === shown.current) return
    shown.current = index
    heading.current = index
    const slide = strip.children[index]
    const distance = slide ? slide.getBoundingClientRect().left - strip.getBoundingClientRect().left : 0
    // `scrollBy` would stop at the first slide on the way.
    strip.scrollTo({ left: strip.scrollLeft + distance, behavior })
    const arrived = setTimeout(() => {
      heading.current = null
    }, longestGlideMs)
    return () => clearTimeout(arrived)
  }, [index, isStill])

  function follow() {
    const { scrollLeft = 0, clientWidth = 0 } = ref.current ?? {}
    if (!clientWidth) return
    // In a strip that runs from right to left, the scroll position is negative.
    const position = Math.abs(scrollLeft) / clientWidth
    const nearest = Math.round(position)
    if (Math.abs(position - nearest) > mostBeside) return
    if (heading.current !== null && heading.current !== nearest) return
    heading.current = null
    if (nearest === shown.current) return
    shown.current = nearest
    onIndex(nearest)
  }

  const takeOver = () => {
    heading.current = null
  }
  return { ref, onScroll: follow, onPointerDown: takeOver, onWheel: takeOver }
}
