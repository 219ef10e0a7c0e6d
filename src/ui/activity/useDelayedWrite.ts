import { useEffect, useRef } from 'react'
import { useLatestCallback } from './useLatestCallback'

/**
 * Delays a write without the risk of losing it. A waiting write runs at once when the component unmounts, and when the
 * page is hidden, because a phone may end a hidden app without further notice.
 */
export function useDelayedWrite(write: () => unknown) {
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined)

  const cancel = useLatestCallback(() => {
    clearTimeout(timer.current)
    timer.current = undefined
  })

  const flush = useLatestCallback(() => {
    if (timer.current === undefined) return
    cancel()
    write()
  })

  const schedule = useLatestCallback((delayMs: number) => {
    cancel()
    timer.current = setTimeout(flush, delayMs)
  })

  useEffect(() => {
    document.addEventListener('visibilitychange', flush)
    window.addEventListener('pagehide', flush)
    return () => {
      window.removeEventListener('pagehide', flush)
      document.removeEventListener('visibilitychange', flush)
      flush()
    }
  }, [flush])

  return { schedule, cancel, flush }
}
