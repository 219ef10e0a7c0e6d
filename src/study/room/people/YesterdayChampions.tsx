import { AvatarPortrait } from '@/avatar/scene/AvatarPortrait'
import { toPersianDigits } from '@/core/format/persian'
import { Icon } from '@/ui/icons/Icon'
import { mergeClassNames } from '@/ui/mergeClassNames'
import type { BoardWinner, BoardYesterday } from '../../data/records/room'
import { personName, placeNames } from '../data/roomPeople'
import { AfarinAmountBadge } from '../shared/AfarinAmountBadge'
import { rowButtonProps } from '../shared/rowButtonProps'

interface YesterdayChampionsProps {
  yesterday: BoardYesterday
  onOpen?: (winner: BoardWinner) => void
}

/** Yesterday's first three, and the student's own place. */
export function YesterdayChampions({ yesterday, onOpen }: YesterdayChampionsProps) {
  const { self_rank: rank, self_prize: prize } = yesterday
  const winners = yesterday.winners.slice(0, 3)
  // All of them may have left the room's lists since.
  if (winners.length === 0) return null
  return (
    <section aria-label="قهرمان‌های دیروز" className="flex items-center gap-3 rounded-vm-xl bg-surf p-3 shadow-vm-card">
      <div dir="ltr" className="flex shrink-0 items-center">
        {winners.map((winner, index) => (
          <span
            key={`${winner.presence_id}${winner.rank}${winner.first_name}`}
            {...rowButtonProps(
              onOpen && winner.presence_id ? () => onOpen(winner) : null,
              `میز ${personName(winner)}`,
              winner.presence_id,
            )}
            className={mergeClassNames('relative rounded-full', index > 0 && '-ml-2')}
            style={{ zIndex: 3 - index }}
          >
            <AvatarPortrait
              config={winner.avatar}
              size={index === 0 ? 34 : 28}
              animated={false}
              className={mergeClassNames('rounded-full ring-2', winner.rank === 1 ? 'ring-brand-text' : 'ring-surf')}
            />
          </span>
        ))}
      </div>
      <div className="min-w-0 flex-1">
        <p className="flex items-center gap-1 text-[11.5px] text-mut">
          <Icon name="crown" size={13} className="shrink-0 text-gold-text" />
          قهرمان‌های دیروز
        </p>
        <p className="truncate font-bold text-[13px] text-ink">{winners.map(personName).join('، ')}</p>
      </div>
      {rank && (
        <div className="flex shrink-0 flex-col items-end gap-1">
          <p className="font-bold text-[12px] text-ink">{selfPlaceText(rank)}</p>
          <AfarinAmountBadge amount={prize} size="sm" />
        </div>
      )}
    </section>
  )
}

function selfPlaceText(rank: number) {
  const place = placeNames[rank - 1]
  return place ? `تو نفر ${place} شدی` : `تو رتبهٔ ${toPersianDigits(rank)} شدی`
}
