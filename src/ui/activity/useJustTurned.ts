import { useLayoutEffect, useRef } from 'react'
import { isInSamePlace } from './useOpeningTap'

const secondTapMs = 700

/** A tap, or a key that presses a button, with a `detail` of 0. */
type Press = Pick<UIEvent, 'timeStamp' | 'detail'>

/**
 * For a button that a tap turns into its opposite, as sending turns into stopping, or into its own confirmation. The
 * second of two impatient taps would undo the first, or confirm what the student hasn't read. Returns a function that
 * tells whether a press comes so soon after the last change of `meaning`.
 *
 * A button that has just appeared may be what she wanted, and must not seem dead. So that counts only for a tap in the
 * same place as the one before.
 */
export function useJustTurned(meaning: unknown) {
  const turn = useRef({ meaning, at: Number.NEGATIVE_INFINITY, isOther: false })
  useLayoutEffect(() => {
    turn.current = { meaning, at: performance.now(), isOther: turn.current.meaning !== meaning }
  }, [meaning])
  return ({ timeStamp, detail }: Press) => {
    const { at, isOther } = turn.current
    // On a weak phone a tap may be handled long after it was made.
    return timeStamp - at < secondTapMs && (isOther || (detail > 0 && isInSamePlace()))
  }
}

/**
 * For what is answered with one tap for good, and has to be read before. It may appear where the student has just tapped
 * something else. Returns a function that tells whether a tap comes too soon after `what` has appeared.
 */
export function useJustCome(what?: unknown) {
  const cameAt = useRef(0)
  useLayoutEffect(() => {
    cameAt.current = performance.now()
  }, [what])
  // Keys and screen readers press what has the focus, and what has just come doesn't have it yet.
  return ({ timeStamp, detail }: Press) => detail > 0 && timeStamp - cameAt.current < secondTapMs
}
