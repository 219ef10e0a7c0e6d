import { joinParts } from '@/core/format/lines'
import { formatPersianNumber } from '@/core/format/persian'
import { VelmorIcon } from '@/ui/brand/VelmorIcon'
import { Icon } from '@/ui/icons/Icon'
import { Skeleton } from '@/ui/indicators/Skeleton'
import { Badge } from '@/ui/surfaces/Badge'
import { type OfficialPodcast, type OfficialPrice, officialPriceOf } from '../data/officialRecords'
import { formatOfficialDuration } from '../data/podcastTexts'
import { HubHeading } from './HubHeading'
import { OfficialArt } from './OfficialArt'

interface OfficialPodcastsRailProps {
  /** Undefined while they load. */
  podcasts: readonly OfficialPodcast[] | undefined
  onPick: (id: string) => void
}

export const OfficialPodcastsRail = ({ podcasts, onPick }: OfficialPodcastsRailProps) => (
  <section aria-busy={!podcasts || undefined} className="flex flex-col gap-3">
    <HubHeading title="پادکست‌های ولمور" note="از تیم ولمور، برای پایهٔ تو" />
    <div data-base-ui-swipe-ignore className="swipe-row -mx-4.5 snap-x snap-mandatory scroll-px-4.5 gap-3 px-4.5 pb-1">
      {podcasts
        ? podcasts.map(podcast => (
            <OfficialPodcastTile key={podcast.id} podcast={podcast} onPick={() => onPick(podcast.id)} />
          ))
        : [1, 2, 3].map(key => <TileSkeleton key={key} />)}
    </div>
  </section>
)

const tileClass = 'flex w-[148px] shrink-0 snap-start flex-col text-start'

function OfficialPodcastTile({ podcast, onPick }: { podcast: OfficialPodcast; onPick: () => void }) {
  const { title, grade_label, duration_seconds } = podcast
  const price = officialPriceOf(podcast)
  return (
    <button type="button" onClick={onPick} className={`press-98 ${tileClass}`}>
      <OfficialArt podcast={podcast} size={148} locked={price.kind === 'price'} />
      <span className="mt-2 line-clamp-2 min-h-10 font-extrabold text-[13px] text-ink leading-5">{title}</span>
      {/* The space keeps the height of a tile that has nothing to say here. */}
      <span className="mt-0.5 truncate text-[11px] text-faint">
        {joinParts([grade_label, formatOfficialDuration(duration_seconds)]) || '\u00a0'}
      </span>
      <span className="mt-1.5 flex h-6 items-center">
        <OfficialPriceTag price={price} />
      </span>
    </button>
  )
}

function OfficialPriceTag({ price }: { price: OfficialPrice }) {
  if (price.kind === 'owned') {
    return (
      <Badge tone="violet" icon={<Icon name="check" size={11} strokeWidth={3} />}>
        مال تو
      </Badge>
    )
  }
  if (price.kind === 'free') return <Badge tone="brand">رایگان</Badge>
  return (
    <span className="flex items-center gap-1 font-extrabold text-[13px] text-ink">
      <VelmorIcon size={15} beside="box" />
      {formatPersianNumber(price.amount)}
      <small className="font-bold text-[10.5px] text-faint">ولمور</small>
    </span>
  )
}

const TileSkeleton = () => (
  <span className={tileClass}>
    <Skeleton rounded="lg" className="size-[148px]" />
    <Skeleton rounded="sm" className="mt-3 h-3 w-[85%]" />
    <Skeleton rounded="sm" className="mt-2 h-3 w-[55%]" />
    <Skeleton rounded="sm" className="mt-2.5 h-2.5 w-[60%]" />
    <Skeleton rounded="sm" className="mt-2.5 h-4 w-12" />
  </span>
)
