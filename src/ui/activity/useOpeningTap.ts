import { useLayoutEffect, useRef } from 'react'

const doubleTapMs = 400

/**
 * The second tap of a double tap falls on what the first one has just opened. Returns a function that tells whether an
 * event may belong to it.
 */
export function useOpeningTap(open: boolean) {
  const openedAt = useRef(0)
  useLayoutEffect(() => {
    if (open) openedAt.current = performance.now()
  }, [open])
  return (event: Pick<Event, 'type' | 'timeStamp'>) => {
    const isSingleClick = event.type === 'click' && (event as UIEvent).detail < 2
    // A weak phone handles the tap late, but the event knows when it happened.
    return !isSingleClick && event.timeStamp - openedAt.current < doubleTapMs
  }
}
