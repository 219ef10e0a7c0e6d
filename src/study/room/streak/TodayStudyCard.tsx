import type { CSSProperties, ReactNode } from 'react'
import { durationFigure, studyTimeValue } from '@/core/format/durations'
import { toPersianDigits } from '@/core/format/persian'
import { Icon } from '@/ui/icons/Icon'
import { ProgressBar } from '@/ui/indicators/ProgressBar'
import { Skeleton } from '@/ui/indicators/Skeleton'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { shownTimer, useStudyStore } from '../../data/store/studyStore'
import { FlameBadge } from './FlameBadge'
import { streakBackdrops } from './streakDays'
import type { FlameView } from './streakFlame'
import { type TodayStudyFigures, useTodayStudyFigures } from './useTodayStudyFigures'

/** Today's minutes, the way to the day's goal, and the flame: above the timer. */
export function TodayStudy({ focusSeconds }: { focusSeconds: number }) {
  return <TodayStudyCard study={useTodayStudyFigures(focusSeconds)} />
}

export function TodayStudyCard({ study }: { study: TodayStudyFigures }) {
  const { state, minutes, goal, flame } = study
  const isLoading = state === 'loading'
  return (
    <section
      aria-label="مطالعهٔ امروز"
      aria-busy={isLoading}
      className="flex flex-col gap-2.5 rounded-vm-xl bg-surf p-3.5 shadow-vm-card"
      style={{ backgroundImage: streakBackdrops[flame.state] }}
    >
      <div className="flex h-11 items-center gap-3">
        <FlameBadge state={flame.state} size="sm" />
        <div className="min-w-0 flex-1">
          <p className="font-bold text-[11px] text-faint">مطالعهٔ امروز</p>
          {isLoading ? <Skeleton rounded="full" className="mt-1 h-5 w-24" /> : <TodayMinutesFigure minutes={minutes} />}
        </div>
        {isLoading ? <Skeleton rounded="full" className="h-7 w-24" /> : <StreakChip flame={flame} />}
      </div>
      <ProgressBar value={isLoading || !goal ? 0 : minutes / goal.minutes} label="تا هدف امروز" />
      <footer className="flex h-4.5 items-center justify-between gap-3 text-[11px] text-faint">
        {isLoading ? <Skeleton rounded="full" className="h-3 w-28" /> : <GoalLine study={study} />}
      </footer>
    </section>
  )
}

/** As ۲:۰۵ ساعت, or in minutes under an hour. */
function TodayMinutesFigure({ minutes }: { minutes: number }) {
  if (minutes <= 0) return <FirstRoundState />
  const { value, unit } = studyTimeValue(60 * minutes)
  return (
    <p className="flex items-baseline gap-1.5 leading-tight">
      <span className="font-black text-[24px] text-ink">{value}</span>
      <span className="font-bold text-[12px] text-mut">{unit}</span>
    </p>
  )
}

/** A round counts for the day only once it has ended, so until then the timer says whether she has started. */
function FirstRoundState() {
  const { phase, status } = useStudyStore(shownTimer)
  const isStarted = phase === 'focus' && status !== 'idle'
  return (
    <p className="truncate font-bold text-[18px] text-mut leading-snug">
      {isStarted ? (status === 'paused' ? 'مکث کردی' : 'الان داری می‌خونی') : 'هنوز شروع نکردی'}
    </p>
  )
}

const chipLooks: Record<FlameView['state'], { className: string; color: string }> = {
  lit: { className: 'text-ember-text', color: '255 138 61' },
  frozen: { className: 'text-info', color: 'var(--vm-info-rgb)' },
  unlit: { className: 'text-mut', color: 'var(--vm-ink-rgb)' },
  pending: { className: 'text-mut', color: 'var(--vm-ink-rgb)' },
}

function StreakChip({ flame: { state, days, pill } }: { flame: FlameView }) {
  const { className, color } = chipLooks[state]
  return (
    <span
      className={mergeClassNames(
        'flex h-7 shrink-0 items-center gap-1 rounded-full bg-[rgb(var(--chip)/12%)] px-2.5 font-bold text-[11.5px] inset-ring inset-ring-[rgb(var(--chip)/20%)]',
        className,
      )}
      style={{ '--chip': color } as CSSProperties}
    >
      {days === null ? (
        <span className="label-middle">{pill}</span>
      ) : (
        <>
          <span className="label-middle font-black text-[14px]">{toPersianDigits(days)}</span>
          <span className="label-middle">روز پشت‌سرهم</span>
        </>
      )}
    </span>
  )
}

/** What is left of the goal at the start, the goal itself at the end. */
function GoalLine({ study: { state, minutes, goal } }: { study: TodayStudyFigures }) {
  if (state === 'device') {
    return (
      <Words>
        <Icon name="cloudoff" size={12} />
        فقط همین دستگاه
      </Words>
    )
  }
  if (!goal) return minutes > 0 ? null : <span className="text-mut">اولین دور امروز؟</span>
  if (minutes <= 0) {
    return (
      <Words>
        هدف
        <DurationText minutes={goal.minutes} />
      </Words>
    )
  }
  return (
    <>
      {minutes >= goal.minutes ? (
        <Words className="font-bold text-brand-text">
          <Icon name="check" size={13} strokeWidth={3} />
          هدفت رو زدی
        </Words>
      ) : (
        <Words>
          <DurationText minutes={goal.minutes - minutes} />
          تا هدف
        </Words>
      )}
      <Words>
        {goal.source === 'plan' ? 'برنامهٔ امروز' : 'هدف'}
        <DurationText minutes={goal.minutes} />
      </Words>
    </>
  )
}

const Words = ({ className, children }: { className?: string; children: ReactNode }) => (
  <span className={mergeClassNames('flex items-center gap-1', className)}>{children}</span>
)

function DurationText({ minutes }: { minutes: number }) {
  const { n, unit } = durationFigure(minutes)
  return (
    <span>
      <b className="font-extrabold text-mut">{n}</b> {unit}
    </span>
  )
}
