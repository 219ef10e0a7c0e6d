import { useMutation, useQueryClient } from '@tanstack/react-query'
import { describeError } from '@/core/api/apiError'
import { notifyLocalChange } from '@/core/bus/invalidationBus'
import { trackEvent } from '@/core/telemetry/telemetry'
import { isOutcomeUnknown } from '@/economy/economyApi'
import { refetchUnlitDay } from '@/study/data/sync/bootstrapQuery'
import { showToast } from '@/ui/toast/toast'
import { createPodcast, type PodcastRequest } from '../data/podcastApi'
import { adoptPodcast } from '../data/podcastQueries'
import type { Podcast } from '../data/podcastRecords'
import { watchPodcast } from '../data/watchStore'
import { closeOrder, orderRequestId } from './openOrder'

interface CreatePodcastOptions {
  /** The tutor's message with the offer. */
  messageId: string
  onCreated: (podcast: Podcast) => void
  onVelmorOut: (needed: number, wallet: object) => void
}

/** Orders a podcast. An order whose answer was lost can be sent again, and is charged once. */
export function useCreatePodcast({ messageId, onCreated, onVelmorOut }: CreatePodcastOptions) {
  const client = useQueryClient()
  return useMutation({
    mutationFn: (request: PodcastRequest) => {
      trackEvent('podcast_create')
      return createPodcast(request, orderRequestId(request, messageId))
    },
    // Without a network the student is told at once, instead of watching a button that waits.
    networkMode: 'always',
    onSuccess: async result => {
      closeOrder()
      notifyLocalChange('wallet')
      if (result.status === 'velmor_out') return onVelmorOut(result.needed, result.wallet)
      refetchUnlitDay(client)
      await adoptPodcast(client, result.podcast)
      watchPodcast(result.podcast)
      onCreated(result.podcast)
    },
    onError: error => {
      if (!isOutcomeUnknown(error)) closeOrder()
      // What was charged is unknown, and the student should see what is left.
      notifyLocalChange('wallet')
      showToast.error(describeError(error, 'ساختن پادکست شروع نشد.'))
    },
  })
}
