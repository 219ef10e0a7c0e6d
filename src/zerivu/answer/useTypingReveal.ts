import { useEffect, useRef, useState } from 'react'
import { useLatestCallback } from '@/ui/activity/useLatestCallback'
import { useLowEffects, useReducedMotion } from '@/ui/env/signals'

const tickMs = 33
const lowEffectsTickMs = 80
/** For as long as the last word fades in. */
const settleMs = 760

/** Returns how many characters appear after that time. The more are waiting, the faster it goes. */
export function revealStep(waiting: number, elapsedMs: number) {
  const perSecond = Math.min(90, 32 + 0.18 * waiting)
  return Math.min(waiting, Math.max(1, Math.round((perSecond * elapsedMs) / 1000)))
}

/**
 * Shows a growing text at a steady pace, however it arrives. `writing` is true until the last character has been there for a
 * moment.
 */
export function useTypingReveal(text: string, streaming: boolean, enabled = true) {
  const hasLowEffects = useLowEffects()
  const isStill = useReducedMotion()
  const [count, setCount] = useState(streaming ? 0 : text.length)
  const [isSettled, setIsSettled] = useState(!streaming)

  const isRevealing = enabled && !isStill && count < text.length
  const revealMore = useLatestCallback((elapsedMs: number) =>
    setCount(shown => shown + revealStep(text.length - shown, elapsedMs)),
  )
  // It outlives a closing of the tutor, so that the student comes back to what would be there by then.
  const lastTick = useRef<number | null>(null)
  useEffect(() => {
    if (!isRevealing) {
      lastTick.current = null
      return
    }
    const tick = () => {
      const now = performance.now()
      revealMore(now - lastTick.current!)
      lastTick.current = now
      timer = setTimeout(tick, pauseMs)
    }
    const pauseMs = hasLowEffects ? lowEffectsTickMs : tickMs
    lastTick.current ??= performance.now()
    let timer = setTimeout(tick, pauseMs)
    return () => clearTimeout(timer)
  }, [isRevealing, hasLowEffects, revealMore])

  const isDone = !streaming && count >= text.length
  useEffect(() => {
    if (!isDone) return setIsSettled(false)
    const timer = setTimeout(() => setIsSettled(true), settleMs)
    return () => clearTimeout(timer)
  }, [isDone])

  if (!enabled) return { text, writing: false }
  if (isStill) return { text, writing: streaming }
  return { text: wholeCharacters(text, count), writing: streaming || !isDone || !isSettled }
}

/** Emoji take two places in a text, and half of one is drawn as a box. */
function wholeCharacters(text: string, count: number) {
  const isSplit = count < text.length && /[\uD800-\uDBFF]/.test(text[count - 1] ?? '')
  return text.slice(0, isSplit ? count - 1 : count)
}
