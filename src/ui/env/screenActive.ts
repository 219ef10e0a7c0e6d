import { createContext, useContext } from 'react'
import { usePageVisible } from './signals'

/** False around a screen that is kept mounted but not shown. */
export const ScreenActiveContext = createContext(true)

export function useScreenActive() {
  return useContext(ScreenActiveContext)
}

/** True while the student can see the screen: it is shown, and so is the page. */
export function useScreenSeen() {
  const isVisible = usePageVisible()
  return useScreenActive() && isVisible
}
