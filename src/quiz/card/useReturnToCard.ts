import { type RefObject, useEffect, useEffectEvent, useRef } from 'react'
import { useReducedMotion } from '@/ui/env/signals'

/** A new question has come in by then and has its height, and the keyboard of an answer that was typed has gone. */
const settledMs = 320

interface CardStep {
  key: string
  /** What is new stands at the card's end, as the verdict on an answer does, with the button that leads on. */
  newAtEnd: boolean
}

/** Whenever the step changes, brings the conversation back to the card, and so the focus if its button is gone. */
export function useReturnToCard(card: RefObject<HTMLElement | null>, { key, newAtEnd }: CardStep, enabled: boolean) {
  const still = useReducedMotion()
  const shown = useRef(key)
  const bringBack = useEffectEvent(() => {
    const element = card.current
    if (!element) return
    // The keyboard would otherwise go on behind the card, and not with its new question.
    if (document.activeElement === document.body) element.focus({ preventScroll: true })
    const log = element.closest('[role="log"]')
    if (!log) return
    // The tutor's header and composer lie over the conversation.
    const covered =
      pixels(getComputedStyle(log).scrollPaddingTop) + pixels(getComputedStyle(element).scrollMarginBottom)
    const block = placeOfCard(element.offsetHeight, log.clientHeight - covered, newAtEnd)
    element.scrollIntoView({ block, behavior: still ? 'auto' : 'smooth' })
  })
  useEffect(() => {
    if (shown.current === key || !enabled) return
    shown.current = key
    // A verdict has its height at once, and the button that leads on must not move any more when a finger comes for it.
    if (newAtEnd) bringBack()
    const clock = setTimeout(() => bringBack(), settledMs)
    return () => clearTimeout(clock)
  }, [key, newAtEnd, enabled])
}

/** A question is read from its top. Of a card that doesn't fit, the verdict and the way on matter more. */
export function placeOfCard(height: number, freeHeight: number, newAtEnd: boolean): ScrollLogicalPosition {
  if (newAtEnd && height > freeHeight) return 'end'
  return height > 0.8 * freeHeight ? 'start' : 'nearest'
}

const pixels = (length: string) => Number.parseFloat(length) || 0
