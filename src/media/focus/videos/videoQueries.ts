import { type QueryClient, queryOptions, useQuery, useQueryClient } from '@tanstack/react-query'
import { apiFetch } from '@/core/api/apiFetch'
import { usePulseMutation } from '@/core/bus/usePulseMutation'
import { adoptAfarinBalance } from '@/economy/afarinBalance'
import { linkRenewalDelayMs } from '../../links'
import { type FocusVideoList, focusVideoListSchema, unlockReplySchema } from './videoRecords'
import { focusVideosKey, invalidateFocusVideos } from './videosKey'

const path = '/api/v1/study/focus-videos'

export const fetchFocusVideos = async () => focusVideoListSchema.parse(await apiFetch(path))

/** Pays for the video. A refusal has the error code AFARIN_INSUFFICIENT or FOCUS_VIDEO_NOT_FOUND. */
const unlockFocusVideo = async (id: string) =>
  unlockReplySchema.parse(await apiFetch(`${path}/${encodeURIComponent(id)}/unlock`, { method: 'POST' }))

const videosQuery = queryOptions({
  queryKey: focusVideosKey,
  queryFn: fetchFocusVideos,
  staleTime: 30 * 60_000,
  retry: 1,
  refetchInterval: ({ state: { data } }) => data !== undefined && linkRenewalDelayMs(data.expires_at),
})

export const useFocusVideos = () => useQuery(videosQuery)

const shortestRenewalGapMs = 60_000
let renewedAt = Number.NEGATIVE_INFINITY

/**
 * Fetches fresh links after one has failed, since links may end while the phone sleeps. A video that can't be played at
 * all would fail again with each new link, so this does nothing within a minute of the last time.
 */
export function renewVideoLinks(client: QueryClient) {
  if (performance.now() - renewedAt < shortestRenewalGapMs) return
  renewedAt = performance.now()
  void invalidateFocusVideos(client)
}

/** Buys a video for afarin. The reply's list takes the place of the cached one. */
export function useUnlockFocusVideo() {
  const client = useQueryClient()
  return usePulseMutation<FocusVideoList, Error, string>({
    mutationFn: async id => {
      const sentAt = Date.now()
      const { balance, ...list } = await unlockFocusVideo(id)
      adoptAfarinBalance(balance, sentAt)
      return list
    },
    onSuccess: async list => {
      await client.cancelQueries({ queryKey: videosQuery.queryKey })
      client.setQueryData(videosQuery.queryKey, list)
    },
    affects: ['afarin', 'shop'],
    // Without a network the student is told at once, instead of watching a button that waits.
    networkMode: 'always',
  })
}
