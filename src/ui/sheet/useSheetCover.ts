import { useContext, useEffect, useEffectEvent, useState } from 'react'
import { afterTwoFrames } from './afterTwoFrames'
import { holdScreenCover, SheetCoverContext } from './screenCover'

/**
 * Marks the screen, and the parent sheet if there is one, as covered while `covers` is true, to pause their animations.
 */
export function useSheetCover(covers: boolean) {
  const parent = useContext(SheetCoverContext)
  const coverParent = useEffectEvent(() => parent?.())
  const [nestedCovers, setNestedCovers] = useState(0)

  useEffect(() => {
    if (!covers) return
    let releases: (() => void)[] = []
    const cancel = afterTwoFrames(() => {
      releases = [holdScreenCover(), coverParent() ?? (() => {})]
    })
    return () => {
      cancel()
      afterTwoFrames(() => {
        for (const release of releases) release()
      })
    }
  }, [covers])

  function cover() {
    let isHeld = true
    setNestedCovers(count => count + 1)
    return () => {
      if (isHeld) setNestedCovers(count => count - 1)
      isHeld = false
    }
  }
  return { isNested: parent !== null, isCovered: nestedCovers > 0, cover }
}
