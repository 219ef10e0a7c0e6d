import { useEffect, useState } from 'react'
import { subscribeMinuteChange } from '@/core/time/boundaries'

/** Returns the current time and re-renders once a minute, for texts that say how much time is left. */
export function useMinuteClock() {
  const [now, setNow] = useState(Date.now)
  useEffect(() => subscribeMinuteChange(() => setNow(Date.now())), [])
  return now
}
