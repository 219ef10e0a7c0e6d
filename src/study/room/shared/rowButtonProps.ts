import type { KeyboardEvent } from 'react'

/** Makes an element open something: a desk, a seat or a row its person's card. Without `onOpen` it stays plain. */
export function rowButtonProps(onOpen: (() => void) | null | undefined, label: string, presenceId?: string) {
  if (!onOpen) return {}
  return {
    role: 'button',
    tabIndex: 0,
    'aria-label': label,
    onClick: onOpen,
    onKeyDown(event: KeyboardEvent) {
      // The key may have been pressed on a button inside the row.
      if (event.target !== event.currentTarget || (event.key !== 'Enter' && event.key !== ' ')) return
      event.preventDefault()
      onOpen()
    },
    // The room fetches the person's card ahead when the pointer goes down on such an element.
    ...(presenceId && { 'data-presence-id': presenceId }),
  }
}
