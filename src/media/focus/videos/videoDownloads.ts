import { create } from 'zustand'
import { createSerialQueue } from '@/core/serialQueue'
import { type DownloadProgress, fetchMediaFile, isExpiredLink } from '../../music/downloads/mediaDownload'
import { deleteVideoCopy, listSavedVideos, type SavedVideo, saveVideoCopy } from './savedVideos'
import { fetchFocusVideos } from './videoQueries'
import type { FocusVideo } from './videoRecords'

interface VideoDownloads {
  /** Videos can be saved on this device, and it is known which are. */
  supported: boolean
  saved: ReadonlyMap<string, SavedVideo>
  /** The downloads that run or wait. */
  active: ReadonlyMap<string, DownloadProgress>
  /** The videos whose last download failed. */
  failed: ReadonlySet<string>
}

export const useVideoDownloads = create<VideoDownloads>(() => ({
  supported: false,
  saved: new Map(),
  active: new Map(),
  failed: new Set(),
}))
const { getState, setState } = useVideoDownloads

let starting: Promise<void> | undefined

/** Finds out which videos the device has. It runs once. */
export const initVideoDownloads = () => (starting ??= start())

async function start() {
  if (typeof indexedDB === 'undefined') return
  const records = await listSavedVideos()
  setState({ supported: true, saved: new Map(records.map(record => [record.id, record])) })
}

type Marks = 'active' | 'saved' | 'failed'

function forget(id: string, ...places: Marks[]) {
  for (const place of places) {
    const rest = place === 'failed' ? new Set(getState().failed) : new Map<string, unknown>(getState()[place])
    if (rest.delete(id)) setState({ [place]: rest })
  }
}

const showProgress = (id: string, progress: DownloadProgress) =>
  setState({ active: new Map(getState().active).set(id, progress) })

/** The downloads that run or wait, so that they can be cancelled. */
const cancels = new Map<string, AbortController>()
/** Side by side, downloads would share a slow line and all stall. */
const inTurn = createSerialQueue()

/** Saves a video on the device. Resolves when the download has ended, whether it succeeded or not. */
export async function downloadFocusVideo(video: FocusVideo) {
  const { id, url, bytes } = video
  const { supported, saved, active } = getState()
  if (!url || !supported || saved.has(id) || active.has(id)) return
  const cancel = new AbortController()
  cancels.set(id, cancel)
  showProgress(id, { received: 0, total: bytes || null })
  forget(id, 'failed')
  try {
    const record = await inTurn(() => saveVideo(video, cancel.signal))
    setState({ saved: new Map(getState().saved).set(id, record) })
  } catch {
    if (!cancel.signal.aborted) setState({ failed: new Set(getState().failed).add(id) })
  }
  // After a cancellation the student may have started it anew.
  if (cancels.get(id) !== cancel) return
  cancels.delete(id)
  forget(id, 'active')
}

async function saveVideo(video: FocusVideo, signal: AbortSignal): Promise<SavedVideo> {
  const load = ({ id, url, bytes, content_type }: FocusVideo) => {
    if (!url) throw new Error('The video is locked')
    return fetchMediaFile({ url, bytes, type: content_type }, signal, progress => {
      if (!signal.aborted) showProgress(id, progress)
    })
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

export function cancelVideoDownload(id: string) {
  cancels.get(id)?.abort()
  cancels.delete(id)
  forget(id, 'active')
}

export async function removeVideoDownload(id: string) {
  cancelVideoDownload(id)
  forget(id, 'saved', 'failed')
  await deleteVideoCopy(id)
}
