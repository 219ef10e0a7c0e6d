import { apiBaseUrl } from '@/core/api/apiBase'
import { authedFetch } from '@/core/api/apiFetch'
import { type DownloadOptions, downloadFile } from '@/core/api/downloadFile'
import { fetchResourceLink, resourcePath } from '../libraryApi'
import type { CatalogResource } from '../libraryRecords'
import { getSavedBlob, type OfflineFileEntry, saveOfflineFile } from '../offlineFiles'

interface DownloadedFile {
  blob: Blob
  versionId: string | null
  pageCount: number | null
}

/** Where the file itself is, for a call that carries the session. */
export const resourceFileUrl = (id: string) => apiBaseUrl + resourcePath(id, 'file')

const positive = (text: string | null) => (Number(text) > 0 && Number.isFinite(Number(text)) ? Number(text) : null)

export async function downloadResourceFile(id: string, options: DownloadOptions = {}): Promise<DownloadedFile> {
  const { headers, chunks } = await downloadFile(signal => authedFetch(resourceFileUrl(id), { signal }), options)
  return {
    blob: new Blob(chunks, { type: headers.get('Content-Type') || 'application/pdf' }),
    versionId: headers.get('X-Resource-Version') || null,
    pageCount: positive(headers.get('X-Resource-Pages')),
  }
}

interface SavedDownload {
  /** Null if the device could not store the file. */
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

interface ResourceUrl {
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
