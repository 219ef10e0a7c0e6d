/*
 * Tells why a podcast failed, with a general text when the record's error is empty. A retryable
 * podcast gets a button that runs useRetryPodcast, and another one gets the advice to ask for a
 * new podcast instead. Deletion is added below either of them when the caller allows it.
 */
import { Button } from '@/ui/controls/Button'
import { Icon } from '@/ui/icons/Icon'
import type { Podcast } from '../data/podcastRecords'
import { DeletePodcastButton } from './DeletePodcastButton'
import { useRetryPodcast } from './usePodcastChanges'

interface FailedPodcastProps {
  podcast: Podcast
  deletable: boolean
  /**
   * Passed on to the retry. If it is left out, a wallet that can't pay leads to an error toast.
   */
  onVelmorOut?: () => void
}

export function FailedPodcast({ podcast, deletable, onVelmorOut }: FailedPodcastProps) {
  const { mutate: retry, isPending } = useRetryPodcast(podcast.id, onVelmorOut)
  return (
    <>
      <p className="font-bold text-[13px] text-danger leading-relaxed">
        {podcast.error || 'ساختن پادکست نشد. ولموری کم نشد.'}
      </p>
      {podcast.retryable ? (
        <Button
          block
          variant="secondary"
          isFinal
          loading={isPending}
          icon={<Icon name="refresh" size={18} />}
          onClick={() => retry()}
        >
          دوباره بساز
        </Button>
      ) : (
        <p className="text-[12.5px] text-mut leading-relaxed">
          ولموری کم نشد. از dazo یه پادکست دربارهٔ یکی از گفتارهای کتابت بخواه.
        </p>
      )}
      {deletable && (
        <div className="flex">
          <DeletePodcastButton id={podcast.id} />
        </div>
      )}
    </>
  )
}
