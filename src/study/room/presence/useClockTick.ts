import { useEffect, useState } from 'react'
import { useScreenActive } from '@/ui/env/screenActive'

/** Returns the time, updated every 30 seconds while the screen can be seen, and at once when it is seen again. */
export function useClockTick() {
  const [now, setNow] = useState(Date.now)
  const isActive = useScreenActive()

  useEffect(() => {
    if (!isActive) return
    let interval: ReturnType<typeof setInterval> | undefined
    const tick = () => setNow(Date.now())
    const follow = () => {
      clearInterval(interval)
      if (document.hidden) return
      tick()
      interval = setInterval(tick, 30_000)
    }
    follow()
    document.addEventListener('visibilitychange', follow)
    return () => {
      clearInterval(interval)
      document.removeEventListener('visibilitychange', follow)
    }
  }, [isActive])
  return now
}
