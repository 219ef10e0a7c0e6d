import { useEffect, useEffectEvent, useState } from 'react'
import { whenScreenIsFree } from './whenScreenIsFree'

interface SelfOpeningSheet<Found> {
  /** False while the sheet is open, and while its screen is covered. */
  isWaiting: boolean
  /** A window event that says that there may be something to show now. */
  event?: string
  /** Resolves to what the sheet would show, or to null if it has no reason to open. */
  find: () => Promise<Found | null>
  show: (found: Found) => void
  firstWaitMs?: number
}

/** For a sheet that opens by itself: looks whether there is a reason to, and then waits until nothing is in its way. */
export function useSheetWhenFree<Found>({ isWaiting, event, find, show, firstWaitMs }: SelfOpeningSheet<Found>) {
  const [requests, setRequests] = useState(0)
  useEffect(() => {
    if (!event) return
    const checkAgain = () => setRequests(count => count + 1)
    window.addEventListener(event, checkAgain)
    return () => window.removeEventListener(event, checkAgain)
  }, [event])

  const findNow = useEffectEvent(find)
  const showFound = useEffectEvent(show)
  useEffect(() => {
    if (!isWaiting) return
    let stop = () => {}
    let left = false
    void findNow().then(found => {
      if (!left && found) stop = whenScreenIsFree(() => showFound(found), firstWaitMs)
    })
    return () => {
      left = true
      stop()
    }
  }, [isWaiting, requests, firstWaitMs])
}
