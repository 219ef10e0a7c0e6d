import { type RefObject, useEffect } from 'react'

/** While active, marks every piece below the element that moves without end; the style sheet pauses what is marked. */
export function useLoopHold(ref: RefObject<Element | null>, active: boolean, attribute: string) {
  useEffect(() => {
    const root = ref.current
    if (!active || !root?.getAnimations) return
    const held = new Set<Element>()
    let frame = 0

    function hold() {
      for (const { effect, playState } of root!.getAnimations({ subtree: true })) {
        const target = effect instanceof KeyframeEffect && effect.getTiming().iterations === Infinity && effect.target
        if (!target || playState !== 'running' || held.has(target)) continue
        target.setAttribute(attribute, '')
        held.add(target)
      }
    }

    function holdSoon() {
      cancelAnimationFrame(frame)
      frame = requestAnimationFrame(hold)
    }

    holdSoon()
    root.addEventListener('animationstart', holdSoon)
    return () => {
      cancelAnimationFrame(frame)
      root.removeEventListener('animationstart', holdSoon)
      for (const element of held) element.removeAttribute(attribute)
    }
  }, [ref, active, attribute])
}
