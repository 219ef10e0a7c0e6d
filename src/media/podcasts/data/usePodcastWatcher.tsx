import { useQueries } from '@tanstack/react-query'
import { useEffect, useState } from 'react'
import { notifyLocalChange } from '@/core/bus/invalidationBus'
import { trackEvent, trackImportantEvent } from '@/core/telemetry/telemetry'
import { hourMs } from '@/core/time/durations'
import { ToastIcon } from '@/ui/toast/ToastIcon'
import { showToast } from '@/ui/toast/toast'
import { isMakingStatus } from './makingProgress'
import { isPodcastGone, makingPollMs, podcastQuery } from './podcastQueries'
import { type Podcast, podcastTitle } from './podcastRecords'
import {
  forgetWatchedPodcast,
  isPodcastCardVisible,
  openPodcastSheet,
  usePodcastWatchStore,
  type WatchedPodcast,
} from './watchStore'

/** A podcast that takes longer than this will never be ready. */
const patienceMs = 6 * hourMs

const isOverdue = ({ since }: WatchedPodcast) => Date.now() - since >= patienceMs

/** Follows the podcasts that are being made while a student is signed in, and tells when one is ready or has failed. */
function usePodcastWatcher(signedIn: boolean) {
  const watched = usePodcastWatchStore(state => state.watched)
  const [announced] = useState(() => new Set<string>())

  useEffect(() => {
    for (const entry of Object.values(watched)) if (isOverdue(entry)) forgetWatchedPodcast(entry.id)
  }, [watched])

  const results = useQueries({
    queries: activeEntries(watched, signedIn).map(({ id }) => ({
      ...podcastQuery(id),
      retry: (failures: number, error: Error) => !isPodcastGone(error) && failures < 2,
      refetchInterval: ({ state: { data } }: { state: { data?: Podcast } }) =>
        (!data || isMakingStatus(data.status)) && makingPollMs,
    })),
  })

  useEffect(() => {
    for (const { data } of results) {
      if (!data) continue
      if (isMakingStatus(data.status)) announced.delete(data.id)
      else if (!announced.has(data.id)) {
        announced.add(data.id)
        announce(data)
      }
    }
  }, [results, announced])
}

/** Runs the watcher for as long as it is mounted. It renders nothing. */
export function PodcastWatcher({ signedIn }: { signedIn: boolean }) {
  usePodcastWatcher(signedIn)
  return null
}

const activeEntries = (watched: Record<string, WatchedPodcast>, signedIn: boolean) =>
  signedIn ? Object.values(watched).filter(entry => !isOverdue(entry)) : []

function announce(podcast: Podcast) {
  const { id, status, error } = podcast
  forgetWatchedPodcast(id)
  // A failed podcast is refunded.
  notifyLocalChange('wallet')
  if (status === 'ready') trackEvent('podcast_ready')
  else trackImportantEvent('podcast_failed')
  if (isPodcastCardVisible(id)) return
  const toast = { id: `podcast-${id}` }
  if (status === 'ready') {
    showToast.success('پادکستت آماده شد', {
      ...toast,
      description: podcastTitle(podcast),
      icon: <ToastIcon name="headphones" />,
      duration: 8000,
      action: {
        label: 'گوش بده',
        onClick: () => {
          trackEvent('podcast_toast_open')
          openPodcastSheet(id)
        },
      },
    })
  } else {
    showToast.error('پادکست ساخته نشد', {
      ...toast,
      description: error || 'ولموری کم نشد؛ دوباره امتحان کن.',
      action: { label: 'ببین', onClick: () => openPodcastSheet(id) },
    })
  }
}
