import type { QueryClient } from '@tanstack/react-query'
import { useEffect } from 'react'
import { useOnline } from '@/ui/env/signals'
import { initMusicDownloads, syncSavedTrackInfo, useMusicDownloads } from '../downloads/musicDownloads'
import type { SavedTrack } from '../downloads/savedTracks'
import { cachedFocusTracks, favoritesFirst, fetchFocusTracks, useFocusTracks } from '../tracks/trackQueries'
import type { FocusTrack, LockedFocusTrack } from '../tracks/trackRecords'
import { useFocusMusic } from './musicStore'

const none: never[] = []

/** Returns what can play now. Without the server that is what the device has saved. */
function choosePlayable(
  listed: readonly FocusTrack[] | undefined,
  saved: ReadonlyMap<string, SavedTrack>,
  online: boolean,
): FocusTrack[] {
  if (online) return favoritesFirst(listed ?? none)
  return listed
    ? favoritesFirst(listed.filter(track => saved.has(track.id)))
    : [...saved.values()].sort((one, other) => one.savedAt - other.savedAt).map(record => record.track)
}

interface PlayableTracks {
  tracks: FocusTrack[]
  /** The tracks come from the device, because the server's list is out of reach. */
  offline: boolean
  locked: LockedFocusTrack[]
  /** What a full focus round earns; 0 while it is unknown. */
  afarinPerRound: number
  loading: boolean
}

export function usePlayableTracks(): PlayableTracks {
  const { data: list, isError, isLoading } = useFocusTracks()
  const saved = useMusicDownloads(downloads => downloads.saved)
  const online = useOnline() && !(isError && !list)
  const listed = list?.tracks
  useEffect(() => {
    if (listed) void syncSavedTrackInfo(listed)
  }, [listed])

  const tracks = choosePlayable(listed, saved, online)
  return {
    tracks,
    offline: !online,
    locked: (online && list?.locked) || none,
    afarinPerRound: list?.afarin_per_round ?? 0,
    loading: isLoading && !tracks.length,
  }
}

/** Returns the player's track. It may play on without a network although it could not be started there. */
export function useCurrentTrack(): FocusTrack | null {
  const trackId = useFocusMusic(music => music.trackId)
  const listed = useFocusTracks().data?.tracks
  const saved = useMusicDownloads(downloads => downloads.saved)
  if (trackId === null) return null
  return listed?.find(track => track.id === trackId) ?? saved.get(trackId)?.track ?? null
}

/** Returns what starts with a focus round: the tracks of the chosen mood, or all if it has none. */
export async function playableFocusTracks(client: QueryClient): Promise<FocusTrack[]> {
  await initMusicDownloads()
  const isConnected = navigator.onLine !== false
  const list = cachedFocusTracks(client) ?? (isConnected ? await fetchFocusTracks(client).catch(() => null) : null)
  const tracks = choosePlayable(list?.tracks, useMusicDownloads.getState().saved, isConnected && list !== null)
  const { mood } = useFocusMusic.getState()
  const fitting = tracks.filter(track => track.mood === mood)
  return fitting.length ? fitting : tracks
}
