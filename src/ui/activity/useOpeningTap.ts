import { useLayoutEffect, useRef } from 'react'
import { afterTwoFrames } from '../sheet/afterTwoFrames'

const doubleTapMs = 400
/** Two taps that are further apart are meant for two things. */
const doubleTapPx = 30
/** Nobody aims at what has been seen for less than this. */
const reactionMs = 100

type Place = Pick<MouseEvent, 'clientX' | 'clientY'>

interface Tap extends Place {
  pressedAt: number
}

// The event's own count of taps can't be used, because it is always 1 on iPhones.
let pressedAt = 0
let lastTap: Tap = { pressedAt: 0, clientX: 0, clientY: 0 }
let tapBefore = lastTap
const early = { capture: true, passive: true }
window.addEventListener('pointerdown', ({ timeStamp }) => void (pressedAt = timeStamp), early)
window.addEventListener(
  'click',
  ({ clientX, clientY }) => {
    tapBefore = lastTap
    lastTap = { pressedAt, clientX, clientY }
  },
  early,
)

export const isSamePlace = (one: Place, other: Place) =>
  Math.hypot(other.clientX - one.clientX, other.clientY - one.clientY) < doubleTapPx

/** Tells, while a tap is handled, whether the one before was made in the same place. */
export const isInSamePlace = () => isSamePlace(tapBefore, lastTap)

/**
 * A tap may fall on something that has opened under it: the second one of a double tap, and on a weak phone also one that
 * was made before anything was to be seen. Returns a function that tells whether a click is such a tap.
 */
export function useOpeningTap(open: boolean) {
  const opening = useRef<{ at: number; shownAt: number }>(null)
  useLayoutEffect(() => {
    if (!open) return
    const current = { at: performance.now(), shownAt: Number.POSITIVE_INFINITY }
    opening.current = current
    // The first two frames only put a sheet in its place below the screen. On a weak phone it rises much later.
    let cancel = afterTwoFrames(() => {
      cancel = afterTwoFrames(() => {
        current.shownAt = performance.now() + reactionMs
      })
    })
    return () => {
      cancel()
      opening.current = null
    }
  }, [open])

  return (event: Event | Pick<UIEvent, 'detail'>) => {
    // Keys and screen readers press what has the focus, wherever it lies.
    if (!opening.current || (event as UIEvent).detail === 0) return false
    const { at, shownAt } = opening.current
    if (lastTap.pressedAt < at) return true
    // Where nothing seems to happen, a student taps again in the same place.
    const isRepeated = tapBefore.pressedAt < shownAt && isSamePlace(tapBefore, lastTap)
    if (isRepeated && lastTap.pressedAt < Math.max(shownAt, tapBefore.pressedAt + doubleTapMs)) return true
    // What has been tapped on purpose has been seen.
    opening.current = null
    return false
  }
}
