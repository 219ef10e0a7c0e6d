import { isNativePlatform } from '@/core/android/platform'
import { launchResume } from '@/core/launch/launchProgress'
import { settings } from '@/core/settings'
import { ownWorker } from '@/core/updates/ownWorker'
import { skipUpdatesHere } from '@/core/updates/skipUpdatesHere'
import { getWorkerRegistration } from '@/core/worker/registration'

/** Updates the app while the splash is shown. What does the work is fetched only where there may be work. */
export async function runLaunchUpdate() {
  if (settings.launchPreview) {
    const { playLaunchPreview } = await import('@/core/updates/launch/launchPreview')
    return playLaunchPreview(settings.launchPreview)
  }
  if (isNativePlatform()) {
    const { runNativeLaunchUpdate } = await import('@/core/updates/launch/nativeLaunch')
    return runNativeLaunchUpdate()
  }
  // On a first visit no worker controls the page yet, and a page that an update has just reloaded is up to date.
  if (launchResume !== null || skipUpdatesHere() || !ownWorker) return
  const { runWebLaunchUpdate } = await import('@/core/updates/launch/webLaunch')
  return runWebLaunchUpdate()
}

/** Registers the service worker, which caches the app for offline starts. Development builds have no worker. */
export async function installWorker() {
  if (import.meta.env.PROD && 'serviceWorker' in navigator) await getWorkerRegistration()
}
