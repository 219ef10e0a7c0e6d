import type { KeyboardEvent } from 'react'

/**
 * Makes an element open something: a seat or a face its person's card. Without `onOpen` it stays plain. An element that
 * holds another button needs a `DeskCover` instead.
 */
export function rowButtonProps(onOpen: (() => void) | null | undefined, label: string, presenceId?: string) {
  if (!onOpen) return {}
  return {
    role: 'button',
    tabIndex: 0,
    'aria-label': label,
    onClick: onOpen,
    onKeyDown(event: KeyboardEvent) {
      if (event.key !== 'Enter' && event.key !== ' ') return
      event.preventDefault()
      onOpen()
    },
    // The room fetches the person's card ahead when the pointer goes down on such an element.
    ...(presenceId && { 'data-presence-id': presenceId }),
  }
}
