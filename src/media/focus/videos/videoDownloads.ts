import { createSerialQueue } from '@/core/serialQueue'
import { createDownloads } from '../../downloads/createDownloads'
import { fetchMediaFile, isExpiredLink } from '../../downloads/mediaDownload'
import { deleteVideoCopy, listSavedVideos, type SavedVideo, saveVideoCopy } from './savedVideos'
import { fetchFocusVideos } from './videoQueries'
import type { FocusVideo } from './videoRecords'

const { useDownloads, start, showProgress, forget, run, cancel } = createDownloads<SavedVideo>()
export const useVideoDownloads = useDownloads

let starting: Promise<void> | undefined

/** Finds out which videos the device has. It runs until that is known. */
export const initVideoDownloads = () => (starting ??= readSavedVideos())

async function readSavedVideos() {
  if (typeof indexedDB === 'undefined') return
  const records = await listSavedVideos()
  if (!records) starting = undefined
  start(records ?? [])
}

/** Parallel downloads would share a slow connection and all stall. */
const inTurn = createSerialQueue()

/** Saves a video on the device. Resolves when the download has ended, whether it succeeded or not. */
export async function downloadFocusVideo(video: FocusVideo) {
  if (video.url) await run(video, signal => inTurn(() => saveVideo(video, signal)))
}

async function saveVideo(video: FocusVideo, signal: AbortSignal): Promise<SavedVideo> {
  const load = ({ id, url, bytes, content_type }: FocusVideo) => {
    if (!url) throw new Error('The video is locked')
    return fetchMediaFile({ url, bytes, type: content_type }, signal, progress => showProgress(id, progress))
  }
  const file = await load(video).catch(async error => {
    const list = isExpiredLink(error) ? await fetchFocusVideos().catch(() => null) : null
    const fresh = list?.videos.find(({ id }) => id === video.id)
    if (!fresh) throw error
    return load(fresh)
  })
  const poster = await loadPoster(video.poster_url, signal)
  signal.throwIfAborted()
  // Without this the browser may delete the file when the device runs out of room.
  navigator.storage?.persist?.().catch(() => {})
  const record = await saveVideoCopy(video, file, poster)
  if (!record) throw new Error('The video could not be stored')
  if (signal.aborted) await deleteVideoCopy(video.id)
  signal.throwIfAborted()
  return record
}

const loadPoster = (url: string | null, signal: AbortSignal) =>
  url ? fetchMediaFile({ url, bytes: 0, type: 'image/webp' }, signal, () => {}).catch(() => null) : null

export const cancelVideoDownload = cancel

export async function removeVideoDownload(id: string) {
  cancel(id)
  forget(id, 'saved', 'failed')
  await deleteVideoCopy(id)
}
