import { toPersianDigits } from '@/core/format/persian'
import { mergeClassNames } from '@/ui/mergeClassNames'

interface RankBadgeProps {
  rank: number
  /** In the brand's colours, for the student and for whoever leads. */
  isBright: boolean
  className?: string
}

/** A person's place in a race, on their picture. */
export const RankBadge = ({ rank, isBright, className }: RankBadgeProps) => (
  <span
    className={mergeClassNames(
      'grid h-5 min-w-5 place-items-center rounded-full px-1 font-extrabold text-[11px] tabular-nums',
      isBright ? 'bg-brand text-on-brand' : 'bg-[#10151C]/72 text-white',
      className,
    )}
  >
    <span className="label-middle">{toPersianDigits(rank)}</span>
  </span>
)
