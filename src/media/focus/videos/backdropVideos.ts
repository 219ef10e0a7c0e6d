import { useEffect } from 'react'
import { useLoadState } from '@/core/api/useLoadState'
import { useOnline } from '@/ui/env/signals'
import type { SavedVideo } from './savedVideos'
import { chooseFocusVideo, useFocusVideoChoice } from './videoChoice'
import { initVideoDownloads, removeVideoDownload, useVideoDownloads } from './videoDownloads'
import { useFocusVideos } from './videoQueries'
import { type FocusVideo, isFocusVideoLocked } from './videoRecords'

type SavedVideos = ReadonlyMap<string, SavedVideo>

/**
 * Returns the videos in the order in which they are offered. Until the server has answered, and without it, those are
 * the device's copies.
 */
export function listBackdrops(catalogue: readonly FocusVideo[] | undefined, saved: SavedVideos, online: boolean) {
  if (!catalogue) return [...saved.values()].sort((one, other) => one.savedAt - other.savedAt).map(({ video }) => video)
  if (!online) return catalogue.filter(({ id }) => saved.has(id))
  return [
    ...catalogue.filter(video => !isFocusVideoLocked(video)),
    ...catalogue.filter(isFocusVideoLocked).sort((one, other) => one.price_afarin - other.price_afarin),
  ]
}

/** Removes the copies of videos that the student has no right to, and such a choice. */
export function pruneVideos(catalogue: readonly FocusVideo[]) {
  // A server that answers without videos has a fault. The downloads may be hundreds of megabytes.
  if (!catalogue.length) return
  const open = new Set(catalogue.filter(video => !isFocusVideoLocked(video)).map(({ id }) => id))
  for (const id of useVideoDownloads.getState().saved.keys()) if (!open.has(id)) void removeVideoDownload(id)
  const { videoId } = useFocusVideoChoice.getState()
  if (videoId !== null && !open.has(videoId)) chooseFocusVideo(null)
}

export interface BackdropVideoList {
  videos: FocusVideo[]
  /** The list comes from the device, because the server's is out of reach. */
  offline: boolean
  loading: boolean
}

export function useBackdropVideos(): BackdropVideoList {
  const query = useFocusVideos()
  const load = useLoadState(query)
  const supported = useVideoDownloads(downloads => downloads.supported)
  const saved = useVideoDownloads(downloads => downloads.saved)
  const online = useOnline() && load !== 'offline'
  const catalogue = query.data?.videos
  useEffect(() => void initVideoDownloads(), [])
  useEffect(() => {
    if (catalogue && supported) pruneVideos(catalogue)
  }, [catalogue, supported])

  const videos = listBackdrops(catalogue, saved, online)
  return { videos, offline: !online, loading: load === 'loading' && !videos.length }
}
