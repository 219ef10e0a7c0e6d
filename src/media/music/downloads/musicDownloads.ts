import { holdPageDuring } from '@/core/pageHold'
import { createSerialQueue } from '@/core/serialQueue'
import { createDownloads } from '../../downloads/createDownloads'
import { fetchMediaFile, isExpiredLink } from '../../downloads/mediaDownload'
import { getFocusAudioPlugin, hasNativeFocusAudio, nativeDownloadsSupported } from '../player/focusAudio'
import { setLocalTrackResolver } from '../player/webPlayer'
import { fetchTrackList } from '../tracks/trackApi'
import type { FocusTrack } from '../tracks/trackRecords'
import {
  deleteSavedTracks,
  listSavedTracks,
  readTrackFile,
  type SavedTrack,
  withoutMark,
  writeSavedTracks,
} from './savedTracks'

const { useDownloads, start, showProgress, forget, run, stop, cancel } = createDownloads<SavedTrack>()
export const useMusicDownloads = useDownloads
const { getState, setState } = useMusicDownloads

let starting: Promise<void> | undefined

/** Finds out which tracks the device has. It runs until that is known. */
export const initMusicDownloads = () => (starting ??= readSavedTracks())

async function readSavedTracks() {
  const isNative = hasNativeFocusAudio()
  if (isNative ? !(await nativeDownloadsSupported()) : typeof indexedDB === 'undefined') return
  let records = await listSavedTracks()
  if (!records) {
    starting = undefined
    return start([])
  }
  if (isNative) {
    records = await dropLostFiles(records)
    getFocusAudioPlugin()
      .addListener('downloadProgress', ({ id, received, total }) => {
        showProgress(id, { received, total: total > 0 ? total : (getState().active.get(id)?.total ?? null) })
      })
      .catch(() => {})
  } else {
    setLocalTrackResolver(async id => {
      const file = getState().saved.has(id) && (await readTrackFile(id))
      return file ? URL.createObjectURL(file) : null
    })
  }
  start(records)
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

/** Saves a track on the device. Resolves when the download has ended, whether it succeeded or not. */
export const downloadTrack = (track: FocusTrack) =>
  run(track, async signal => {
    const record = await saveTrack(track, signal)
    if (signal.aborted) await deleteSavedTracks([track.id])
    signal.throwIfAborted()
    return record
  })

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

  // Android's player keeps its own order. In the browser, parallel downloads would share a slow connection and all
  // stall.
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
  const { bytes } = await holdPageDuring(getFocusAudioPlugin().download(file))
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
  if (!hasNativeFocusAudio()) return cancel(id)
  // The file belongs to the player, which must be done with it before the next download.
  stop(id)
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
  forget(id, 'saved', 'failed')
}

export async function removeAllSavedTracks() {
  const { saved, active } = getState()
  await Promise.all([...new Set([...saved.keys(), ...active.keys()])].map(removeSavedTrack))
}
