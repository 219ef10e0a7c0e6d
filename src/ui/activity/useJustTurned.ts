import { useLayoutEffect, useRef } from 'react'

const secondTapMs = 700

/**
 * For a button that a tap turns into its opposite, as sending turns into stopping. The second of two impatient taps would
 * undo the first. Returns a function that tells whether an event comes so soon after the last change of `meaning`.
 */
export function useJustTurned(meaning: unknown) {
  const turn = useRef({ meaning, at: Number.NEGATIVE_INFINITY })
  useLayoutEffect(() => {
    if (turn.current.meaning !== meaning) turn.current = { meaning, at: performance.now() }
  }, [meaning])
  // On a weak phone a tap may be handled long after it was made.
  return ({ timeStamp }: Pick<Event, 'timeStamp'>) => timeStamp - turn.current.at < secondTapMs
}
