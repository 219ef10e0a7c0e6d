import { timeoutSignal } from '../../api/timeoutSignal'
import { isHtml } from '../../launch/isHtml'
import { reloadApp } from '../../owner/reloadApp'
import { getWorkerRegistration } from '../../worker/registration'
import { forgetStoredPage } from '../../worker/storedPage'
import { ownWorker } from '../ownWorker'
import { quietReload, reloadedQuietlyLately } from '../quietReload'

const reloadKey = 'study-pwa-update-reload'
const takeOverMs = 30_000

/** A window reloads at most once for each version, so that a release that can't be had never makes it loop. */
export function hasReloadedFor(version: string) {
  try {
    return sessionStorage.getItem(reloadKey) === version
  } catch {
    return false
  }
}

/**
 * Lets the newest service worker take over, and reloads the page into the version that it holds. A full device can't
 * store the new files, and a slow connection takes minutes. The page is reloaded then too, and comes from the server.
 */
export async function applyWebUpdate(version: string, onApplying: () => void) {
  const registration = await getWorkerRegistration()
  const takeOver = whenControllerChanges()
  takeOver.catch(() => {})
  // A connection that hangs must not delay the student any longer than a worker that doesn't come.
  await Promise.race([registration.update(), takeOver])
  registration.waiting?.postMessage({ type: 'SKIP_WAITING' })
  const worker = registration.installing ?? registration.waiting
  const hasTakenOver = takeOver.then(
    () => true,
    () => false,
  )
  const isMissing = worker !== null && !(await Promise.race([hasTakenOver, whenGivenUp(worker)]))
  onApplying()
  if (hasReloadedFor(version)) {
    // The files may come later than the reload did. Without this the student would be kept out although they are there.
    const isOutdated = ownWorker !== null && navigator.serviceWorker.controller !== ownWorker
    if ((isOutdated || isMissing) && !reloadedQuietlyLately() && quietReload()) return
    throw new Error(worker ? 'The updated worker did not load the new release' : 'Updated assets are not available yet')
  }
  const isFromServer = navigator.serviceWorker.controller === ownWorker
  if (isFromServer && !(await isFirstScreenServed())) throw new Error('The new release is not complete yet')
  // Where this can't be remembered, nothing would stop a loop.
  sessionStorage.setItem(reloadKey, version)
  // The old worker would only open its own page again.
  if (isFromServer && ownWorker) await forgetStoredPage().catch(() => {})
  reloadApp()
}

/**
 * While a release is being uploaded, the server may have its page, but not yet the scripts that the page begins with, and
 * answer for them with a page. The student would have lost the version that works.
 */
async function isFirstScreenServed() {
  const options = { cache: 'no-store', signal: timeoutSignal(takeOverMs) } as const
  const page = await fetch('/', options)
  const scripts = (await page.text()).match(/\/assets\/[\w.-]+\.js/g) ?? []
  const answers = await Promise.all(scripts.map(script => fetch(script, { ...options, method: 'HEAD' })))
  return page.ok && answers.every(answer => answer.ok && !isHtml(answer))
}

/** Resolves to false once the browser has given up installing the worker. */
const whenGivenUp = (worker: ServiceWorker) =>
  new Promise<boolean>(resolve => {
    const check = () => {
      if (worker.state === 'redundant') resolve(false)
    }
    worker.addEventListener('statechange', check)
    check()
  })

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
