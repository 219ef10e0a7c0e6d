import type { DownloadOptions } from '@/core/api/downloadFile'
import { inForeground } from '@/core/api/foreground'
import { holdPageDuring } from '@/core/pageHold'
import { fetchResourceLink } from '../libraryApi'
import type { CatalogResource } from '../libraryRecords'
import {
  claimSavedFile,
  getReadableBlob,
  getSavedBlob,
  getSavedFile,
  isStaleCopy,
  libraryWipe,
  type OfflineFileEntry,
  reloadSavedFiles,
  saveOfflineFile,
} from '../offlineFiles'
import { type DownloadedFile, downloadResourceFile } from './downloadResourceFile'
import { deleteParts } from './fileParts'
import { inFileTurn } from './fileTurn'

interface SavedDownload {
  /** Null if the device could not store the file. */
  entry: OfflineFileEntry | null
  blob: Blob
}

interface Waiter {
  bookId: number
  onProgress: DownloadOptions['onProgress']
}

interface Download {
  /** Those who asked for the file. The download ends with the last of them. */
  waiters: Set<Waiter>
  stop: AbortController
  progress: Parameters<NonNullable<DownloadOptions['onProgress']>>
}

/** The downloads that run now, by resource id. */
const running = new Map<string, Download & { ended: Promise<SavedDownload> }>()

/** The last file that the device could not store. It is kept in memory, so that showing it takes no other download. */
let unsaved: { resource: CatalogResource; file: DownloadedFile } | null = null

libraryWipe.subscribe(() => {
  unsaved = null
  for (const { stop } of running.values()) stop.abort()
})

/** Downloads a file and saves it. Whoever asks for a file that is already on its way shares its download. */
export async function downloadAndSave(
  resource: CatalogResource,
  bookId: number,
  { signal, onProgress }: DownloadOptions = {},
): Promise<SavedDownload> {
  const { id } = resource
  // A download that was stopped still stores what it has, and the next one goes on from there.
  while (running.get(id)?.stop.signal.aborted) await running.get(id)?.ended.catch(() => {})
  signal?.throwIfAborted()

  const waiter = { bookId, onProgress }
  const known = running.get(id)
  if (known) onProgress?.(...known.progress)
  const { waiters, stop, ended } = known ?? startDownload(resource, waiter)
  waiters.add(waiter)
  try {
    const { entry, blob } = await Promise.race([ended, rejectOnAbort(signal)])
    const isClaimed = !entry || entry.bookIds.includes(bookId)
    return { entry: isClaimed ? entry : await claimSavedFile(id, bookId), blob }
  } finally {
    waiters.delete(waiter)
    if (!waiters.size) stop.abort()
  }
}

const rejectOnAbort = (signal?: AbortSignal) =>
  new Promise<never>((_, reject) => signal?.addEventListener('abort', () => reject(signal.reason)))

function startDownload(resource: CatalogResource, waiter: Waiter) {
  const download: Download = { waiters: new Set([waiter]), stop: new AbortController(), progress: [0, null] }
  const ended = holdPageDuring(inForeground(receiveAndSave(resource, download))).finally(() =>
    running.delete(resource.id),
  )
  // The last one who waited may have left.
  ended.catch(() => {})
  const started = Object.assign(download, { ended })
  running.set(resource.id, started)
  return started
}

function receiveAndSave(resource: CatalogResource, download: Download): Promise<SavedDownload> {
  const { waiters, stop } = download
  function onProgress(...progress: Download['progress']) {
    download.progress = progress
    for (const waiter of waiters) waiter.onProgress?.(...progress)
  }
  return inFileTurn(
    resource.id,
    { signal: stop.signal, onProgress },
    async report => (await takeSaved(resource)) ?? receive(resource, download, report),
  )
}

/** Returns the file if another window has saved it since this one looked. */
async function takeSaved(resource: CatalogResource): Promise<SavedDownload | null> {
  const entry = await getSavedFile(resource.id)
  const blob = entry && !isStaleCopy(entry, resource.version_id) && (await getReadableBlob(resource))
  if (!blob) return null
  await reloadSavedFiles()
  return { entry, blob }
}

async function receive(
  resource: CatalogResource,
  { waiters, stop }: Download,
  onProgress: DownloadOptions['onProgress'],
): Promise<SavedDownload> {
  const { id, title, role, version_id } = resource
  const isAtHand = unsaved?.resource.id === id && unsaved.resource.version_id === version_id
  const file = (isAtHand && unsaved?.file) || (await downloadResourceFile(id, { signal: stop.signal, onProgress }))

  async function save() {
    stop.signal.throwIfAborted()
    const versionId = file.versionId ?? version_id
    const pageCount = file.pageCount ?? resource.page_count
    const [waiter] = waiters
    return saveOfflineFile(
      { id, title, role, versionId, pageCount, byteSize: file.blob.size },
      waiter!.bookId,
      file.blob,
    )
  }
  let entry = await save()
  await deleteParts(id)
  // The parts may have taken the room that the file needed.
  entry ??= await save()
  unsaved = entry ? null : { resource, file }
  return { entry, blob: file.blob }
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
