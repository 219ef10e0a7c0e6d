import { useEffect, useState } from 'react'

const readyWaitMs = 12_000

/** Follows the "ready" messages of the frame's current document. */
export function useFrameReadiness(frameKey: number) {
  const [ready, setReady] = useState({ frameKey, count: 0 })
  const [overdueKey, setOverdueKey] = useState<number | null>(null)
  useEffect(() => {
    const timer = setTimeout(setOverdueKey, readyWaitMs, frameKey)
    return () => clearTimeout(timer)
  }, [frameKey])

  const isReady = ready.frameKey === frameKey && ready.count > 0
  return {
    /** It is null until the document is ready, and changes with each further "ready". */
    readyKey: isReady ? `${frameKey}:${ready.count}` : null,
    /** A page whose scripts keep the agent from reporting is shown all the same after a while. */
    isAwaited: !isReady && overdueKey !== frameKey,
    countReady: () => setReady(({ count }) => ({ frameKey, count: count + 1 })),
  }
}
