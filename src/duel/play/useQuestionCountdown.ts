import { useEffect, useEffectEvent, useRef, useState } from 'react'

/** Gives an answer that was tapped in the last moment the time to be sent. */
const expiryDelayMs = 250

interface OpenQuestion {
  /** Null while there is no question. */
  id: string | null
  /** The seconds that were left when the server dealt it. */
  remaining: number
  /** Stops the clock. */
  isAnswered: boolean
}

/** Returns the seconds that are left of the question, and calls `onExpire` once when they are over. */
export function useQuestionCountdown({ id, remaining, isAnswered }: OpenQuestion, onExpire: () => void) {
  const [left, setLeft] = useState({ id, seconds: remaining })
  const expire = useEffectEvent(onExpire)
  const end = useRef<{ id: string | null; at: number }>({ id: null, at: 0 })

  useEffect(() => {
    if (id === null || isAnswered) return
    // This clock goes on evenly even if the device's time is set meanwhile. React also runs this effect again when other
    // pages have covered the question, and that must not give the whole time back.
    if (end.current.id !== id) end.current = { id, at: performance.now() + 1000 * remaining }
    const leftMs = () => Math.max(0, end.current.at - performance.now())
    const tick = () => setLeft({ id, seconds: leftMs() / 1000 })
    const clock = setInterval(tick, 1000)
    const expiry = setTimeout(() => expire(), leftMs() + expiryDelayMs)
    return () => {
      clearInterval(clock)
      clearTimeout(expiry)
    }
  }, [id, remaining, isAnswered])

  return left.id === id ? left.seconds : remaining
}
