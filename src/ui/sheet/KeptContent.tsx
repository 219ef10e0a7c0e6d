import { Activity, type ReactNode, useEffect, useId, useState, useSyncExternalStore } from 'react'
import { afterTwoFrames } from './afterTwoFrames'
import { drawerKeepCache } from './drawerKeepCache'

/** Returns whether the sheet's content stays mounted when it is closed. `isActive` means open or animating. */
export function useKeptSheet(isCacheable: boolean, isActive: boolean) {
  const id = useId()
  const [wasOpened, setWasOpened] = useState(isActive)
  if (isActive && !wasOpened) setWasOpened(true)
  const isKept = useSyncExternalStore(drawerKeepCache.subscribe, () => drawerKeepCache.has(id))

  useEffect(() => {
    if (isCacheable && wasOpened) drawerKeepCache.touch(id, isActive)
  }, [id, isCacheable, wasOpened, isActive])
  useEffect(() => () => drawerKeepCache.remove(id), [id])

  return isKept
}

interface KeptContentProps {
  isActive: boolean
  placeholder: ReactNode
  children: ReactNode
}

/**
 * Shows the content two frames after the sheet starts to open, so that rendering it doesn't delay the animation. While
 * the sheet is closed, the content keeps its state but its effects are stopped.
 */
export function KeptContent({ isActive, placeholder, children }: KeptContentProps) {
  const [isReady, setIsReady] = useState(false)
  if (!isActive && isReady) setIsReady(false)
  useEffect(() => (isActive ? afterTwoFrames(() => setIsReady(true)) : undefined), [isActive])
  return (
    <>
      {isActive && !isReady && placeholder}
      <Activity mode={isReady ? 'visible' : 'hidden'}>{children}</Activity>
    </>
  )
}
