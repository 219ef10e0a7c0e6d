import { create } from 'zustand'
import { createSerialQueue } from '@/core/serialQueue'
import { getFocusAudioPlugin, hasNativeFocusAudio, nativeDownloadsSupported } from '../player/focusAudio'
import { setLocalTrackResolver } from '../player/webPlayer'
import { fetchTrackList } from '../tracks/trackApi'
import type { FocusTrack } from '../tracks/trackRecords'
import { type DownloadProgress, fetchMediaFile, isExpiredLink } from './mediaDownload'
import {
  deleteSavedTracks,
  listSavedTracks,
  readTrackFile,
  type SavedTrack,
  withoutMark,
  writeSavedTracks,
} from './savedTracks'

interface MusicDownloads {
  /** Tracks can be saved on this device. */
  supported: boolean
  saved: ReadonlyMap<string, SavedTrack>
  /** The downloads that run or wait. */
  active: ReadonlyMap<string, DownloadProgress>
  /** The tracks whose last download failed. */
  failed: ReadonlySet<string>
}

export const useMusicDownloads = create<MusicDownloads>(() => ({
  supported: false,
  saved: new Map(),
  active: new Map(),
  failed: new Set(),
}))
const { getState, setState } = useMusicDownloads

const without = <Value>(map: ReadonlyMap<string, Value>, id: string) => new Map([...map].filter(([own]) => own !== id))

let starting: Promise<void> | undefined

/** Finds out which tracks the device has. It runs once, and resolves when that is known. */
export const initMusicDownloads = () => (starting ??= start())

async function start() {
  const isNative = hasNativeFocusAudio()
  if (isNative ? !(await nativeDownloadsSupported()) : typeof indexedDB === 'undefined') return
  let records = await listSavedTracks()
  if (isNative) {
    records = await dropLostFiles(records)
    getFocusAudioPlugin()
      .addListener('downloadProgress', ({ id, received, total }) => {
        const last = getState().active.get(id)
        if (last) showProgress(id, { received, total: total > 0 ? total : last.total })
      })
      .catch(() => {})
  } else {
    setLocalTrackResolver(async id => {
      const file = getState().saved.has(id) && (await readTrackFile(id))
      return file ? URL.createObjectURL(file) : null
    })
  }
  setState({ supported: true, saved: new Map(records.map(record => [record.id, record])) })
}

/** Android's player keeps the files, and the system may have deleted some. */
async function dropLostFiles(records: SavedTrack[]): Promise<SavedTrack[]> {
  if (!records.length) return records
  const tracks = records.map(({ id, track }) => ({ id, url: track.url }))
  const answer = await getFocusAudioPlugin()
    .downloaded({ tracks })
    .catch(() => null)
  if (!answer) return records
  const isLost = ({ id }: SavedTrack) => !answer.ids.includes(id)
  await deleteSavedTracks(records.filter(isLost).map(({ id }) => id))
  return records.filter(record => !isLost(record))
}

/** Gives the saved records the titles, covers and links of a new list. */
export async function syncSavedTrackInfo(fresh: readonly FocusTrack[]) {
  const changed = fresh.flatMap(track => {
    const record = getState().saved.get(track.id)
    const current = withoutMark(track)
    return record && JSON.stringify(record.track) !== JSON.stringify(current) ? [{ ...record, track: current }] : []
  })
  if (!changed.length || !(await writeSavedTracks(changed))) return
  // A track that was removed during the write must not come back.
  const kept = changed.filter(({ id }) => getState().saved.has(id))
  setState({ saved: new Map([...getState().saved, ...kept.map(record => [record.id, record] as const)]) })
}

const showProgress = (id: string, progress: DownloadProgress) =>
  setState({ active: new Map(getState().active).set(id, progress) })

/** The downloads that run or wait, so that they can be cancelled. */
const cancels = new Map<string, AbortController>()

/** Saves a track on the device. Resolves when the download has ended, whether it succeeded or not. */
export async function downloadTrack(track: FocusTrack) {
  const { id, bytes } = track
  const { supported, saved, active, failed } = getState()
  if (!supported || saved.has(id) || active.has(id)) return
  const cancel = new AbortController()
  cancels.set(id, cancel)
  showProgress(id, { received: 0, total: bytes || null })
  setState({ failed: new Set([...failed].filter(other => other !== id)) })
  try {
    const record = await saveTrack(track, cancel.signal)
    if (cancel.signal.aborted) await deleteSavedTracks([id])
    else setState({ saved: new Map(getState().saved).set(id, record) })
  } catch (error) {
    const isCancelled = cancel.signal.aborted || Object(error).code === 'cancelled'
    if (!isCancelled) setState({ failed: new Set(getState().failed).add(id) })
  } finally {
    cancels.delete(id)
    setState({ active: without(getState().active, id) })
  }
}

const inTurn = createSerialQueue()

function saveTrack(track: FocusTrack, signal: AbortSignal): Promise<SavedTrack> {
  const save = hasNativeFocusAudio() ? saveThroughPlugin : saveInBrowser
  const attempt = () => save(track, signal).catch(error => retryWithFreshLink(error))

  async function retryWithFreshLink(error: unknown) {
    const list = isExpiredLink(error) ? await fetchTrackList().catch(() => null) : null
    const fresh = list?.tracks.find(({ id }) => id === track.id)
    if (!fresh) throw error
    return save(fresh, signal)
  }

  // Android's player keeps its own order. In the browser, side by side they would share a slow line and all stall.
  return hasNativeFocusAudio() ? attempt() : inTurn(attempt)
}

const makeRecord = (track: FocusTrack, bytes: number): SavedTrack => ({
  id: track.id,
  track: withoutMark(track),
  bytes,
  savedAt: Date.now(),
})

async function saveThroughPlugin(track: FocusTrack, signal: AbortSignal) {
  const file = { id: track.id, url: track.url }
  const { bytes } = await getFocusAudioPlugin().download(file)
  const record = makeRecord(track, bytes)
  if (!signal.aborted && (await writeSavedTracks([record]))) return record
  await getFocusAudioPlugin()
    .removeDownload(file)
    .catch(() => {})
  throw new Error('The track could not be recorded')
}

async function saveInBrowser(track: FocusTrack, signal: AbortSignal) {
  const file = await fetchMediaFile({ ...track, type: 'audio/mpeg' }, signal, progress =>
    showProgress(track.id, progress),
  )
  // Without this the browser may delete the file when the device runs out of room.
  navigator.storage?.persist?.().catch(() => {})
  const record = makeRecord(track, file.size)
  if (!(await writeSavedTracks([record], file))) throw new Error('The track could not be stored')
  return record
}

export async function downloadTracks(tracks: readonly FocusTrack[]) {
  await Promise.all(tracks.map(downloadTrack))
}

export function cancelTrackDownload(id: string) {
  cancels.get(id)?.abort()
  if (!hasNativeFocusAudio()) return
  getFocusAudioPlugin()
    .cancelDownload({ id })
    .catch(() => {})
}

export async function removeSavedTrack(id: string) {
  cancelTrackDownload(id)
  const record = getState().saved.get(id)
  if (record && hasNativeFocusAudio()) {
    await getFocusAudioPlugin()
      .removeDownload({ id, url: record.track.url })
      .catch(() => {})
  }
  await deleteSavedTracks([id])
  const { saved, failed } = getState()
  setState({ saved: without(saved, id), failed: new Set([...failed].filter(other => other !== id)) })
}

export async function removeAllSavedTracks() {
  const { saved, active } = getState()
  await Promise.all([...new Set([...saved.keys(), ...active.keys()])].map(removeSavedTrack))
}
