import { useEffect, useEffectEvent, useLayoutEffect, useReducer, useRef } from 'react'
import { registerDrawerHistory } from '@/core/history/drawerHistory'
import { activeTourTarget, onTourStep } from '../activity/coachTarget'

/**
 * Passes on one request to close, however many ask: the finger, Back, a guided tour. An owner that leaves the sheet
 * open has refused; then the sheet can be asked again, and Back finds it again.
 */
export function useSheetClosing(open: boolean, onOpenChange: (open: boolean) => void, coach: string | undefined) {
  const isAsked = useRef(false)
  const isOpen = useRef(open)
  const [refusals, noteRefusal] = useReducer((count: number) => count + 1, 0)

  useLayoutEffect(() => {
    isOpen.current = open
    // A closed sheet stays asked, so that a late request does not reach its owner a second time.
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
