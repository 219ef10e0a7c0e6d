import { useEffect, useState } from 'react'
import { useScreenSeen } from '../env/screenActive'

/** Returns the time. It is updated while the screen can be seen, and at once when it is seen again. */
export function useClockTick(everyMs = 30_000) {
  const [now, setNow] = useState(Date.now)
  const isSeen = useScreenSeen()

  useEffect(() => {
    if (!isSeen) return
    const tick = () => setNow(Date.now())
    tick()
    const interval = setInterval(tick, everyMs)
    return () => clearInterval(interval)
  }, [isSeen, everyMs])
  return now
}
