import type { KeyboardEvent } from 'react'

/** Arrow keys of a tab list: the focus moves the way the arrow points, round the ends. */
export function moveTabFocus(event: KeyboardEvent<HTMLElement>) {
  const step = { ArrowLeft: 1, ArrowRight: -1 }[event.key]
  if (!step) return
  const tabs = [...event.currentTarget.querySelectorAll<HTMLElement>('[role=tab]')]
  const forward = getComputedStyle(event.currentTarget).direction === 'rtl' ? step : -step
  const next = tabs.indexOf(document.activeElement as HTMLElement) + forward
  event.preventDefault()
  tabs.at(next % tabs.length)?.focus()
}
