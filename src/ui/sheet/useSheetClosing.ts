import { useEffect, useEffectEvent, useLayoutEffect, useReducer, useRef } from 'react'
import { registerDrawerHistory } from '@/core/history/drawerHistory'
import { activeTourTarget, onTourStep } from '../activity/coachTarget'

/**
 * Returns `requestClose`, which calls `onOpenChange(false)` only once even if a swipe, the back button and a tour all
 * ask. If the sheet is still open a frame later, its owner has refused: requests are then accepted again, and the sheet
 * registers with the back button again.
 */
export function useSheetClosing(open: boolean, onOpenChange: (open: boolean) => void, coach: string | undefined) {
  const isAsked = useRef(false)
  const isOpen = useRef(open)
  const [refusals, noteRefusal] = useReducer((count: number) => count + 1, 0)

  useLayoutEffect(() => {
    isOpen.current = open
    // The flag stays set while the sheet is closed, so that a late request doesn't reach its owner a second time.
    if (open) isAsked.current = false
  }, [open])

  function requestClose() {
    if (isAsked.current) return
    isAsked.current = true
    onOpenChange(false)
    requestAnimationFrame(() => {
      if (!isOpen.current) return
      isAsked.current = false
      noteRefusal()
    })
  }
  const closeFromOutside = useEffectEvent(requestClose)

  useEffect(() => {
    if (open) return registerDrawerHistory(() => closeFromOutside())
  }, [open, refusals])

  useEffect(() => {
    if (!open || coach === undefined) return
    const isInside = (target: string | null) => target === coach || target?.startsWith(`${coach}.`) === true
    let wasInside = isInside(activeTourTarget())
    return onTourStep(target => {
      const leaves = wasInside && !isInside(target)
      wasInside = isInside(target)
      if (leaves) closeFromOutside()
    })
  }, [open, coach])

  return requestClose
}
