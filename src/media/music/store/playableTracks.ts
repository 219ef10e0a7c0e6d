import type { QueryClient } from '@tanstack/react-query'
import { useEffect } from 'react'
import { useLoadState } from '@/core/api/useLoadState'
import { wait } from '@/core/time/wait'
import { useOnline } from '@/ui/env/signals'
import { initMusicDownloads, syncSavedTrackInfo, useMusicDownloads } from '../downloads/musicDownloads'
import type { SavedTrack } from '../downloads/savedTracks'
import { cachedFocusTracks, favoritesFirst, fetchFocusTracks, useFocusTracks } from '../tracks/trackQueries'
import type { FocusTrack, LockedFocusTrack } from '../tracks/trackRecords'
import { useFocusMusic } from './musicStore'

const none: never[] = []
const listPatienceMs = 4000

/** Returns what can play now. Until the server has answered, and without it, that is what the device has saved. */
function choosePlayable(
  listed: readonly FocusTrack[] | undefined,
  saved: ReadonlyMap<string, SavedTrack>,
  online: boolean,
): FocusTrack[] {
  if (!listed) return [...saved.values()].sort((one, other) => one.savedAt - other.savedAt).map(({ track }) => track)
  return favoritesFirst(online ? listed : listed.filter(track => saved.has(track.id)))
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
  const query = useFocusTracks()
  const load = useLoadState(query)
  const list = query.data
  const saved = useMusicDownloads(downloads => downloads.saved)
  const online = useOnline() && load !== 'offline'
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
    loading: load === 'loading' && !tracks.length,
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

/** A student who has tracks on the device hears those, instead of waiting for a line that may be dead. */
export const fetchTracksInTime = (client: QueryClient, hasSaved: boolean) =>
  Promise.race([
    fetchFocusTracks(client).catch(() => null),
    ...(hasSaved ? [wait(listPatienceMs).then(() => null)] : []),
  ])

/** Returns what starts with a focus round: the tracks of the chosen mood, or all if it has none. */
export async function playableFocusTracks(client: QueryClient): Promise<FocusTrack[]> {
  await initMusicDownloads()
  const { saved } = useMusicDownloads.getState()
  const isConnected = navigator.onLine !== false
  const list = cachedFocusTracks(client) ?? (isConnected ? await fetchTracksInTime(client, saved.size > 0) : null)
  const tracks = choosePlayable(list?.tracks, saved, isConnected && list !== null)
  const { mood } = useFocusMusic.getState()
  const fitting = tracks.filter(track => track.mood === mood)
  return fitting.length ? fitting : tracks
}
