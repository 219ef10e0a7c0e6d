import { type RefObject, useLayoutEffect, useState } from 'react'
import type { View } from './coachPlace'

/** Returns the window's size and its safe-area insets, which are read from the overlay's padding. */
export function useView(root: RefObject<HTMLElement | null>): View {
  const [view, setView] = useState<View>({ width: innerWidth, height: innerHeight, insetTop: 0, insetBottom: 0 })
  useLayoutEffect(() => {
    const measure = () => {
      const { paddingTop, paddingBottom } = getComputedStyle(root.current!)
      setView({
        width: innerWidth,
        height: innerHeight,
        insetTop: Number.parseFloat(paddingTop) || 0,
        insetBottom: Number.parseFloat(paddingBottom) || 0,
      })
    }
    measure()
    window.addEventListener('resize', measure)
    return () => window.removeEventListener('resize', measure)
  }, [root])
  return view
}
