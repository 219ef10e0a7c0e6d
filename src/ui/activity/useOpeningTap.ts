import { useLayoutEffect, useRef } from 'react'
import { afterTwoFrames } from '../sheet/afterTwoFrames'

const doubleTapMs = 400
/** Two taps that are further apart are meant for two things. */
const doubleTapPx = 30
/** Nobody aims at what has been seen for less than this. */
const reactionMs = 100

type Tap = Pick<MouseEvent, 'detail' | 'timeStamp' | 'clientX' | 'clientY'>

// The event's own count of taps can't be used, because it is always 1 on iPhones.
let lastTap: Tap | null = null
let tapBefore: Tap | null = null
window.addEventListener(
  'click',
  ({ detail, timeStamp, clientX, clientY }) => {
    tapBefore = lastTap
    lastTap = { detail, timeStamp, clientX, clientY }
  },
  { capture: true, passive: true },
)

const isDoubleTap = (first: Tap, second: Tap) =>
  second.timeStamp - first.timeStamp < doubleTapMs &&
  Math.hypot(second.clientX - first.clientX, second.clientY - first.clientY) < doubleTapPx

/**
 * A tap may fall on something that has opened under it: the second one of a double tap, and on a weak phone also one that
 * was made before anything was to be seen. Returns a function that tells whether a click is such a tap.
 */
export function useOpeningTap(open: boolean) {
  const shownAt = useRef(0)
  useLayoutEffect(() => {
    if (!open) return
    shownAt.current = Number.POSITIVE_INFINITY
    // A sheet is only put in place by the first two frames, below the screen. On a weak phone it rises much later.
    let cancel = afterTwoFrames(() => {
      cancel = afterTwoFrames(() => {
        shownAt.current = performance.now() + reactionMs
      })
    })
    return () => {
      cancel()
      shownAt.current = 0
    }
  }, [open])

  return (event: Event | Tap) => {
    const tap = event as Tap
    // Keys and screen readers press what has the focus, wherever it lies.
    if (tap.detail === 0) return false
    if (tap.timeStamp < shownAt.current) return true
    // The tap before is looked up only now, because what opens as the finger is lifted is there before that tap's click.
    return tapBefore !== null && tapBefore.timeStamp < shownAt.current && isDoubleTap(tapBefore, tap)
  }
}
