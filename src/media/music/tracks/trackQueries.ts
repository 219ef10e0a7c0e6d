import { type QueryClient, queryOptions, useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { askAgainAfter } from '@/core/api/askAgain'
import { minuteMs } from '@/core/time/durations'
import { showToast } from '@/ui/toast/toast'
import { linkRenewalDelayMs } from '../../links'
import { useMediaUnlock } from '../../useMediaUnlock'
import { fetchTrackList, setTrackFavorite, unlockFocusTrack } from './trackApi'
import type { FocusTrack, FocusTrackList } from './trackRecords'
import { focusTracksKey } from './tracksKey'

const tracksQuery = queryOptions({
  queryKey: focusTracksKey,
  queryFn: fetchTrackList,
  staleTime: 30 * minuteMs,
  // The links in the list end, also while the student only looks at it.
  refetchInterval: ({ state }) => (state.data ? linkRenewalDelayMs(state.data.expires_at) : askAgainAfter(state)),
})

export const useFocusTracks = (enabled = true) => useQuery({ ...tracksQuery, enabled })

export const cachedFocusTracks = (client: QueryClient) => client.getQueryData(tracksQuery.queryKey)

/** Asks the server, however fresh the cached list is. */
export const fetchFocusTracks = (client: QueryClient) => client.fetchQuery({ ...tracksQuery, staleTime: 0 })

export const favoritesFirst = (tracks: readonly FocusTrack[]) => [
  ...tracks.filter(track => track.favorite),
  ...tracks.filter(track => !track.favorite),
]

interface FavoriteChange {
  trackId: string
  favorite: boolean
}

/** Returns the list with a change to one of its playable tracks. */
const changeTrack = (
  list: FocusTrackList | undefined,
  id: string,
  change: (track: FocusTrack) => Partial<FocusTrack>,
) => list && { ...list, tracks: list.tracks.map(track => (track.id === id ? { ...track, ...change(track) } : track)) }

/** The mark shows at once. If the server doesn't take it, the student is told and only this track goes back. */
export function useFavoriteTrack() {
  const client = useQueryClient()
  const { queryKey } = tracksQuery
  return useMutation({
    mutationFn: ({ trackId, favorite }: FavoriteChange) => setTrackFavorite(trackId, favorite),
    // A mark that waited for the network would be lost with the page.
    networkMode: 'always',
    onMutate: async ({ trackId, favorite }) => {
      await client.cancelQueries({ queryKey })
      const before = cachedFocusTracks(client)?.tracks.find(track => track.id === trackId)
      client.setQueryData(queryKey, list =>
        changeTrack(list, trackId, track =>
          track.favorite === favorite ? {} : { favorite, likes: Math.max(0, track.likes + (favorite ? 1 : -1)) },
        ),
      )
      return before
    },
    onError: (_error, { trackId }, before) => {
      showToast.error('ذخیره نشد؛ یه بار دیگه بزن.')
      if (!before) return
      const { favorite, likes } = before
      client.setQueryData(queryKey, list => changeTrack(list, trackId, () => ({ favorite, likes })))
    },
  })
}

export const useUnlockTrack = () => useMediaUnlock(focusTracksKey, unlockFocusTrack)
