import { type RefObject, useEffect, useEffectEvent } from 'react'

/** The lowest downward speed that counts as a flick, in px per ms. */
const flickSpeed = 0.5
/** It is not a flick if the finger rested this long before it was lifted. */
const restLimitMs = 80

/** Closes the sheet when a slow drag ends in a quick flick. Base UI misses this, as it judges the swipe as a whole. */
export function useFlickClose(open: boolean, popup: RefObject<Element | null>, requestClose: () => void) {
  const close = useEffectEvent(requestClose)
  useEffect(() => {
    if (!open) return
    let speed = 0
    let last = { y: 0, time: 0 }
    let isFlick = false
    const follow = (event: TouchEvent) => {
      const y = event.touches[0]!.clientY
      // The way from one tap to the next is no movement. Otherwise a quick second tap lower down would close the sheet.
      if (event.type === 'touchstart') speed = 0
      else if (event.timeStamp > last.time) speed = (y - last.y) / (event.timeStamp - last.time)
      last = { y, time: event.timeStamp }
    }
    const judge = (event: TouchEvent) => {
      const isSwiping = popup.current?.hasAttribute('data-swiping') === true
      isFlick = isSwiping && speed >= flickSpeed && event.timeStamp - last.time < restLimitMs
    }
    // This runs after Base UI's handler of the same event. If that has asked to close, `requestClose` ignores the
    // repeat.
    const release = () => {
      if (isFlick) close()
    }
    const listeners = new AbortController()
    const early = { capture: true, passive: true, signal: listeners.signal }
    window.addEventListener('touchstart', follow, early)
    window.addEventListener('touchmove', follow, early)
    window.addEventListener('touchend', judge, early)
    window.addEventListener('touchend', release, { passive: true, signal: listeners.signal })
    return () => listeners.abort()
  }, [open, popup])
}
