import { useState } from 'react'
import { useScreenSeen } from '@/ui/env/screenActive'

/**
 * For what stands above the day's tasks. As long as the student looks at the day, its place stays when a tick takes it away,
 * so that the tasks don't move under her next tap. With `isFixed` it stays as it is: there, or not there.
 */
export function useKeptPlace(isShown: boolean, isFixed = !isShown) {
  const isSeen = useScreenSeen()
  const [isKept, setKept] = useState(isShown)
  const hasPlace = isSeen && isFixed ? isKept : isShown
  if (hasPlace !== isKept) setKept(hasPlace)
  return hasPlace
}
