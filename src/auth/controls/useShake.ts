import { useEffect, useRef } from 'react'
import { prefersReducedMotion } from '@/ui/env/signals'
import { shakeX } from '@/ui/motion/presets'

/** Shakes the element when something is wrong, and once more for every new `replayKey`. */
export function useShake<T extends HTMLElement>(wrong: boolean, replayKey: unknown) {
  const ref = useRef<T>(null)
  useEffect(() => {
    if (!wrong || prefersReducedMotion()) return
    const frames = shakeX.x.map(x => ({ transform: `translateX(${x}px)` }))
    ref.current?.animate(frames, { duration: shakeX.transition.duration * 1000, easing: 'ease-out' })
  }, [wrong, replayKey])
  return ref
}
