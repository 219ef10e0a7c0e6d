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
    const follow = (event: TouchEvent) => {
      const y = event.touches[0]!.clientY
      if (event.timeStamp > last.time) speed = (y - last.y) / (event.timeStamp - last.time)
      last = { y, time: event.timeStamp }
    }
    const release = (event: TouchEvent) => {
      const isFlick = speed >= flickSpeed && event.timeStamp - last.time < restLimit
      if (isFlick && popup.current?.hasAttribute('data-swiping')) setTimeout(() => close())
    }
    const options = { capture: true, passive: true }
    window.addEventListener('touchstart', follow, options)
    window.addEventListener('touchmove', follow, options)
    window.addEventListener('touchend', release, options)
    return () => {
      window.removeEventListener('touchstart', follow, options)
      window.removeEventListener('touchmove', follow, options)
      window.removeEventListener('touchend', release, options)
    }
  }, [open, popup])
}
