import { type CSSProperties, useEffect, useEffectEvent, useLayoutEffect, useRef } from 'react'
import { clamp } from '@/core/clamp'

/** The viewer's box over the selection or the mark that a menu belongs to. */
export interface MenuWrapperProps {
  style: CSSProperties
  ref: (element: HTMLDivElement | null) => void
}

const edgeGap = 8

/**
 * Keeps a menu inside the stage, and reports presses on its buttons by their `data-action`. Returns the menu's ref.
 *
 * A button acts when it is pressed, not when it is released, and the press goes no further. On the page, it would clear
 * the selection that the action is meant for.
 */
export function useFloatingMenu<Action extends string>(onAction: (action: Action, isPress: boolean) => void) {
  const menu = useRef<HTMLDivElement>(null)
  useLayoutEffect(() => {
    if (menu.current) placeFloatingMenu(menu.current)
  })

  const handlePress = useEffectEvent((event: MouseEvent) => {
    const button = (event.target as Element).closest<HTMLElement>('[data-action]')
    // A click without a count comes from the keyboard or a screen reader, which send no press.
    if (!button || !menu.current?.contains(button) || (event.type === 'click' && event.detail > 0)) return
    event.preventDefault()
    event.stopPropagation()
    const isPress = event.type === 'pointerdown'
    if (isPress) ignoreClickOfPress()
    onAction(button.dataset.action as Action, isPress)
  })
  useEffect(() => {
    const listening = new AbortController()
    for (const type of ['pointerdown', 'click'] as const) {
      document.addEventListener(type, event => handlePress(event), { capture: true, signal: listening.signal })
    }
    return () => listening.abort()
  }, [])
  return menu
}

/**
 * The press is followed by a click once the finger lifts. By then the action may have opened a sheet under the finger,
 * and the click would close it again.
 */
function ignoreClickOfPress() {
  const listening = new AbortController()
  const options = { capture: true, signal: listening.signal }
  const ignore = (event: MouseEvent) => {
    // A click without a count belongs to no press.
    if (event.detail === 0) return
    listening.abort()
    event.preventDefault()
    event.stopImmediatePropagation()
  }
  document.addEventListener('click', ignore, options)
  // A press that became a drag has no click.
  document.addEventListener('pointerdown', () => listening.abort(), options)
}

function placeFloatingMenu(menu: HTMLElement) {
  const stage = (menu.closest('[data-reader-stage]') ?? document.documentElement).getBoundingClientRect()
  menu.style.transform = ''
  // The menu lies inside the pages, which are scaled during a pinch.
  const scale = menu.offsetWidth ? menu.getBoundingClientRect().width / menu.offsetWidth : 1
  menu.style.maxWidth = `${clamp((stage.width - 2 * edgeGap) / scale, 180, 360)}px`
  const { left, right, top } = menu.getBoundingClientRect()
  const shiftX = Math.max(Math.min(0, stage.right - edgeGap - right), stage.left + edgeGap - left)
  // Above a mark at the very top of the first page, there is nothing to scroll to.
  const shiftY = Math.max(0, stage.top + edgeGap - top)
  if (shiftX || shiftY) menu.style.transform = `translate(${shiftX / scale}px, ${shiftY / scale}px)`
}
