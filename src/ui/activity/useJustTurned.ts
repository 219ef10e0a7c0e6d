import { useLayoutEffect, useRef } from 'react'

const secondTapMs = 700

/**
 * For a button that a tap turns into its opposite, as sending turns into stopping, or into its own confirmation. The
 * second of two impatient taps would undo the first, or confirm what the student hasn't read. Returns a function that
 * tells whether an event comes so soon after the last change of `meaning`.
 *
 * Mounting is no change, unless `before` says that something else has been there.
 */
export function useJustTurned(meaning: unknown, before = meaning) {
  const turn = useRef({ meaning: before, at: Number.NEGATIVE_INFINITY })
  useLayoutEffect(() => {
    if (turn.current.meaning !== meaning) turn.current = { meaning, at: performance.now() }
  }, [meaning])
  // On a weak phone a tap may be handled long after it was made.
  return ({ timeStamp }: Pick<Event, 'timeStamp'>) => timeStamp - turn.current.at < secondTapMs
}

/**
 * For what a single tap settles for good, such as the answer to a question. It may appear where the student has just
 * tapped something else, and a second tap would answer what she hasn't read. Returns a function that tells whether a
 * click comes that soon after `what` has appeared.
 */
export function useJustCome(what: unknown = true) {
  const hasJustTurned = useJustTurned(what, null)
  // Keys and screen readers press what has the focus, and what has just come doesn't have it yet.
  return (event: Pick<UIEvent, 'timeStamp' | 'detail'>) => event.detail > 0 && hasJustTurned(event)
}
