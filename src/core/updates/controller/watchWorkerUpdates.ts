import { isNativePlatform } from '../../android/platform'
import { partMissingEvent } from '../../launch/latePart'
import { getLaunchState } from '../../launch/launchProgress'
import { minuteMs } from '../../time/durations'
import { ownWorker } from '../ownWorker'
import { quietReload, reloadedQuietlyLately } from '../quietReload'
import { skipUpdatesHere } from '../skipUpdatesHere'
import { wouldReloadCost } from '../wouldReloadCost'

const restMs = 60_000
const longAbsenceMs = 3 * minuteMs
const youngPageMs = 15_000

/**
 * Keeps a browser page on the newest service worker. The page reloads only when the student loses nothing by it: when it
 * has just opened and is untouched, when the student comes back after some minutes, or when the next screen's code went
 * away with the old version. Returns its cleanup.
 */
export function watchWorkerUpdates(): () => void {
  if (isNativePlatform() || !('serviceWorker' in navigator) || skipUpdatesHere()) return () => {}
  const { serviceWorker } = navigator
  const leaving = new AbortController()
  const { signal } = leaving
  const openedAt = Date.now()
  let controller = serviceWorker.controller
  let isTouched = false
  let isOutdated = ownWorker !== null && controller !== ownWorker
  let updatedAt = 0
  let hiddenSince = document.hidden ? openedAt : 0

  async function lookForWorker() {
    if (document.hidden || Date.now() - updatedAt < restMs) return
    updatedAt = Date.now()
    const registration = await serviceWorker.getRegistration('/').catch(() => undefined)
    await registration?.update().catch(() => {})
  }

  function considerReload(awayMs?: number) {
    if (!isOutdated || !getLaunchState().ready || reloadedQuietlyLately()) return
    const isUntouched = !isTouched && Date.now() - openedAt < youngPageMs
    if (awayMs === undefined ? isUntouched : awayMs >= longAbsenceMs && !wouldReloadCost()) quietReload()
  }

  serviceWorker.addEventListener(
    'controllerchange',
    () => {
      if (controller) {
        isOutdated = true
        considerReload()
      }
      controller = serviceWorker.controller
    },
    { signal },
  )
  document.addEventListener(
    'visibilitychange',
    () => {
      if (document.hidden) {
        hiddenSince = Date.now()
        return
      }
      const awayMs = hiddenSince ? Date.now() - hiddenSince : 0
      hiddenSince = 0
      considerReload(awayMs)
      void lookForWorker()
    },
    { signal },
  )
  for (const type of ['pointerdown', 'keydown']) {
    window.addEventListener(
      type,
      () => {
        isTouched = true
      },
      { signal, capture: true, once: true },
    )
  }
  window.addEventListener(
    partMissingEvent,
    () => {
      if (isOutdated && !reloadedQuietlyLately() && !wouldReloadCost()) quietReload()
    },
    { signal },
  )
  void lookForWorker()
  return () => leaving.abort()
}
