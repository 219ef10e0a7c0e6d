import type { WeekDay } from '@/study/room/streak/useStreakWeek'
import { mergeClassNames } from '@/ui/mergeClassNames'

interface WeekBarsProps {
  days: readonly WeekDay[]
  /** The height of an empty day's stub, in percent. */
  least: number
  /** Sets the height of the bars and the gap between them. */
  className: string
}

/** A few minutes should not look like a full day, so the scale is never shorter than this. */
const leastScaleMinutes = 20

export function WeekBars({ days, least, className }: WeekBarsProps) {
  const scale = Math.max(leastScaleMinutes, ...days.map(day => day.minutes))
  return (
    <span aria-hidden className={mergeClassNames('flex items-end', className)}>
      {days.map(({ label, minutes, isToday, isFuture }) => (
        <span
          key={label}
          className={mergeClassNames(
            'flex-1 rounded-[4px] transition-[height] duration-500 ease-out motion-reduce:transition-none',
            isToday ? 'bg-brand-mark' : 'bg-line-strong',
            isFuture && 'opacity-40',
          )}
          style={{ height: `${Math.max(least, (minutes / scale) * 100)}%` }}
        />
      ))}
    </span>
  )
}
