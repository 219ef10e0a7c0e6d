const longestSilenceMs = 30_000
const reportIntervalMs = 200

export interface DownloadOptions {
  signal?: AbortSignal
  /** `total` is null while the size is not known. */
  onProgress?: (received: number, total: number | null) => void
}

/** Downloads that wait for one another's connections. What comes for one shows that the line still works for all. */
export type DownloadGroup = Set<() => void>

interface ChunkOptions extends DownloadOptions {
  group?: DownloadGroup
  /** Is given each chunk before its progress is reported, for a caller that keeps what came before a cut. */
  onChunk?: (chunk: Uint8Array<ArrayBuffer>) => void
}

/**
 * Receives a file bit by bit. However slowly it comes, it fails only when nothing has come for half a minute. A refused
 * download throws an error with its `status`.
 */
export async function downloadFile(
  request: (signal: AbortSignal) => Promise<Response>,
  { signal: caller, onProgress, onChunk, group = new Set() }: ChunkOptions,
): Promise<{ headers: Headers; chunks: BlobPart[] }> {
  caller?.throwIfAborted()
  const source = new AbortController()
  const { signal } = source
  const follow = () => source.abort(caller?.reason)
  caller?.addEventListener('abort', follow)
  let silence: ReturnType<typeof setTimeout> | undefined
  const restartGuard = () => {
    clearTimeout(silence)
    silence = setTimeout(() => source.abort(new DOMException('The download stalled', 'TimeoutError')), longestSilenceMs)
  }

  try {
    restartGuard()
    group.add(restartGuard)
    const response = await request(signal)
    const { ok, status, headers } = response
    if (!ok) throw Object.assign(new Error(`The server answered with ${status}`), { status })
    const total = Number(headers.get('Content-Length')) || null
    const take = (chunk: Uint8Array<ArrayBuffer>) => {
      for (const restart of group) restart()
      onChunk?.(chunk)
    }
    const chunks = await readChunks(response, signal, take, received => onProgress?.(received, total))
    return { headers, chunks }
  } catch (error) {
    // The network's own words for an ended call differ from browser to browser.
    throw signal.aborted ? signal.reason : error
  } finally {
    group.delete(restartGuard)
    clearTimeout(silence)
    caller?.removeEventListener('abort', follow)
  }
}

async function readChunks(
  response: Response,
  signal: AbortSignal,
  onChunk: (chunk: Uint8Array<ArrayBuffer>) => void,
  report: (received: number) => void,
): Promise<BlobPart[]> {
  if (!response.body) {
    const whole = new Uint8Array(await response.arrayBuffer())
    onChunk(whole)
    report(whole.length)
    return [whole]
  }
  const reader = response.body.getReader()
  signal.addEventListener('abort', () => void reader.cancel().catch(() => {}))
  const chunks: BlobPart[] = []
  let received = 0
  let reportedAt = Number.NEGATIVE_INFINITY
  for (;;) {
    const { done, value } = await reader.read()
    signal.throwIfAborted()
    if (done) break
    onChunk(value)
    chunks.push(value)
    received += value.length
    // A report for every small piece would render the lists all the time.
    if (performance.now() - reportedAt < reportIntervalMs) continue
    reportedAt = performance.now()
    report(received)
  }
  report(received)
  return chunks
}
