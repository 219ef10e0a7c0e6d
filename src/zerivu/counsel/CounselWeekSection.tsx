/*
 * Sums up the student's week: the total, the streak and average, a bar for each day and a closing
 * remark. The figures come from one hook, and the helpers of `weekSummary` derive the average, the
 * bars and the remark from them. Until the week has loaded, the frame and the day labels stand
 * with empty bars, so no zero is shown that may turn out wrong.
 */
import type { CSSProperties } from 'react'
import { formatMinutesLong } from '@/core/format/durations'
import { toPersianDigits } from '@/core/format/persian'
import { useStreakWeek } from '@/study/room/streak/useStreakWeek'
import { EmberFlame } from '@/ui/marks/EmberFlame'
import css from './counselWeek.module.css'
import { weekAverage, weekBars, weekNudge } from './weekSummary'

interface CounselWeekSectionProps {
  disabled: boolean
  onStartToday: () => void
}

export function CounselWeekSection({ disabled, onStartToday }: CounselWeekSectionProps) {
  const week = useStreakWeek(0)
  // Any state other than loading counts as ready, so the section then shows whatever figures the
  // hook holds.
  const isReady = week.server !== 'loading'
  const { days, weekMinutes, todayMinutes, streak } = week
  const average = weekAverage(week)
  const bars = weekBars(days)
  // A week without study gets words instead of a zero. The average is left out then too, and the
  // streak shows only if it is above zero.
  const total = weekMinutes > 0 ? formatMinutesLong(weekMinutes) : 'هنوز هیچی'
  return (
    <section aria-label="مطالعهٔ این هفته" className="rounded-vm-xl bg-surf p-4 shadow-vm-card">
      <div className="flex items-start justify-between gap-3">
        <p>
          <span className="block text-[12px] text-faint">این هفته خوندی</span>
          <b className="font-black text-[17px]">{isReady ? total : '…'}</b>
        </p>
        {isReady && (streak > 0 || weekMinutes > 0) && (
          <p className="flex flex-col items-end gap-1 text-[11.5px] text-mut">
            {streak > 0 && (
              <span className="flex items-center gap-1 rounded-full bg-ember-quiet px-2 py-0.5 font-extrabold text-ember-text">
                <EmberFlame size={14} />
                {toPersianDigits(streak)} روز پشت‌سرهم
              </span>
            )}
            {weekMinutes > 0 && (
              <span>{toPersianDigits(`${average.studied} از ${average.past} روز، روزی ${average.minutes} دقیقه`)}</span>
            )}
          </p>
        )}
      </div>
      <div className={css.days}>
        {days.map((day, index) => {
          // Bars and days are matched by their index, so `weekBars` has to keep the order and give
          // one value per day. A bar above zero has its rounded minutes over it, for example 43
          // for 42.6. With an empty bar, today gets its name there and the other days get nothing.
          const fill = isReady ? bars[index]! : 0
          return (
            <div
              key={day.label}
              className={css.day}
              data-today={day.isToday || undefined}
              data-future={day.isFuture || undefined}
            >
              <span className={css.minutes}>
                {fill > 0 ? toPersianDigits(Math.round(day.minutes)) : day.isToday && 'امروز'}
              </span>
              <span className={css.track}>
                <span className={css.fill} style={{ '--fill': fill } as CSSProperties} />
              </span>
              <span className={css.label}>{day.label}</span>
            </div>
          )
        })}
      </div>
      {isReady && (
        <p className="mt-2.5 text-[12.5px] text-mut leading-[1.8]">
          {weekNudge(week)}{' '}
          {todayMinutes === 0 && (
            <button
              type="button"
              data-final
              disabled={disabled}
              onClick={onStartToday}
              className="-my-2 py-2 font-extrabold text-ember-text disabled:opacity-50"
            >
              برنامهٔ امروز
            </button>
          )}
        </p>
      )}
    </section>
  )
}
