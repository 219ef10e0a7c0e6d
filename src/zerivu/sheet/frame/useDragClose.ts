import type { PointerEvent, RefObject } from 'react'
import { useReducedMotion } from '@/ui/env/signals'

interface DragLimits {
  /** How much of the finger's way the frame follows, from 0 to 1. */
  elasticity: number
  /** A longer way down closes, in px. */
  distance: number
  /** A faster movement closes, in px per second. */
  speed: number
}

/** Returns the handler for the handle with which the frame is pulled down to close it. */
export function useDragClose(
  frame: RefObject<HTMLElement | null>,
  { elasticity, distance, speed }: DragLimits,
  onClose: () => void,
  enabled = true,
) {
  const isStill = useReducedMotion()
  return (event: PointerEvent<HTMLElement>) => {
    const moved = frame.current
    if (!enabled || isStill || !moved || event.button !== 0) return
    const handle = event.currentTarget
    const listeners = new AbortController()
    const { signal } = listeners
    const start = event.clientY
    let last = { y: start, time: event.timeStamp, speed: 0 }
    handle.setPointerCapture(event.pointerId)

    const follow = ({ clientY: y, timeStamp: time }: globalThis.PointerEvent) => {
      if (time > last.time) last = { y, time, speed: ((y - last.y) / (time - last.time)) * 1000 }
      moved.style.translate = `0 ${Math.max(0, y - start) * elasticity}px`
    }
    const release = ({ clientY, type }: globalThis.PointerEvent) => {
      listeners.abort()
      const isThrown = clientY - start > distance || last.speed > speed
      if (type === 'pointerup' && isThrown) onClose()
      else springBack(moved)
    }
    handle.addEventListener('pointermove', follow, { signal })
    handle.addEventListener('pointerup', release, { signal })
    handle.addEventListener('pointercancel', release, { signal })
  }
}

function springBack(frame: HTMLElement) {
  const { translate } = frame.style
  frame.style.translate = ''
  frame.animate([{ translate }, { translate: '0 0' }], { duration: 320, easing: 'cubic-bezier(0.22, 1, 0.36, 1)' })
}
