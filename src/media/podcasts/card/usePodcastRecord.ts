import { useQuery } from '@tanstack/react-query'
import { askAgainAfter } from '@/core/api/askAgain'
import { failsAtOnce } from '@/core/api/failsAtOnce'
import { minuteMs } from '@/core/time/durations'
import { useScreenActive } from '@/ui/env/screenActive'
import { linkRenewalDelayMs } from '../../links'
import { isMakingStatus } from '../data/makingProgress'
import { isPodcastGone, makingPollMs, podcastQuery } from '../data/podcastQueries'
import type { Podcast } from '../data/podcastRecords'

const freshMs = 5 * minuteMs
const linkEndsSoonMs = 60_000

function freshFor(podcast: Podcast | undefined) {
  if (!podcast || isMakingStatus(podcast.status)) return 0
  const { audio_expires_at } = podcast
  return audio_expires_at && Date.parse(audio_expires_at) - Date.now() <= linkEndsSoonMs ? 0 : freshMs
}

function pollAfter(podcast: Podcast) {
  if (isMakingStatus(podcast.status)) return makingPollMs
  return podcast.audio_expires_at ? linkRenewalDelayMs(podcast.audio_expires_at) : false
}

/**
 * Follows a podcast on the server. What the caller already knows of it is shown until the first answer, and never written
 * anywhere: a conversation keeps the podcast as it was on the day that it was ordered.
 */
export function usePodcastRecord(id: string, initial?: Podcast) {
  const isActive = useScreenActive()
  const { data, error } = useQuery({
    ...podcastQuery(id),
    retry: (failures, error) => !isPodcastGone(error) && failures < 1,
    staleTime: ({ state }) => freshFor(state.data),
    refetchInterval({ state }) {
      const known = state.data ?? initial
      if (!known) return isActive && askAgainAfter(state)
      return isActive && navigator.onLine && !isPodcastGone(state.error) && pollAfter(known)
    },
    ...failsAtOnce,
  })
  return { podcast: isPodcastGone(error) ? undefined : (data ?? initial), error }
}
