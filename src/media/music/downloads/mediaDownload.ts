import { clamp } from '@/core/clamp'
import { toPersianDigits } from '@/core/format/persian'

export interface DownloadProgress {
  received: number
  /** Null while it is unknown. */
  total: number | null
}

const longestSilenceMs = 30_000
const reportIntervalMs = 250
const megabyte = 1_048_576

export const downloadFraction = ({ received, total }: DownloadProgress) => (total ? clamp(received / total) : 0)

/** Returns '' for 0, which stands for an unknown size. */
export function formatMegabytes(bytes: number) {
  if (!bytes) return ''
  const size = bytes / megabyte
  const rounded = size >= 10 ? Math.round(size) : Math.round(size * 10) / 10
  return `${toPersianDigits(rounded).replace('.', '٫')} مگابایت`
}

interface MediaFile {
  url: string
  /** The expected size, or 0. */
  bytes: number
  /** Used if the answer doesn't name its type. */
  type: string
}

/** Returns true for a download that failed because its link has ended. */
export function isExpiredLink(error: unknown) {
  const { status, data } = Object(error)
  return status === 403 || Object(data).error === 'expired'
}

/**
 * Loads a file through a signed link. However slowly it comes, it fails only when nothing has come for half a minute.
 * A refused download throws an error with its `status`.
 */
export async function fetchMediaFile(
  { url, bytes, type }: MediaFile,
  signal: AbortSignal,
  onProgress: (progress: DownloadProgress) => void,
): Promise<Blob> {
  signal.throwIfAborted()
  const source = new AbortController()
  const cancel = () => source.abort(signal.reason)
  signal.addEventListener('abort', cancel)
  let silence: ReturnType<typeof setTimeout> | undefined
  const restartGuard = () => {
    clearTimeout(silence)
    silence = setTimeout(() => source.abort(new DOMException('The download stalled', 'TimeoutError')), longestSilenceMs)
  }
  try {
    restartGuard()
    const response = await fetch(url, { signal: source.signal })
    const { ok, status, headers } = response
    if (!ok) throw Object.assign(new Error(`download failed with ${status}`), { status })
    const length = Number(headers.get('Content-Length'))
    const total = length > 0 ? length : bytes || null
    let reportedAt = Number.NEGATIVE_INFINITY
    const chunks = await readChunks(response, received => {
      restartGuard()
      // A report for every small piece would draw the lists anew all the time.
      if (performance.now() - reportedAt < reportIntervalMs) return
      reportedAt = performance.now()
      onProgress({ received, total })
    })
    return new Blob(chunks, { type: headers.get('Content-Type') ?? type })
  } catch (error) {
    // The network's own words for an ended call differ from browser to browser.
    throw source.signal.aborted ? source.signal.reason : error
  } finally {
    clearTimeout(silence)
    signal.removeEventListener('abort', cancel)
  }
}

/** Calls back with the bytes received so far after each piece. */
async function readChunks(response: Response, onChunk: (received: number) => void): Promise<BlobPart[]> {
  const reader = response.body?.getReader()
  if (!reader) return [await response.blob()]
  const chunks: BlobPart[] = []
  let received = 0
  for (;;) {
    const { done, value } = await reader.read()
    if (done) return chunks
    chunks.push(value)
    received += value.length
    onChunk(received)
  }
}
