import { durationFigure } from '@/core/format/durations'
import { toPersianDigits } from '@/core/format/persian'
import { Icon } from '@/ui/icons/Icon'
import { EmberFlame } from '@/ui/marks/EmberFlame'
import { IceFlameIcon } from '@/ui/marks/IceFlameIcon'
import { IceCard } from '../../ice/IceCard'
import { StreakRunRow } from '../StreakRunRow'
import type { StreakWeek } from '../useStreakWeek'
import { DailyGoalButton } from './DailyGoalButton'
import { StatFigure, WeekStatTile } from './WeekStatTile'

interface StreakWeekCardProps {
  week: StreakWeek
  onOpenFocus: () => void
  onOpenFreeze: () => void
  /** The afarin for seven lit days in a row. */
  streakReward?: number
  /** The length of the round that lights the flame. */
  flameMinutes: number
}

/** The run, the time of the week, and what keeps the flame alight. */
export function StreakWeekCard({
  week,
  onOpenFocus,
  onOpenFreeze,
  streakReward = 0,
  flameMinutes,
}: StreakWeekCardProps) {
  const { streak, freeze, run, weekMinutes, todayMinutes } = week
  const isAlive = streak > 0
  const isFrozen = freeze.status === 'frozen'
  return (
    <div dir="rtl" className="flex flex-col gap-3.5">
      <div className="grid grid-cols-2 gap-2.5">
        <WeekStatTile
          icon={
            isFrozen ? (
              <IceFlameIcon size={16} tone="on-ice" />
            ) : (
              <EmberFlame size={16} tone={isAlive ? 'ember' : 'cold'} />
            )
          }
          iconTone={isFrozen ? 'bg-grad-ice' : isAlive ? 'bg-ember-quiet' : 'bg-raised text-faint'}
          label="روز پشت‌سرهم"
        >
          <span className="flex items-center justify-between gap-2">
            <StatFigure
              n={toPersianDigits(streak)}
              unit="روز"
              empty={isAlive ? undefined : 'هنوز روشن نشده'}
              tone={isFrozen ? 'text-info' : 'text-ember-text'}
            />
            {isFrozen && (
              <span className="flex h-5.5 shrink-0 items-center rounded-full bg-info-quiet px-2 font-extrabold text-[10.5px] text-info">
                <span className="label-middle">یخ زده</span>
              </span>
            )}
          </span>
        </WeekStatTile>
        <WeekStatTile
          icon={<Icon name="timer" size={15} strokeWidth={2.4} />}
          iconTone="bg-brand-quiet text-brand-text"
          label="زمان مطالعه"
          trailing={<Icon name="chev" size={12} className="shrink-0 rotate-90 text-faint" />}
          onClick={onOpenFocus}
        >
          <StatFigure {...durationFigure(weekMinutes)} empty={weekMinutes ? undefined : 'هنوز نه'} />
        </WeekStatTile>
      </div>
      <StreakRunRow run={run} streak={streak} reward={streakReward} />
      <IceCard freeze={freeze} onOpen={onOpenFreeze} />
      <DailyGoalButton
        minutes={flameMinutes}
        lit={todayMinutes > 0 || run.some(day => day.isToday && day.lit)}
        tone={isFrozen ? 'ice' : isAlive ? 'ember' : 'brand'}
        onOpen={onOpenFocus}
      />
    </div>
  )
}
