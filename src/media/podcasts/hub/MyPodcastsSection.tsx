import { countLabel } from '@/core/format/lines'
import { Button } from '@/ui/controls/Button'
import { Icon } from '@/ui/icons/Icon'
import { Skeleton } from '@/ui/indicators/Skeleton'
import { EmptyState } from '@/ui/surfaces/EmptyState'
import { ListNote } from '@/ui/surfaces/ListNote'
import { PodcastCard } from '../card/PodcastCard'
import { useMyPodcasts } from '../data/podcastQueries'
import { HeadphonesPicture } from './HeadphonesPicture'
import { HubHeading } from './HubHeading'

export const unreadListText = 'پادکست‌هات الان باز نشد؛ اینترنت رو چک کن و دوباره سر بزن.'

/** All podcasts that the student has had made. */
export function MyPodcastsSection({ onAsk }: { onAsk?: () => void }) {
  const { data: podcasts, isPending } = useMyPodcasts()
  return (
    <section aria-busy={isPending || undefined} className="flex flex-col gap-3">
      <HubHeading title="پادکست‌های من" note={countLabel(podcasts?.length ?? 0, 'پادکست')} />
      {podcasts?.map(podcast => (
        // The card's shadow falls into the padding; outside it would be cut off.
        <div
          key={podcast.id}
          className="-mx-4.5 -my-3 px-4.5 py-3 [contain-intrinsic-height:auto_272px] [content-visibility:auto]"
        >
          <PodcastCard id={podcast.id} initial={podcast} deletable />
        </div>
      ))}
      {podcasts?.length === 0 && (
        <EmptyState
          visual={<HeadphonesPicture />}
          title="هنوز پادکستی نساختی"
          body="به dazo بگو از یه گفتار کتابت برات پادکست بسازه؛ آماده که شد همینجا می‌مونه و هر وقت خواستی گوش می‌دی."
          action={
            onAsk && (
              <Button size="sm" variant="secondary" icon={<Icon name="mic" size={16} />} onClick={onAsk}>
                اولین پادکستم رو بساز
              </Button>
            )
          }
        />
      )}
      {isPending && [1, 2].map(key => <Skeleton key={key} rounded="lg" className="h-[272px]" />)}
      {!podcasts && !isPending && <ListNote>{unreadListText}</ListNote>}
    </section>
  )
}
