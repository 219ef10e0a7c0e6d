import { useMutation, useQueryClient } from '@tanstack/react-query'
import { describeError } from '@/core/api/apiError'
import { notifyLocalChange } from '@/core/bus/invalidationBus'
import { trackEvent } from '@/core/telemetry/telemetry'
import { showToast } from '@/ui/toast/toast'
import { deletePodcast, retryPodcast } from '../data/podcastApi'
import { adoptPodcast, forgetPodcast, isPodcastGone } from '../data/podcastQueries'
import { watchPodcast } from '../data/watchStore'

/** Makes a failed podcast again. */
export function useRetryPodcast(id: string, onVelmorOut?: () => void) {
  const client = useQueryClient()
  return useMutation({
    mutationFn: () => {
      trackEvent('podcast_retry')
      return retryPodcast(id)
    },
    // Without a network the student is told at once, instead of watching a button that waits.
    networkMode: 'always',
    onSuccess: async result => {
      notifyLocalChange('wallet')
      if (result.status === 'created') {
        await adoptPodcast(client, result.podcast)
        watchPodcast(result.podcast)
      } else if (onVelmorOut) onVelmorOut()
      else showToast.error('ولمور برای ساختن پادکست کافی نیست.')
    },
    onError: error => {
      // What was charged is unknown, and the student should see what is left.
      notifyLocalChange('wallet')
      showToast.error(describeError(error, 'دوباره ساختن پادکست شروع نشد.'))
    },
  })
}

export function useDeletePodcast(id: string) {
  const client = useQueryClient()
  return useMutation({
    mutationFn: async () => {
      trackEvent('podcast_delete')
      // Another device may have deleted it before.
      await deletePodcast(id).catch(error => {
        if (!isPodcastGone(error)) throw error
      })
    },
    networkMode: 'always',
    onSuccess: () => {
      showToast.success('پادکست پاک شد')
      return forgetPodcast(client, id)
    },
    onError: error => {
      showToast.error(describeError(error, 'پادکست پاک نشد.'))
    },
  })
}
