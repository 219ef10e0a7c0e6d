import { z } from 'zod'
import { BundleUpdater } from '../../android/bundleUpdater'
import { timeoutSignal } from '../../api/timeoutSignal'
import { toHex } from '../../hex'
import { trackEvent } from '../../telemetry/telemetry'
import type { BundleOffer } from './launchCheck'

// A new bundle shares most of its files with the old one. Its manifest lists them all by their hash, so that only the
// changed ones are downloaded.

const fileSchema = z.object({
  path: z
    .string()
    .min(1)
    .refine(path => !path.startsWith('/') && !path.split('/').includes('..') && !path.endsWith('.br')),
  sha256: z.string().regex(/^[0-9a-f]{64}$/),
  size: z.number(),
  /** The file is stored compressed with Brotli. */
  br: z.boolean(),
  /** What downloading the file costs. */
  bytes: z.number(),
})

/** A file in the updater's own terms. */
interface UpdaterFileEntry {
  file_name: string
  file_hash: string
  download_url: string
}

interface DeltaFiles {
  files: UpdaterFileEntry[]
  /** The size of the missing files, or null if the updater can't tell which are missing. */
  bytes: number | null
}

const hasDeltaOffer = ({ manifest_url, manifest_sha256, files_url }: BundleOffer) =>
  Boolean(manifest_url && manifest_sha256 && files_url)

/** Returns null if there is no usable manifest. Then the bundle is downloaded as one archive. */
export async function loadDeltaManifest(offer: BundleOffer): Promise<DeltaFiles | null> {
  if (!hasDeltaOffer(offer)) return null
  try {
    const listed = await fetchManifest(offer)
    const folder = offer.files_url.replace(/\/?$/, '/')
    const files = listed.map(({ path, sha256, br }) => {
      const ending = br ? '.br' : ''
      return { file_name: path + ending, file_hash: sha256, download_url: folder + sha256 + ending }
    })
    const missing = await BundleUpdater.getMissingBundleFiles({ manifest: files, version: offer.version }).catch(
      () => null,
    )
    if (!missing) return { files, bytes: null }
    const weights = new Map(listed.map(({ sha256, bytes }) => [sha256, bytes]))
    const hashes = new Set(missing.missing.map(file => file.file_hash ?? ''))
    return { files, bytes: [...hashes].reduce((sum, hash) => sum + (weights.get(hash) ?? 0), 0) }
  } catch (error) {
    console.warn('[OTA] delta list unusable, taking the ZIP', error)
    trackEvent('ota_delta_fallback')
    return null
  }
}

async function fetchManifest({ manifest_url, manifest_sha256, version }: BundleOffer) {
  const answer = await fetch(manifest_url, { signal: timeoutSignal(10_000) })
  if (!answer.ok) throw new Error(`manifest ${answer.status}`)
  const text = await answer.text()
  if ((await sha256Of(text)) !== manifest_sha256.toLowerCase()) {
    throw new Error('delta manifest does not match its hash')
  }
  const manifest = readJson(text)
  if (manifest.format !== 1) throw new Error('delta manifest format unknown')
  if (manifest.version !== version) throw new Error('delta manifest is not for this version')
  const { success, data } = z.array(fileSchema).safeParse(manifest.files)
  if (!success) throw new Error('delta manifest has a bad entry')
  if (!data.some(({ path }) => path === 'index.html')) throw new Error('delta manifest has no index.html')
  return data
}

function readJson(text: string): { format?: unknown; version?: unknown; files?: unknown } {
  try {
    return Object(JSON.parse(text))
  } catch {
    throw new Error('delta manifest is not JSON')
  }
}

async function sha256Of(text: string) {
  const hash = await crypto.subtle.digest('SHA-256', new TextEncoder().encode(text))
  return toHex(new Uint8Array(hash))
}
