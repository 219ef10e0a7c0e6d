import { type RefObject, useEffect, useState } from 'react'
import { useScreenActive } from '@/ui/env/screenActive'

// The two limits are apart, so that the answer doesn't flicker while the element's edge is near the top.
const goneAbovePx = -12
const backAtPx = 28

/** True once the element has been scrolled out at the top. */
export function useScrolledPast(element: RefObject<Element | null>) {
  const [isPast, setPast] = useState(false)
  const isActive = useScreenActive()

  useEffect(() => {
    if (!isActive) return
    let frame = 0
    function check() {
      frame = 0
      const bottom = element.current?.getBoundingClientRect().bottom
      if (bottom !== undefined) setPast(wasPast => bottom < (wasPast ? backAtPx : goneAbovePx))
    }
    const checkSoon = () => {
      frame ||= requestAnimationFrame(check)
    }
    checkSoon()
    document.addEventListener('scroll', checkSoon, { capture: true, passive: true })
    return () => {
      cancelAnimationFrame(frame)
      document.removeEventListener('scroll', checkSoon, { capture: true })
    }
  }, [element, isActive])
  return isPast
}
