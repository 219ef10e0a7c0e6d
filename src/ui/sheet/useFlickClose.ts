import { type RefObject, useEffect, useEffectEvent } from 'react'

/** In px per ms. */
const flickSpeed = 0.5
/** A finger that rested so long before it was lifted, in ms, has not flicked. */
const restLimit = 80

/** The kit judges a swipe by its whole way; a flick at the end of a slow one means the same to the student. */
export function useFlickClose(open: boolean, popup: RefObject<Element | null>, requestClose: () => void) {
  const close = useEffectEvent(requestClose)
  useEffect(() => {
    if (!open) return
    let speed = 0
    let last = { y: 0, time: 0 }
    let isFlick = false
    const follow = (event: TouchEvent) => {
      const y = event.touches[0]!.clientY
      if (event.timeStamp > last.time) speed = (y - last.y) / (event.timeStamp - last.time)
      last = { y, time: event.timeStamp }
    }
    const judge = (event: TouchEvent) => {
      const isSwiping = popup.current?.hasAttribute('data-swiping') === true
      isFlick = isSwiping && speed >= flickSpeed && event.timeStamp - last.time < restLimit
    }
    // Within the same event, after the kit: what it has asked already is not asked again.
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
