import { type QueryClient, queryOptions, useQuery } from '@tanstack/react-query'
import { apiFetch } from '@/core/api/apiFetch'
import { askAgainAfter } from '@/core/api/askAgain'
import { minuteMs } from '@/core/time/durations'
import { linkRenewalDelayMs } from '../../links'
import { useMediaUnlock } from '../../useMediaUnlock'
import { focusVideoListSchema, unlockReplySchema } from './videoRecords'
import { focusVideosKey, invalidateFocusVideos } from './videosKey'

const path = '/api/v1/study/focus-videos'
/** The sheet shows placeholders, or a locked button, until it is answered. */
const promptly = { timeoutMs: 20_000 }

export const fetchFocusVideos = async () => focusVideoListSchema.parse(await apiFetch(path, promptly))

/** Pays for the video. A refusal has the error code AFARIN_INSUFFICIENT or FOCUS_VIDEO_NOT_FOUND. */
async function unlockFocusVideo(id: string) {
  const reply = await apiFetch(`${path}/${encodeURIComponent(id)}/unlock`, { method: 'POST', ...promptly })
  const { balance, ...list } = unlockReplySchema.parse(reply)
  return { list, balance }
}

const videosQuery = queryOptions({
  queryKey: focusVideosKey,
  queryFn: fetchFocusVideos,
  staleTime: 30 * minuteMs,
  refetchInterval: ({ state }) => (state.data ? linkRenewalDelayMs(state.data.expires_at) : askAgainAfter(state)),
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

export const useUnlockFocusVideo = () => useMediaUnlock(focusVideosKey, unlockFocusVideo)
