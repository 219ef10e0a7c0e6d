import { useQueryClient } from '@tanstack/react-query'
import { readErrorCode } from '@/auth/authApi'
import { ApiError, describeError } from '@/core/api/apiError'
import { notifyLocalChange } from '@/core/bus/invalidationBus'
import { usePulseMutation } from '@/core/bus/usePulseMutation'
import { announceBalanceChange } from '@/economy/balanceChange'
import { deductWalletLocally } from '@/economy/walletQuery'
import { showToast } from '@/ui/toast/toast'
import { invalidateOfficialPodcasts, officialPodcastsKey } from '../data/officialKey'
import type { OfficialBuyResult, OfficialPodcastList } from '../data/officialRecords'
import { buyOfficialPodcast } from '../data/podcastApi'

const isWithdrawn = (error: Error) =>
  error instanceof ApiError && readErrorCode(error.body) === 'OFFICIAL_PODCAST_NOT_FOUND'

/** Gets an official podcast for the student, for velmor or free. */
export function useBuyOfficialPodcast(id: string) {
  const client = useQueryClient()
  return usePulseMutation<OfficialBuyResult, Error, void, number>({
    mutationFn: () => buyOfficialPodcast(id),
    onMutate: Date.now,
    // Without a network the student is told at once, instead of watching a button that waits.
    networkMode: 'always',
    onSuccess: async ({ status, podcast, spent }, _, sentAt) => {
      if (status !== 'unlocked') return
      // An answer on its way may be from before the purchase.
      await client.cancelQueries({ queryKey: officialPodcastsKey })
      if (podcast) {
        client.setQueryData<OfficialPodcastList>(
          officialPodcastsKey,
          list => list && { ...list, podcasts: list.podcasts.map(one => (one.id === id ? podcast : one)) },
        )
      }
      if (spent > 0) {
        deductWalletLocally(client, spent)
        announceBalanceChange({ currency: 'velmor', delta: -spent, reason: 'پادکست ولمور', at: sentAt })
      }
    },
    affects: ({ status }) => (status === 'unlocked' ? ['music'] : ['wallet']),
    onError: error => {
      if (isWithdrawn(error)) {
        void invalidateOfficialPodcasts(client)
        showToast.error('این پادکست دیگه در دسترس نیست.')
        return
      }
      // A purchase whose answer was lost may have been made.
      notifyLocalChange('music', 'wallet')
      showToast.error(describeError(error, 'نشد؛ اینترنت رو چک کن و دوباره امتحان کن.'))
    },
  })
}
