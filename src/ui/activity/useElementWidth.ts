import { useLayoutEffect, useState } from 'react'

/** Returns a ref for an element without padding, and its width in px. The width is 0 until it has been measured. */
export const useElementWidth = () => useElementLength('clientWidth')

/** Does the same for the element's height. */
export const useElementHeight = () => useElementLength('clientHeight')

function useElementLength(side: 'clientWidth' | 'clientHeight') {
  const [element, setElement] = useState<HTMLElement | null>(null)
  const [length, setLength] = useState(0)
  useLayoutEffect(() => {
    if (!element) return
    // A hidden page measures 0. It keeps its last length, so that nothing has to be laid out again when it returns.
    const measure = () => setLength(last => element[side] || last)
    measure()
    const observer = new ResizeObserver(measure)
    observer.observe(element)
    return () => observer.disconnect()
  }, [element, side])
  return [setElement, length] as const
}
