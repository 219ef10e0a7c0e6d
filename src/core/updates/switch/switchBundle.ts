import { BundleUpdater, readRunningBundle, shippedBundle } from '../../android/bundleUpdater'
import { hideNativeSplash, showNativeSplash } from '../../android/nativeSplash'
import { trackEvent, trackImportantEvent } from '../../telemetry/telemetry'
import { wait } from '../../time/wait'
import { markVersionFailed, readOtaState, type StagedBundle, updateOtaState } from '../otaState'

/** What led to a switch, for the log. */
type SwitchReason = 'launch' | 'resume' | 'forced' | 'fatal'

const quietly = () => {}

/** The updater loads the new bundle's page well within this time, if at all. */
const reloadMs = 6000

export const hasStagedSwitch = (
  staged: StagedBundle | null,
  runningId: string | undefined,
  failed: readonly string[],
): staged is StagedBundle => staged !== null && staged.id !== runningId && !failed.includes(staged.version)

/**
 * Runs the bundle, which loads its page under Android's splash screen. If this page is still here after a while, the
 * splash is taken away, and the student goes on with what runs.
 */
async function runBundle(id: string) {
  await showNativeSplash().catch(quietly)
  try {
    const run = id === shippedBundle ? BundleUpdater.reset() : BundleUpdater.set({ id })
    await Promise.race([run.then(() => wait(reloadMs)), wait(reloadMs)])
  } finally {
    await hideNativeSplash().catch(quietly)
  }
}

/** The page reloads into the bundle. A bundle that the updater refuses is never taken again. */
export async function switchToBundle({ id, version }: StagedBundle, reason: SwitchReason) {
  const running = await readRunningBundle()
  const pending = { fromId: running.id, toId: id, toVersion: version, hash: location.hash, at: Date.now() }
  updateOtaState(state => ({ ...state, staged: null, pending }))
  // On a full device the new bundle would not be on probation, and a faulty one could not be taken back.
  if (readOtaState().pending?.at !== pending.at) return
  trackEvent('ota_applied')
  console.info(`[OTA] applying ${version} (${reason})`)
  try {
    await runBundle(id)
  } catch (error) {
    console.warn('[OTA] switch failed', error)
    giveUpPending(version)
  }
}

/** Notes that a switch did not hold, so that its version is never taken again. */
export function giveUpPending(version: string) {
  updateOtaState(state => markVersionFailed({ ...state, pending: null }, version))
  trackImportantEvent('ota_rolled_back')
}

export async function applyStagedBundle(reason: SwitchReason) {
  const running = await readRunningBundle()
  const { staged, failed } = readOtaState()
  if (hasStagedSwitch(staged, running.id, failed)) await switchToBundle(staged, reason)
}

/** Goes back to the bundle that ran before a faulty one, or to the shipped one if that is gone. */
export const returnToBundle = (id: string) =>
  runBundle(id)
    .catch(() => runBundle(shippedBundle))
    .catch(quietly)

/** Deletes the stored bundles that nothing needs any more. */
export async function cleanUpBundles(keep: readonly (string | undefined)[]) {
  const stored = await BundleUpdater.list().catch(() => null)
  const unused = (stored?.bundles ?? []).filter(
    ({ id, status }) =>
      id !== shippedBundle && !keep.includes(id) && !['downloading', 'deleting', 'deleted'].includes(status),
  )
  await Promise.all(unused.map(({ id }) => BundleUpdater.delete({ id }).catch(quietly)))
}
