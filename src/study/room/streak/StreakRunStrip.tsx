/*
 * Draws a run as a compact strip with one mark and one label for each day, and today's cell
 * tinted. While pending, only the marks turn into skeletons: the labels still come from `run`, so
 * it must hold its days by then. The strip is hidden from screen readers.
 */
import { AfarinCoin } from '@/ui/brand/AfarinCoin'
import { Skeleton } from '@/ui/indicators/Skeleton'
import { EmberFlame } from '@/ui/marks/EmberFlame'
import { IceFlameIcon } from '@/ui/marks/IceFlameIcon'
import { mergeClassNames } from '@/ui/mergeClassNames'
import type { RunDay } from './useStreakWeek'

interface StreakRunStripProps {
  run: RunDay[]
  pending: boolean
  className?: string
}

/** Seven days as flames. The flame row says the same in words. */
export function StreakRunStrip({ run, pending, className }: StreakRunStripProps) {
  return (
    <div aria-hidden className={mergeClassNames('grid grid-cols-7', className)}>
      {run.map((day, index) => (
        <span
          key={day.day}
          className={mergeClassNames(
            'flex flex-col items-center gap-1 rounded-vm-md py-1.5 font-bold text-[11px]',
            day.isToday ? 'bg-ink/7 text-ink' : 'text-faint',
          )}
        >
          <span className="grid h-5.5 place-items-center">
            {pending ? <Skeleton rounded="full" className="size-4.5" /> : <DayMark day={day} isLast={index === 6} />}
          </span>
          {day.isToday ? 'امروز' : day.label}
        </span>
      ))}
    </div>
  )
}

/**
 * The first match wins. Minutes above 0 count as a flame even if the day isn't marked lit, and a
 * flame wins over ice. The coin stands on the seventh day only while that day is in the future and
 * has no flame or ice.
 */
function DayMark({ day, isLast }: { day: RunDay; isLast: boolean }) {
  if (day.lit || day.minutes > 0) return <EmberFlame size={20} />
  if (day.frozen) return <IceFlameIcon size={20} />
  // Seven days in a row are rewarded.
  if (isLast && day.isFuture) return <AfarinCoin size={18} />
  // A today with neither flame nor ice gets an empty dashed circle, not the cold flame of other
  // days.
  if (day.isToday) return <span className="size-4.5 rounded-full border-2 border-ember border-dashed" />
  return <EmberFlame size={16} tone="cold" className="text-faint opacity-60" />
}
