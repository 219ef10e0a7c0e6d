import { useEffect, useRef, useState } from 'react'
import { findScrollFrame } from '@/ui/surfaces/findScrollFrame'

/** Returns a ref for an element, and whether the frame that scrolls that element is further down than the threshold. */
export function useScrolledPast<Target extends HTMLElement>(thresholdPx: number) {
  const ref = useRef<Target>(null)
  const [isPast, setIsPast] = useState(false)
  useEffect(() => {
    const frame = findScrollFrame(ref.current)
    if (!frame) return
    const check = () => setIsPast(frame.scrollTop > thresholdPx)
    // Reading the offset now would force a layout in the middle of the page's first render.
    const firstCheck = requestAnimationFrame(check)
    frame.addEventListener('scroll', check, { passive: true })
    return () => {
      cancelAnimationFrame(firstCheck)
      frame.removeEventListener('scroll', check)
    }
  }, [thresholdPx])
  return [ref, isPast] as const
}
