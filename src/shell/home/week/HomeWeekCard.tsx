/*
 * Puts the week's study time beside the timer tile. The left half stacks a heading with an
 * optional streak badge, the minutes of the week and of today, and a bar for each day. All of it
 * comes from the one `week` object; its `server` state decides whether the totals, a placeholder
 * or a note about recording on the device is shown. The bars are drawn in each of these states.
 */
import { formatMinutesShort } from '@/core/format/durations'
import { toPersianDigits } from '@/core/format/persian'
import type { StreakWeek, WeekDay } from '@/study/room/streak/useStreakWeek'
import { Skeleton } from '@/ui/indicators/Skeleton'
import { EmberFlame } from '@/ui/marks/EmberFlame'
import { IceFlameIcon } from '@/ui/marks/IceFlameIcon'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { Badge } from '@/ui/surfaces/Badge'
import { HomeFocusTile } from './HomeFocusTile'

interface HomeWeekCardProps {
  week: StreakWeek
  /** Shows the streak badge. Turn it off when another card already shows the flame. */
  streakChip?: boolean
  onOpenFocus: () => void
}

/** Shows this week's study minutes beside the current timer. */
export function HomeWeekCard({ week, streakChip = true, onOpenFocus }: HomeWeekCardProps) {
  // The badge waits for the server to be ready, so a streak that isn't confirmed yet is not
  // announced.
  return (
    <section aria-label="این هفته" className="flex gap-3">
      <div className="flex min-w-0 flex-[1.3] flex-col rounded-vm-xl bg-surf p-3.5 shadow-vm-card">
        <header className="flex min-h-6 items-center justify-between gap-2">
          <h2 className="font-bold text-[12.5px] text-mut">این هفته</h2>
          {streakChip && week.server === 'ready' && <StreakBadge week={week} />}
        </header>
        <WeekMinutes week={week} />
        <WeekBars days={week.days} />
      </div>
      <HomeFocusTile onOpen={onOpenFocus} />
    </section>
  )
}

/**
 * The freeze is tested before the length, so even a streak of 1 day shows that it is frozen.
 * Otherwise the badge starts at 2 days, since one day is no run, and a streak of 0 shows nothing.
 */
function StreakBadge({ week: { streak, freeze } }: { week: StreakWeek }) {
  if (streak > 0 && freeze.status === 'frozen') {
    return (
      <Badge tone="info" icon={<IceFlameIcon size={12} />}>
        شعله یخ زده
      </Badge>
    )
  }
  if (streak <= 1) return null
  return (
    <Badge tone="ember" icon={<EmberFlame size={12} />}>
      {toPersianDigits(streak)} روز پشت‌سرهم
    </Badge>
  )
}

function WeekMinutes({ week: { server, weekMinutes, todayMinutes } }: { week: StreakWeek }) {
  if (server === 'offline') {
    return <p className="py-1 text-[11.5px] text-mut leading-relaxed">مطالعه‌ات روی دستگاه ثبت می‌شه</p>
  }
  // The placeholder is as tall as the paragraph with the totals, so the bars below don't jump when
  // the numbers arrive.
  if (server === 'loading') {
    return (
      <div className="flex h-11.5 flex-col justify-center gap-2">
        <Skeleton rounded="full" className="h-4.5 w-20" />
        <Skeleton rounded="full" className="h-3 w-14" />
      </div>
    )
  }
  return (
    <p className="flex h-11.5 flex-wrap content-center items-baseline gap-x-2">
      <span className="font-black text-[20px] text-ink leading-tight">{formatMinutesShort(weekMinutes)}</span>
      <span className="font-semibold text-[11px] text-faint">امروز {formatMinutesShort(todayMinutes)}</span>
    </p>
  )
}

function WeekBars({ days }: { days: WeekDay[] }) {
  // The tallest bar stands for the busiest day, but never for less than 30 minutes. If the best
  // day has 12 minutes, its bar reaches 40% instead of filling the chart, and a week without any
  // study doesn't divide by zero.
  const scale = Math.max(30, ...days.map(({ minutes }) => minutes))
  // Each bar is at least 8% high, so a day with 0 minutes still leaves a stub; on a scale of 90, a
  // day of 45 minutes gets 50%. The image role makes screen readers treat the chart as one picture
  // with the label given here.
  return (
    <div role="img" aria-label="دقیقهٔ مطالعه در روزهای این هفته" className="mt-auto grid grid-cols-7 gap-1">
      {days.map(({ label, minutes, isToday, isFuture }, index) => (
        <span key={index} className="flex flex-col items-center gap-1 font-bold text-[10px]">
          <span className="flex h-9.5 w-full max-w-3 items-end">
            <span
              className={mergeClassNames(
                'w-full rounded-full transition-[height] duration-500 ease-out',
                isToday ? 'bg-brand-mark' : 'bg-line-strong',
                isFuture && 'opacity-40',
              )}
              style={{ height: `${Math.max(8, (minutes / scale) * 100)}%` }}
            />
          </span>
          <span className={isToday ? 'text-ink' : 'text-faint'}>{label}</span>
        </span>
      ))}
    </div>
  )
}
