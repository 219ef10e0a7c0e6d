import {
  enterLaunchStage,
  getLaunchState,
  saveLaunchResume,
  setLaunchNote,
  setLaunchShare,
} from '../../launch/launchProgress'
import { trackEvent } from '../../telemetry/telemetry'
import { wait } from '../../time/wait'
import { quietReload, reloadedQuietlyLately } from '../quietReload'

const patienceMs = 3000
const takeOverMs = 25_000
const reloadMs = 6000

const stateShares: Partial<Record<ServiceWorkerState, number>> = { installed: 0.6, activating: 0.85, activated: 0.95 }

/**
 * Lets a newer service worker take over behind the splash. Resolves when the app may open, unless the page reloads. The
 * app doesn't wait for the mere question whether there is one: if it has opened meanwhile, `watchWorkerUpdates` goes on.
 */
export async function runWebLaunchUpdate() {
  trackEvent('launch_check')
  if (!navigator.onLine) return skip('launch_offline_skip')
  const registration = await Promise.race([navigator.serviceWorker.getRegistration('/'), wait(patienceMs)])
  if (!registration) return
  const outcome = await Promise.race([
    registration.update().then(
      () => 'updated',
      () => 'failed',
    ),
    wait(patienceMs),
  ])
  // The splash may still be there when the app has opened, and says why nothing new comes.
  if (outcome !== 'updated') return skip(outcome ? 'launch_check_failed' : 'launch_check_timeout')
  const worker = registration.installing ?? registration.waiting
  if (!worker || hasOpened() || reloadedQuietlyLately()) return

  enterLaunchStage('download')
  trackEvent('pwa_update_found')
  registration.waiting?.postMessage({ type: 'SKIP_WAITING' })
  if (!(await takesOver(worker))) return trackEvent('ota_download_slow')
  enterLaunchStage('apply')
  saveLaunchResume()
  trackEvent('pwa_update_applied')
  quietReload()
  await wait(reloadMs)
}

const hasOpened = () => getLaunchState().stage !== 'check'

function skip(event: string) {
  setLaunchNote('offline')
  trackEvent(event)
}

/** Follows the new worker until it controls the page. Resolves to false if it fails or takes too long. */
async function takesOver(worker: ServiceWorker): Promise<boolean> {
  const { serviceWorker } = navigator
  const before = serviceWorker.controller
  const listening = new AbortController()
  const { signal } = listening
  const takeOver = new Promise<boolean>(resolve => {
    const follow = () => {
      const share = stateShares[worker.state]
      if (share) setLaunchShare(share)
      if (worker.state === 'redundant') resolve(false)
    }
    worker.addEventListener('statechange', follow, { signal })
    follow()
    const check = () => {
      if (serviceWorker.controller && serviceWorker.controller !== before) resolve(true)
    }
    serviceWorker.addEventListener('controllerchange', check, { signal })
    check()
  })
  const done = await Promise.race([takeOver, wait(takeOverMs)])
  listening.abort()
  return done === true
}
