import { reloadApp } from '../owner/reloadApp'
import { minuteMs } from '../time/durations'
import { ownWorker } from './ownWorker'

// A page reloads by itself when a new service worker has taken over, but not over and over.

const key = 'study-quiet-reload-at'
const restMs = 10 * minuteMs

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

/** For a page that can't be shown. The student has nothing to lose, so it is loaded anew as soon as newer files are there. */
export function reloadWithNewerFiles() {
  const { serviceWorker } = navigator
  const check = () => {
    if (ownWorker && serviceWorker.controller !== ownWorker && !reloadedQuietlyLately()) quietReload()
  }
  serviceWorker?.addEventListener('controllerchange', check)
  check()
}
