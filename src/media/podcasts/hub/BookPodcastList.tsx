import { DashedButton } from '@/books/sections/mine/DashedButton'
import { m } from '@/ui/motion/m'
import { fadeUp } from '@/ui/motion/presets'
import { EmptyState } from '@/ui/surfaces/EmptyState'
import { ListNote } from '@/ui/surfaces/ListNote'
import { PodcastCard } from '../card/PodcastCard'
import { useBookPodcasts } from '../data/podcastQueries'
import { HeadphonesPicture } from './HeadphonesPicture'
import { unreadListText } from './MyPodcastsSection'

interface BookPodcastListProps {
  /** The book's id in the catalogue, or null for a book that is not in it. */
  bookId: number | null
  onAsk?: () => void
}

/** The podcasts made from one book, with a button that asks the tutor for another. */
export function BookPodcastList({ bookId, onAsk }: BookPodcastListProps) {
  const { data: podcasts, isPending } = useBookPodcasts(bookId)
  if (bookId === null) {
    return (
      <EmptyState
        title="پادکست برای این کتاب نیست"
        body="این کتاب هنوز روی سرور نیست؛ پادکست از کتاب‌های کتابخانه ساخته می‌شه."
      />
    )
  }
  return (
    <div className="flex flex-col gap-3">
      {onAsk && (
        <m.div variants={fadeUp} initial="hidden" animate="show">
          <DashedButton
            icon="headphones"
            tone="violet"
            title="از dazo پادکست بخواه"
            line="دو مجری، از روی همین کتاب"
            onClick={onAsk}
          />
        </m.div>
      )}
      {podcasts?.map(podcast => (
        <PodcastCard key={podcast.id} id={podcast.id} initial={podcast} deletable />
      ))}
      {podcasts?.length === 0 && (
        <EmptyState
          visual={<HeadphonesPicture />}
          title="هنوز پادکستی نداری"
          body="به dazo بگو «برام یه پادکست از این گفتار بساز»؛ آماده که شد اینجا می‌مونه و هر وقت خواستی گوش می‌دی."
        />
      )}
      {!podcasts && !isPending && <ListNote>{unreadListText}</ListNote>}
    </div>
  )
}
