import { useEffect, useState } from 'react'
import { nextFrame } from '@/core/time/nextFrame'

/**
 * Returns the value one frame later, so that the answer to a tap is painted before what takes longer. Unlike a deferred
 * render, the one that follows isn't held up by anything else. Where nobody sees the answer, nothing waits.
 */
export function useFrameLater<Value>(value: Value, isSeen: boolean) {
  const [shown, setShown] = useState(value)
  if (!isSeen && shown !== value) setShown(value)
  useEffect(() => {
    if (shown === value) return
    let isCurrent = true
    void nextFrame().then(() => isCurrent && setShown(value))
    return () => {
      isCurrent = false
    }
  }, [shown, value])
  return isSeen ? shown : value
}
