import { reloadApp } from '../../owner/reloadApp'
import { getWorkerRegistration } from '../../worker/registration'
import { quietReload, reloadedQuietlyLately } from '../quietReload'

const reloadKey = 'study-pwa-update-reload'
const takeOverMs = 30_000

/** The worker whose files this page runs. */
const ownWorker = navigator.serviceWorker?.controller

/** A window reloads at most once for each version, so that a release that can't be had never makes it loop. */
export function hasReloadedFor(version: string) {
  try {
    return sessionStorage.getItem(reloadKey) === version
  } catch {
    return false
  }
}

/** Lets the newest service worker take over, and reloads the page into the version that it holds. */
export async function applyWebUpdate(version: string, onApplying: () => void) {
  const registration = await getWorkerRegistration()
  const takeOver = whenControllerChanges()
  takeOver.catch(() => {})
  // A line that hangs must not hold the student up any longer than a worker that doesn't come.
  await Promise.race([registration.update(), takeOver])
  registration.waiting?.postMessage({ type: 'SKIP_WAITING' })
  const hasNew = Boolean(registration.installing ?? registration.waiting)
  if (hasNew) await takeOver
  onApplying()
  if (hasReloadedFor(version)) {
    // The files may come later than the reload did. Without this the student would be kept out although they are there.
    const isOutdated = ownWorker && navigator.serviceWorker.controller !== ownWorker
    if (isOutdated && !reloadedQuietlyLately() && quietReload()) return
    throw new Error(hasNew ? 'The updated worker did not load the new release' : 'Updated assets are not available yet')
  }
  // Where this can't be remembered, nothing would stop a loop.
  sessionStorage.setItem(reloadKey, version)
  reloadApp()
}

function whenControllerChanges() {
  const { serviceWorker } = navigator
  const before = serviceWorker.controller
  return new Promise<void>((resolve, reject) => {
    const timer = setTimeout(() => {
      serviceWorker.removeEventListener('controllerchange', check)
      reject(new Error('Service worker activation timed out'))
    }, takeOverMs)
    function check() {
      if (!serviceWorker.controller || serviceWorker.controller === before) return
      clearTimeout(timer)
      serviceWorker.removeEventListener('controllerchange', check)
      resolve()
    }
    serviceWorker.addEventListener('controllerchange', check)
  })
}
