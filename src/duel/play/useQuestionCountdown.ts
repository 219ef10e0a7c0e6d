import { useEffect, useEffectEvent, useState } from 'react'
import { type QuestionClock, secondsLeft } from './questionClock'

/** Gives an answer that was tapped in the last moment the time to be sent. */
const expiryDelayMs = 250

/**
 * Returns the seconds that are left of the question, and calls `onExpire` once when its time is over. Without a question
 * the clock is null.
 */
export function useQuestionCountdown(clock: QuestionClock | null, isAnswered: boolean, onExpire: () => void) {
  const [now, setNow] = useState(0)
  const expire = useEffectEvent(onExpire)

  useEffect(() => {
    if (!clock || isAnswered) return
    const tick = () => setNow(performance.now())
    // Other pages may have covered the question for a while.
    tick()
    const ticks = setInterval(tick, 1000)
    const expiry = setTimeout(() => expire(), Math.max(0, clock.overAt - performance.now()) + expiryDelayMs)
    return () => {
      clearInterval(ticks)
      clearTimeout(expiry)
    }
  }, [clock, isAnswered])

  return clock ? secondsLeft(clock, now) : 0
}
