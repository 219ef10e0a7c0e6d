import { useEffect, useEffectEvent } from 'react'
import { useScreenSeen } from '../env/screenActive'

const askAgainMs = 30_000

/**
 * Loads again what could not be loaded, from time to time while the student sees that it is missing, and at once when the
 * network is back. For lists that are no queries, since those do so by themselves.
 */
export function useAskAgain(load: () => unknown) {
  const isSeen = useScreenSeen()
  const ask = useEffectEvent(load)
  useEffect(() => {
    if (!isSeen) return
    const again = () => void ask()
    const timer = setInterval(again, askAgainMs)
    window.addEventListener('online', again)
    return () => {
      clearInterval(timer)
      window.removeEventListener('online', again)
    }
  }, [isSeen])
}
