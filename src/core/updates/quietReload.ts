import { reloadApp } from '../owner/reloadApp'

// A page reloads by itself when a new service worker has taken over, but not over and over.

const key = 'study-quiet-reload-at'
const restMs = 10 * 60_000

/** Returns false and leaves the page as it is where this can't be remembered, because nothing would stop a loop there. */
export function quietReload(now = Date.now()) {
  try {
    sessionStorage.setItem(key, String(now))
  } catch {
    return false
  }
  reloadApp()
  return true
}

export function reloadedQuietlyLately(now = Date.now()) {
  try {
    const at = Number(sessionStorage.getItem(key))
    // The clock may have been set back since.
    return at > 0 && Math.abs(now - at) < restMs
  } catch {
    return false
  }
}
