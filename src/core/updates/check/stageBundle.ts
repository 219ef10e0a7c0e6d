import { BundleUpdater, shippedBundle } from '../../android/bundleUpdater'
import { clamp } from '../../clamp'
import { trackEvent, trackImportantEvent } from '../../telemetry/telemetry'
import { markVersionFailed, type StagedBundle, updateOtaState } from '../otaState'
import { loadDeltaManifest } from './deltaManifest'
import type { BundleOffer } from './launchCheck'

interface DownloadReport {
  /** How much of the download is done, from 0 to 1. */
  share?: number
  /** The size of the download, or null if it is unknown. */
  bytes?: number | null
}
type Report = (report: DownloadReport) => void

/** After so many corrupt downloads in a row a version is given up. */
const mostStrikes = 2

const staging = new Map<string, Promise<StagedBundle>>()

/** Brings a bundle onto the device. Two callers that want the same version share one download. */
export function stageBundle(offer: BundleOffer, forced: boolean, report: Report = () => {}): Promise<StagedBundle> {
  const running = staging.get(offer.version)
  if (running) return running
  const started = stage(offer, forced, report).finally(() => staging.delete(offer.version))
  staging.set(offer.version, started)
  return started
}

export const stageShippedBundle = (forced: boolean) =>
  updateOtaState(state => ({ ...state, staged: { id: shippedBundle, version: shippedBundle, forced } }))

async function stage(offer: BundleOffer, forced: boolean, report: Report): Promise<StagedBundle> {
  const { version } = offer
  const { bundles } = await BundleUpdater.list()
  const stored = bundles.find(bundle => bundle.version === version && ['pending', 'success'].includes(bundle.status))
  const { id } = stored ?? (await downloadBundle(offer, report).catch(error => noteFailure(error, version)))
  report({ share: 1 })
  const staged = { id, version, forced }
  updateOtaState(state => ({ ...state, staged, strikes: null }))
  if (!stored) trackEvent('ota_staged')
  return staged
}

/** The updater checks the archive, or each file, against its hash before the bundle counts as downloaded. */
async function downloadBundle(offer: BundleOffer, report: Report) {
  const delta = await loadDeltaManifest(offer)
  if (delta) report({ bytes: delta.bytes })
  const listener = await BundleUpdater.addListener('download', ({ percent, bundle }) => {
    if (!bundle || bundle.version === offer.version) report({ share: clamp(percent / 100) })
  }).catch(() => null)
  try {
    const { version, url, checksum } = offer
    return await BundleUpdater.download({ version, url, checksum, ...(delta && { manifest: delta.files }) })
  } finally {
    await listener?.remove()
  }
}

function noteFailure(error: unknown, version: string): never {
  const message = String((error as { message?: unknown } | null)?.message ?? error)
  if (/checksum|hash|manifest is not|does not match/i.test(message)) {
    updateOtaState(state => {
      const count = state.strikes?.version === version ? state.strikes.count + 1 : 1
      const next = { ...state, strikes: { version, count } }
      return count >= mostStrikes ? markVersionFailed(next, version) : next
    })
    trackImportantEvent('ota_download_corrupt')
  } else trackImportantEvent('ota_download_failed')
  throw error
}
