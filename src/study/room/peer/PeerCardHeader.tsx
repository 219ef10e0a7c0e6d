/*
 * Draws the top of a person's card from whatever is known so far: the preview handed over by the
 * opener at first, the loaded card afterwards. Both are brought to one shape, `person`, from which
 * the name, the avatar and the coloured state are taken. Rank and streak exist only on the loaded
 * card, so `Standing` takes the place of a skeleton once it arrives.
 */
import { RoomProfileCard } from '@/avatar/scene/RoomProfileCard'
import { toPersianDigits } from '@/core/format/persian'
import { Icon } from '@/ui/icons/Icon'
import { Skeleton } from '@/ui/indicators/Skeleton'
import { EmberFlame } from '@/ui/marks/EmberFlame'
import { mergeClassNames } from '@/ui/mergeClassNames'
import type { RoomCard } from '../data/roomCard'
import { personName, presenceStateLabel } from '../data/roomPeople'
import type { PeerPreview } from './peerPreview'

/**
 * The keys are the values `state` can take below: the activities, plus `gone` for somebody who
 * isn't here.
 */
const stateColors = { focus: 'text-brand-text', break: 'text-info', paused: 'text-mut', gone: 'text-faint' }

interface PeerCardHeaderProps {
  preview: PeerPreview
  /** Absent until it has loaded. */
  card?: RoomCard
  /**
   * Matters only while `card` is absent. With neither a card nor loading, as after a failure, the
   * space beside the name stays empty.
   */
  isLoading: boolean
}

/** The person's room, name and state. It is there before the card has loaded. */
export function PeerCardHeader({ preview, card, isLoading }: PeerCardHeaderProps) {
  // A preview has no `here` of its own, so it is derived: an activity of null means the person has
  // left. The sheet relies on this when it passes a preview with its activity set to null.
  const person = card ?? { ...preview, here: preview.activity !== null }
  const name = personName(person)
  // Somebody who is here without a known activity is coloured as focusing; an activity is ignored
  // once `here` is false.
  const state = person.here ? (person.activity ?? 'focus') : 'gone'
  return (
    <RoomProfileCard
      compact
      animated={false}
      avatar={person.avatar}
      label={`میز ${name}`}
      name={
        <div className="flex min-w-0 items-center gap-2">
          <h2 className="truncate font-black text-[19px] text-ink">{name}</h2>
          <span
            className={mergeClassNames(
              'inline-flex shrink-0 items-center gap-1.5 rounded-full bg-raised px-2 py-0.5 font-extrabold text-[11px]',
              stateColors[state],
            )}
          >
            <span aria-hidden className="size-1.5 rounded-full bg-current" />
            {presenceStateLabel(person)}
          </span>
        </div>
      }
      aside={card ? <Standing card={card} /> : isLoading && <Skeleton rounded="full" className="h-4 w-36" />}
    />
  )
}

/**
 * Shows today's rank and the streak, each only if there is one. Rank 3 still gets the crown and
 * rank 4 the chart; a null rank with a streak of 5 shows the streak alone, and a null rank with a
 * streak of 0 shows nothing.
 */
function Standing({ card: { rank, streak_days } }: { card: RoomCard }) {
  if (rank === null && streak_days === 0) return null
  return (
    <p className="flex flex-wrap items-center gap-x-3 gap-y-1 font-bold text-[12px] text-mut">
      {rank !== null && (
        <span className="inline-flex items-center gap-1">
          {rank <= 3 ? <Icon name="crown" size={15} className="text-gold-text" /> : <Icon name="chart" size={15} />}
          نفر {toPersianDigits(rank)} امروز
        </span>
      )}
      {streak_days > 0 && (
        <span className="inline-flex items-center gap-1">
          <EmberFlame />
          {toPersianDigits(streak_days)} روز پشت‌سرهم
        </span>
      )}
    </p>
  )
}
