import { useEffect, useState } from 'react'

/**
 * Returns the value one frame later, so that the answer to a tap is painted before what takes longer. Unlike a deferred
 * render, the one that follows isn't held up by anything else. Where nobody sees the answer, nothing waits.
 */
export function useFrameLater<Value>(value: Value, isSeen: boolean) {
  const [shown, setShown] = useState(value)
  if (!isSeen && shown !== value) setShown(value)
  useEffect(() => {
    if (shown === value) return
    const frame = requestAnimationFrame(() => setShown(value))
    return () => cancelAnimationFrame(frame)
  }, [shown, value])
  return isSeen ? shown : value
}
