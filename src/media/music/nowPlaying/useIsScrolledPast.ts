import { type RefObject, useEffect, useState } from 'react'

/** The height of the bar that then covers the top of the content. */
const coveredPx = 64

/** Returns a ref for an element inside a scrolling one, and whether it has been scrolled out at the top. */
export function useIsScrolledPast(scroller: RefObject<HTMLElement | null>) {
  const [marker, setMarker] = useState<HTMLElement | null>(null)
  const [isPast, setIsPast] = useState(false)
  useEffect(() => {
    if (!marker || typeof IntersectionObserver === 'undefined') return
    const observer = new IntersectionObserver(
      entries => {
        const { isIntersecting, boundingClientRect, rootBounds } = entries.at(-1)!
        setIsPast(!isIntersecting && boundingClientRect.top < (rootBounds?.top ?? 0))
      },
      { root: scroller.current, rootMargin: `-${coveredPx}px 0px 0px` },
    )
    observer.observe(marker)
    return () => {
      observer.disconnect()
      setIsPast(false)
    }
  }, [marker, scroller])
  return [setMarker, isPast] as const
}
