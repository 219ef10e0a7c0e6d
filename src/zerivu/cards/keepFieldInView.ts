import type { FocusEvent } from 'react'

/**
 * To be called when a text field of a card gets the focus. On a phone the keyboard then takes half of the conversation,
 * and would leave the field behind its edge.
 */
export function keepFieldInView({ currentTarget: field }: FocusEvent<HTMLElement>) {
  const log = field.closest('[role="log"]')
  if (!log) return
  const sizes = new ResizeObserver(() => {
    if (document.activeElement === field) field.scrollIntoView({ block: 'nearest' })
    else sizes.disconnect()
  })
  sizes.observe(log)
}
