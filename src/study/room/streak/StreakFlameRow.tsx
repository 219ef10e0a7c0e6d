/*
 * Lays out a streak in one line: the flame badge, the number of days with its title, and a pill at
 * the end. The caller hands over a finished FlameView, and nothing about the streak is worked out
 * here. A pending flame leads to the skeleton, which is also exported for callers that have no
 * FlameView yet. Both take their height from flameSizes, so the row doesn't jump when the data
 * arrives.
 */
import type { ReactNode } from 'react'
import { toPersianDigits } from '@/core/format/persian'
import { Icon } from '@/ui/icons/Icon'
import { Skeleton } from '@/ui/indicators/Skeleton'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { FlameBadge, type FlameSize } from './FlameBadge'
import { flamePillStyles, flameSizes } from './streakDays'
import type { FlameView } from './streakFlame'

/**
 * Text sizes for each FlameSize. `title` is used only when there is no number of days; beside a
 * number the title has one fixed, smaller size.
 */
const looks = {
  md: { days: 'text-[32px]', title: 'text-[17px]' },
  sm: { days: 'text-[28px]', title: 'text-[15px]' },
}

interface StreakFlameRowProps {
  flame: FlameView
  size?: FlameSize
  className?: string
}

/**
 * Only null days leave the number out, and the title then takes its place in large type on a
 * single line. Zero days still show as a number.
 */
export function StreakFlameRow({ flame, size = 'md', className }: StreakFlameRowProps) {
  const { state, days, title, pill } = flame
  if (state === 'pending') return <StreakFlameRowSkeleton size={size} className={className} />
  return (
    <div className={mergeClassNames('flex items-center gap-3', className)} style={{ height: flameSizes[size].box }}>
      <FlameBadge state={state} size={size} />
      {days === null ? (
        <p className={mergeClassNames('min-w-0 flex-1 truncate font-black text-ink', looks[size].title)}>{title}</p>
      ) : (
        <p className="flex min-w-0 flex-1 items-center gap-1.5">
          <span className={mergeClassNames('font-black text-ink leading-none', looks[size].days)}>
            {toPersianDigits(days)}
          </span>
          <span className="line-clamp-2 text-balance font-bold text-[13.5px] text-mut leading-[1.4]">{title}</span>
        </p>
      )}
      <FlamePill state={state}>{pill}</FlamePill>
    </div>
  )
}

/**
 * The check mark comes with the lit state alone, while the colours come from flamePillStyles for
 * whichever state is given.
 */
function FlamePill({ state, children }: { state: keyof typeof flamePillStyles; children: ReactNode }) {
  return (
    <span
      className={mergeClassNames(
        'flex h-7 shrink-0 items-center gap-1 rounded-full px-2.5 font-extrabold text-[11.5px]',
        flamePillStyles[state],
      )}
    >
      {state === 'lit' && <Icon name="check" size={12} strokeWidth={3} />}
      <span className="label-middle">{children}</span>
    </span>
  )
}

export function StreakFlameRowSkeleton({ size = 'md', className }: Omit<StreakFlameRowProps, 'flame'>) {
  return (
    <div className={mergeClassNames('flex items-center gap-3', className)} style={{ height: flameSizes[size].box }}>
      <FlameBadge state="pending" size={size} />
      <span className="flex flex-col gap-2">
        <Skeleton rounded="full" className="h-5 w-28" />
        <Skeleton rounded="full" className="h-3 w-16" />
      </span>
    </div>
  )
}
