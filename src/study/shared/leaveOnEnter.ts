import type { KeyboardEvent } from 'react'

/** Ends the typing in a field. In a form the key would otherwise save everything before the student is done. */
export function leaveOnEnter(event: KeyboardEvent<HTMLInputElement>) {
  if (event.key !== 'Enter') return
  event.preventDefault()
  event.currentTarget.blur()
}
