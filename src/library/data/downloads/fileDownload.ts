import { apiBaseUrl } from '@/core/api/apiBase'
import { authedFetch } from '@/core/api/apiFetch'
import { fetchResourceLink, resourcePath } from '../libraryApi'
import type { CatalogResource } from '../libraryRecords'
import { getSavedBlob, type OfflineFileEntry, saveOfflineFile } from '../offlineFiles'

export interface DownloadedFile {
  blob: Blob
  versionId: string | null
  pageCount: number | null
}

export interface DownloadOptions {
  signal?: AbortSignal
  /** `total` is null while the size is not known. */
  onProgress?: (received: number, total: number | null) => void
}

/** Where the file itself is, for a call that carries the session. */
export const resourceFileUrl = (id: string) => apiBaseUrl + resourcePath(id, 'file')

const longestSilenceMs = 30_000
const reportIntervalMs = 200

const positive = (text: string | null) => (Number(text) > 0 && Number.isFinite(Number(text)) ? Number(text) : null)

/** Loads a file. However slow it comes, it fails only when nothing has come for half a minute. */
export async function downloadResourceFile(id: string, options: DownloadOptions = {}): Promise<DownloadedFile> {
  const { signal: caller, onProgress } = options
  const source = new AbortController()
  const { signal } = source
  const follow = () => source.abort(caller?.reason)
  if (caller?.aborted) follow()
  caller?.addEventListener('abort', follow)
  let silence: ReturnType<typeof setTimeout> | undefined
  const restartGuard = () => {
    clearTimeout(silence)
    silence = setTimeout(() => source.abort(new DOMException('stalled', 'TimeoutError')), longestSilenceMs)
  }

  try {
    restartGuard()
    const response = await authedFetch(resourceFileUrl(id), { signal })
    if (!response.ok) throw new Error(`download failed with ${response.status}`)
    const total = positive(response.headers.get('Content-Length'))
    const chunks = await readChunks(response, signal, restartGuard, received => onProgress?.(received, total))
    return {
      blob: new Blob(chunks, { type: response.headers.get('Content-Type') || 'application/pdf' }),
      versionId: response.headers.get('X-Resource-Version') || null,
      pageCount: positive(response.headers.get('X-Resource-Pages')),
    }
  } catch (error) {
    // The network's own words for an ended call differ from browser to browser.
    throw signal.aborted ? signal.reason : error
  } finally {
    clearTimeout(silence)
    caller?.removeEventListener('abort', follow)
  }
}

async function readChunks(
  response: Response,
  signal: AbortSignal,
  onChunk: () => void,
  report: (received: number) => void,
): Promise<BlobPart[]> {
  if (!response.body) {
    const whole = await response.blob()
    report(whole.size)
    return [whole]
  }
  const reader = response.body.getReader()
  signal.addEventListener('abort', () => void reader.cancel().catch(() => {}))
  const chunks: Uint8Array<ArrayBuffer>[] = []
  let received = 0
  let reportedAt = Number.NEGATIVE_INFINITY
  for (;;) {
    const { done, value } = await reader.read()
    signal.throwIfAborted()
    if (done) break
    onChunk()
    chunks.push(value)
    received += value.length
    if (performance.now() - reportedAt < reportIntervalMs) continue
    reportedAt = performance.now()
    report(received)
  }
  report(received)
  return chunks
}

export interface SavedDownload {
  /** Null when the device did not take the file. */
  entry: OfflineFileEntry | null
  size: number
}

export async function downloadAndSave(
  resource: CatalogResource,
  bookId: number,
  options?: DownloadOptions,
): Promise<SavedDownload> {
  const { blob, versionId, pageCount } = await downloadResourceFile(resource.id, options)
  options?.signal?.throwIfAborted()
  const entry = await saveOfflineFile(
    {
      id: resource.id,
      title: resource.title,
      role: resource.role,
      versionId: versionId ?? resource.version_id,
      byteSize: blob.size,
      pageCount: pageCount ?? resource.page_count,
    },
    bookId,
    blob,
  )
  return { entry, size: blob.size }
}

/** A cancellation is never shown. A download that stalled is no cancellation. */
export const isCancellation = (error: unknown) => Object(error).name === 'AbortError'

export const noRoomText = 'جای خالی دستگاه برای ذخیرهٔ کتاب کافی نیست.'

export const downloadErrorText = () =>
  navigator.onLine === false ? 'اینترنت وصل نیست؛ دوباره امتحان کن.' : 'دریافت فایل کامل نشد؛ دوباره امتحان کن.'

export interface ResourceUrl {
  url: string
  /** The address is that of the saved copy. */
  local: boolean
  release: () => void
}

/** An address for a player: of the saved copy, else a link that needs no session. */
export async function openResourceUrl(id: string): Promise<ResourceUrl> {
  const blob = await getSavedBlob(id)
  if (!blob) return { url: (await fetchResourceLink(id)).url, local: false, release: () => {} }
  const url = URL.createObjectURL(blob)
  return { url, local: true, release: () => URL.revokeObjectURL(url) }
}
