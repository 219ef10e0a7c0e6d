import { readAppInfo } from '../../android/appInfo'
import { BundleUpdater, readRunningBundle, shippedBundle } from '../../android/bundleUpdater'
import { clamp } from '../../clamp'
import { firstScreenDrawn } from '../../launch/firstScreenDrawn'
import { createSignal } from '../../signal'
import { trackEvent } from '../../telemetry/telemetry'
import { hourMs } from '../../time/durations'
import { wait } from '../../time/wait'
import { readOtaState, updateOtaState } from '../otaState'
import {
  applyStagedBundle,
  cleanUpBundles,
  giveUpPending,
  hasStagedSwitch,
  returnToBundle,
  switchToBundle,
} from './switchBundle'

// A new bundle must prove that it works before it is confirmed. If a tab or a page fails, or if the updater isn't told in
// time that the app runs, the device goes back to the bundle that ran before. An app that is closed after that, but before
// the proof, goes on with it at its next start.

const provenAfterScreenMs = { least: 4000, most: 30_000 }
/** The phone's updater goes back by itself if it hears nothing for too long, even if the phone is only slow. */
const reportAfterLoadMs = 11_000
/** No newer bundle is taken meanwhile, so one with which the app never lasts long enough must not go on like that. */
const longestProbationMs = hourMs

interface Probation {
  toVersion: string
  fromId: string
}

const loadedAt = performance.now()
let probation: Probation | null = null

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
    const isOverdue = running.status === 'success' && Date.now() - pending.at > longestProbationMs
    if (!isOverdue) {
      otaLaunchStepDone.give()
      setTimeout(() => void (probation && confirmToUpdater()), reportAfterLoadMs - sinceLoadMs())
      void firstScreenHasLasted().then(confirmRunningBundle)
      return
    }
    await confirmRunningBundle()
  } else {
    // The updater runs another bundle than the one that was switched to, so the switch did not hold.
    if (pending) giveUpPending(pending.toVersion)
    await confirmToUpdater()
  }
  await applyStagedBundle('launch')
  otaLaunchStepDone.give()
}

const sinceLoadMs = () => performance.now() - loadedAt

/** A phone that is slow to draw its first screen is as slow to show what is wrong with it. */
async function firstScreenHasLasted() {
  await firstScreenDrawn.given
  await wait(clamp(sinceLoadMs(), provenAfterScreenMs.least, provenAfterScreenMs.most))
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
