import { useLayoutEffect } from 'react'
import { isSamePlace } from '../activity/useOpeningTap'

/** Whoever taps again within this time still means the sheet, although that may be gone by now. */
const repeatMs = 700

const noPress = { timeStamp: Number.NEGATIVE_INFINITY, clientX: 0, clientY: 0 }
/** The last press since a sheet has opened. What came before can't have closed it. */
let lastPress = noPress
/** True if a sheet has closed since that press. */
let hasClosed = false
let isRepeated = false

const early = { capture: true }
// A press beside a sheet closes it before the click comes.
window.addEventListener(
  'pointerdown',
  event => {
    const { target, timeStamp, clientX, clientY } = event
    isRepeated =
      hasClosed &&
      timeStamp - lastPress.timeStamp < repeatMs &&
      isSamePlace(lastPress, event) &&
      // A tour's card lies above the sheets, and its steps may close one.
      !(target as Element).closest('[data-coach-layer]')
    if (isRepeated) return
    lastPress = { timeStamp, clientX, clientY }
    hasClosed = false
  },
  early,
)
window.addEventListener(
  'click',
  event => {
    // Keys and screen readers press what has the focus, wherever it lies. Their clicks count no taps.
    if (!isRepeated || event.detail === 0) return
    event.preventDefault()
    event.stopPropagation()
  },
  early,
)

/** Keeps the second tap on the button that has closed a sheet from what lies below the sheet. */
export function useClosingTap(open: boolean) {
  useLayoutEffect(() => {
    if (!open) return
    lastPress = noPress
    return () => {
      hasClosed = true
    }
  }, [open])
}
