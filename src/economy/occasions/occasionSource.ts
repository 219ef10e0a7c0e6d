import { parseUrl } from '@/core/links/parseUrl'
import { readText, removeStored, writeText } from '@/core/storage/localStore'
import { setTelemetryTag } from '@/core/telemetry/telemetry'

// The source says which link brought the student to the gift. It is sent along with the draw and the claim.

const storageKey = 'velmor-occasion-src:v1'

const validSource = (text?: string | null) => (text && /^[a-z0-9][a-z0-9_-]{0,31}$/.test(text) ? text : null)

export const readOccasionSource = () => validSource(readText(storageKey))

export const clearOccasionSource = () => removeStored(storageKey)

/** Stores the address's source if it has a valid one. Returns that source, or else the one stored earlier. */
export function captureOccasionSource(address = location.href) {
  const url = parseUrl(address)
  // A link that the Android app opens carries its query inside the fragment route.
  const fragmentQuery = new URLSearchParams(url?.hash.match(/\?.*/)?.[0])
  const source = validSource((url?.searchParams.get('src') ?? fragmentQuery.get('src'))?.trim().toLowerCase())
  if (!source) return readOccasionSource()
  writeText(storageKey, source)
  setTelemetryTag('gift_src', source)
  return source
}
