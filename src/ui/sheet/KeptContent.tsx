import { Activity, type ReactNode, useEffect, useId, useState, useSyncExternalStore } from 'react'
import { afterTwoFrames } from './afterTwoFrames'
import { drawerKeepCache } from './drawerKeepCache'

/** Whether a sheet keeps its content when closed. `isActive`: open or moving. */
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

/** Draws the content two frames after the sheet began to rise, and lets it sleep with its state while closed. */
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
