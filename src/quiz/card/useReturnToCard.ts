import { type RefObject, useEffect, useRef } from 'react'
import { useReducedMotion } from '@/ui/env/signals'

/** The new part of the card has come in by then, and has its height. */
const settledMs = 320

/** Whenever `step` changes, brings the conversation back to the card, and so the focus if its button is gone. */
export function useReturnToCard(card: RefObject<HTMLElement | null>, step: string, enabled: boolean) {
  const still = useReducedMotion()
  const shown = useRef(step)
  useEffect(() => {
    if (shown.current === step || !enabled) return
    shown.current = step
    const clock = setTimeout(() => {
      const element = card.current
      if (!element) return
      // The keyboard would otherwise go on behind the card, and not with its new question.
      if (document.activeElement === document.body) element.focus({ preventScroll: true })
      const log = element.closest('[role="log"]')
      if (!log) return
      // The tutor's header and composer lie over the conversation.
      const covered =
        pixels(getComputedStyle(log).scrollPaddingTop) + pixels(getComputedStyle(element).scrollMarginBottom)
      const isTall = element.offsetHeight > 0.8 * (log.clientHeight - covered)
      element.scrollIntoView({ block: isTall ? 'start' : 'nearest', behavior: still ? 'auto' : 'smooth' })
    }, settledMs)
    return () => clearTimeout(clock)
  }, [step, enabled])
}

const pixels = (length: string) => Number.parseFloat(length) || 0
