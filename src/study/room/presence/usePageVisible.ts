import { useSyncExternalStore } from 'react'
import { useScreenActive } from '@/ui/env/screenActive'

const isVisible = () => document.visibilityState === 'visible'

function subscribe(onChange: () => void) {
  document.addEventListener('visibilitychange', onChange)
  return () => document.removeEventListener('visibilitychange', onChange)
}

export const usePageVisible = () => useSyncExternalStore(subscribe, isVisible)

/** True while the student can see the screen. Only then does the room ask the server for news. */
export function useScreenSeen() {
  const isVisible = usePageVisible()
  return useScreenActive() && isVisible
}
