import { readAppInfo } from '../../android/appInfo'
import { BundleUpdater, readRunningBundle, shippedBundle } from '../../android/bundleUpdater'
import { createSignal } from '../../signal'
import { trackEvent } from '../../telemetry/telemetry'
import { readOtaState, updateOtaState } from '../otaState'
import {
  applyStagedBundle,
  cleanUpBundles,
  giveUpPending,
  hasStagedSwitch,
  returnToBundle,
  switchToBundle,
} from './switchBundle'

// A new bundle must prove that it works before it is confirmed. If a tab or a page fails, or if the app ends before that,
// the device goes back to the bundle that ran before.

const provenAfterFrameMs = 4000
const provenAfterLoadMs = 11_000

interface Probation {
  toVersion: string
  fromId: string
}

const loadedAt = performance.now()
let probation: Probation | null = null
let hasPainted = false
let isArmed = false

/** Resolves when the start has dealt with the bundles, so that an update check can't disturb it. */
export const otaLaunchStepDone = createSignal()

export const isOnProbation = () => probation !== null

export const confirmToUpdater = () => BundleUpdater.notifyAppReady().catch(() => {})

/** Deals with the switch that the last page began, and then with a bundle that is waiting. */
export async function runOtaLaunchStep() {
  const running = await readRunningBundle()
  const { pending } = readOtaState()
  if (pending?.toId === running.id) {
    probation = { toVersion: pending.toVersion, fromId: pending.fromId }
    otaLaunchStepDone.give()
    armConfirmation()
    setTimeout(() => void confirmRunningBundle(), leftOfLoadMs())
    return
  }
  // The updater runs another bundle than the one that was switched to, so the switch did not hold.
  if (pending) giveUpPending(pending.toVersion)
  await confirmToUpdater()
  await applyStagedBundle('launch')
  otaLaunchStepDone.give()
}

const leftOfLoadMs = () => Math.max(0, provenAfterLoadMs - (performance.now() - loadedAt))

function armConfirmation() {
  if (isArmed || !probation || !hasPainted) return
  isArmed = true
  setTimeout(() => void confirmRunningBundle(), Math.min(provenAfterFrameMs, leftOfLoadMs()))
}

/** The second frame after a request is the first that shows what was drawn. Returns a function that cancels the wait. */
export function watchFirstFrame() {
  const request = requestAnimationFrame(() =>
    requestAnimationFrame(() => {
      hasPainted = true
      armConfirmation()
    }),
  )
  return () => cancelAnimationFrame(request)
}

async function confirmRunningBundle() {
  if (!probation) return
  const { fromId } = probation
  probation = null
  await confirmToUpdater()
  const { staged } = updateOtaState(state => ({ ...state, pending: null }))
  const running = await readRunningBundle().catch(() => null)
  trackEvent('ota_confirmed')
  // Without knowing what runs, nothing may be deleted.
  if (running) await cleanUpBundles([running.id, staged?.id, fromId])
}

/** Goes back to the bundle that ran before, if this one is still on probation. Returns true if it was. */
export async function takeBackUnprovenBundle() {
  // A page may fail before it is known whether its bundle is on probation.
  await otaLaunchStepDone.given
  if (!probation) return false
  const { toVersion, fromId } = probation
  probation = null
  // The shipped bundle fails under the version of the installed app, which is not returned to again.
  const info = toVersion === shippedBundle ? await readAppInfo().catch(() => null) : null
  giveUpPending(info?.version ?? toVersion)
  console.warn(`[OTA] ${toVersion} failed on its first screen; going back`)
  await returnToBundle(fromId)
  return true
}

/** Nothing can be drawn. A new bundle is rolled back; otherwise a waiting one may bring the remedy. */
export async function handleFatalRenderError() {
  if (await takeBackUnprovenBundle()) return
  const { staged, failed } = readOtaState()
  const running = await readRunningBundle().catch(() => null)
  if (hasStagedSwitch(staged, running?.id, failed)) await switchToBundle(staged, 'fatal')
}
