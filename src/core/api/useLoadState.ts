import { useEffect, useState } from 'react'

/** offline: only what the device knows can be shown. */
export type LoadState = 'ready' | 'offline' | 'loading'

/** How long a screen waits for an answer before it shows what the device knows. */
const patienceMs = 8000

interface QueryProgress {
  data: unknown
  isError: boolean
  isPaused: boolean
  isFetching: boolean
}

/**
 * A query that waits for the network counts as offline, like one that failed. So does one whose answer is late: on a
 * line that is connected but dead, it fails only after a minute or more. An answer that comes after all makes it ready.
 */
export function useLoadState({ data, isError, isPaused, isFetching }: QueryProgress): LoadState {
  const isWaiting = data === undefined && isFetching
  const [isLate, setIsLate] = useState(false)
  useEffect(() => {
    if (!isWaiting) return
    const timer = setTimeout(setIsLate, patienceMs, true)
    return () => clearTimeout(timer)
  }, [isWaiting])
  if (data !== undefined) return 'ready'
  return isError || isPaused || isLate ? 'offline' : 'loading'
}
