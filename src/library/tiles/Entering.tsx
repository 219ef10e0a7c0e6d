import { type ReactNode, useState } from 'react'

interface EnteringProps {
  /** The item's place among those that enter one after another. */
  index: number
  stepMs: number
  children: ReactNode
}

/** Items further down are off the screen when the list appears, and shouldn't fade in while the student scrolls. */
const animatedItems = 24

/** Fades an item of a list in. This is a CSS animation, so it stays smooth while the rest of the list is rendered. */
export function Entering({ index, stepMs, children }: EnteringProps) {
  // The animation is removed when it has ended. Otherwise it would play again whenever the item is moved or its page is
  // shown again.
  const [delayMs, setDelayMs] = useState(index < animatedItems ? index * stepMs : null)
  return (
    <div
      className={
        delayMs === null ? undefined : 'animate-[fadeUp_0.4s_var(--ease-out)_backwards] motion-reduce:animate-none'
      }
      style={{ animationDelay: delayMs ? `${delayMs}ms` : undefined }}
      onAnimationEnd={event => event.target === event.currentTarget && setDelayMs(null)}
    >
      {children}
    </div>
  )
}
