/*
 * Compares the student with one other person of the race: a portrait on each side, the gap in
 * minutes between them and a bar with the student's share of their joint time. The chase tells who
 * the other is and whether the student is behind; that one flag decides the sign, the wording and
 * which side gets the leader's ring and badge. RankGapSide draws both sides, the second one
 * mirrored.
 */
import type { AvatarConfig } from '@/avatar/data/avatar'
import { AvatarPortrait } from '@/avatar/scene/AvatarPortrait'
import { toPersianDigits } from '@/core/format/persian'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { chaseMinutes } from '../data/roomPeople'
import { MinutesLabel } from '../shared/MinutesLabel'
import { RankBadge } from './RankBadge'
import type { RankChase } from './rankChase'

interface RankGapCardProps {
  chase: RankChase
  /** The student's own rank and look. */
  rank: number
  /**
   * The other person's look, name and rank come with the chase.
   */
  avatar: AvatarConfig
  /** The length of one focus round. */
  focusMinutes: number
}

/** The student beside the one to overtake or, for the first in the race, beside the one who follows. */
export function RankGapCard({ chase, rank, avatar, focusMinutes }: RankGapCardProps) {
  const { kind, mine, theirs } = chase
  // Exactly one side is marked as leading, since the two get this flag and its opposite. Any other
  // kind counts as being ahead, which puts a plus before the minutes.
  const isBehind = kind === 'behind'
  // Serves as the figure in the middle and as the test for the line at the bottom. With rounds of
  // 25 minutes, a gap of 25 still says that one round is enough, and 26 doesn't. The line is never
  // shown to a student who is ahead.
  const minutes = chaseMinutes(chase.seconds)
  // The bar's width is the student's part of this sum: 1800 seconds against 3000 fill 37.5%. When
  // neither has studied the sum is 0, and the bar stays at half instead of dividing by zero.
  const total = mine + theirs
  return (
    <div className="flex flex-col gap-2.5 rounded-vm-lg bg-sunk p-3">
      <div className="flex items-center gap-2">
        <RankGapSide self avatar={avatar} name="تو" rank={rank} seconds={mine} lead={!isBehind} />
        <p className="min-w-16 shrink-0 text-center">
          <span
            dir="ltr"
            className={mergeClassNames(
              'block font-black text-[20px] tabular-nums leading-tight',
              isBehind ? 'text-ink' : 'text-brand-text',
            )}
          >
            {isBehind ? '' : '+'}
            {toPersianDigits(minutes)}
          </span>
          <span className="block whitespace-nowrap text-[10.5px] text-mut">
            {isBehind ? `دقیقه تا رتبهٔ ${toPersianDigits(chase.rank)}` : 'دقیقه جلوتری'}
          </span>
        </p>
        <RankGapSide end avatar={chase.avatar} name={chase.name} rank={chase.rank} seconds={theirs} lead={isBehind} />
      </div>
      <span aria-hidden className="block h-1.5 overflow-hidden rounded-full bg-ink/10">
        <span
          className="block h-full rounded-full bg-linear-to-l from-[#6FA51B] to-[#B8F03C]"
          style={{ width: `${total > 0 ? (100 * mine) / total : 50}%` }}
        />
      </span>
      {isBehind && minutes <= focusMinutes && (
        <p className="text-center font-bold text-[11.5px] text-brand-text">یه دور تمرکز کافیه تا برسی</p>
      )}
    </div>
  )
}

interface RankGapSideProps {
  avatar: AvatarConfig
  name: string
  rank: number
  seconds: number
  self?: boolean
  /** True for the one of the two who is ahead. */
  lead: boolean
  /** True for the side at the end of the row, which is mirrored. */
  end?: boolean
}

/**
 * The ring and the badge follow lead, while the colour of the name follows self, so the student's
 * name stands out even when they are behind.
 */
const RankGapSide = ({ avatar, name, rank, seconds, self, lead, end }: RankGapSideProps) => (
  <div className={mergeClassNames('flex min-w-0 flex-1 items-center gap-2', end && 'flex-row-reverse text-end')}>
    <span className="relative shrink-0">
      <AvatarPortrait
        config={avatar}
        size={40}
        animated={false}
        className={mergeClassNames('rounded-full ring-2', lead ? 'ring-brand-mark' : 'ring-line-strong')}
      />
      <RankBadge rank={rank} isBright={lead} className="absolute -bottom-1.5 left-1/2 -translate-x-1/2" />
    </span>
    <span className="min-w-0">
      <span className={mergeClassNames('block truncate font-bold text-[12.5px]', self ? 'text-ink' : 'text-mut')}>
        {name}
      </span>
      <MinutesLabel seconds={seconds} className="text-[12.5px] text-ink" />
    </span>
  </div>
)
