import type { MouseEvent } from 'react'
import { openPath } from './router'

/** Handles the click on a link to a page of the app, which opens without loading the app anew. */
export function openInApp(event: MouseEvent<HTMLAnchorElement>) {
  const { origin, pathname, search, hash } = event.currentTarget
  if (origin !== location.origin || event.ctrlKey || event.metaKey || event.shiftKey) return
  event.preventDefault()
  openPath(pathname + search + hash)
}
