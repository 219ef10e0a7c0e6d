import { useContext } from 'react'
import { ScreenActiveContext } from '@/core/launch/screenActive'
import { usePageVisible } from './signals'

export { ScreenActiveContext }

export function useScreenActive() {
  return useContext(ScreenActiveContext)
}

/** True while the student can see the screen: it is shown, and so is the page. */
export function useScreenSeen() {
  const isVisible = usePageVisible()
  return useScreenActive() && isVisible
}
