/*
 * Shows a run of days as a row of circles joined by links. buildRunRow turns the days, the streak
 * and whether there is a reward into columns, and each column's look then decides its circle, link
 * colour and label. What is drawn is hidden from screen readers, which get one sentence for each
 * day from describeDay instead. A change to a look therefore has to be made in both the drawing
 * and the sentence.
 */
import { formatMinutesLong } from '@/core/format/durations'
import { toPersianDigits } from '@/core/format/persian'
import { AfarinCoin } from '@/ui/brand/AfarinCoin'
import { EmberFlame } from '@/ui/marks/EmberFlame'
import { IceFlameIcon } from '@/ui/marks/IceFlameIcon'
import { mergeClassNames } from '@/ui/mergeClassNames'
import type { RunDay } from './useStreakWeek'
import { RunLink } from './week/RunLink'
import { buildRunRow, isLitDay, type RunColumn, type RunDayLook } from './week/runRow'

interface StreakRunRowProps {
  /** Seven days. */
  run: readonly RunDay[]
  /** Lit days in the current run. */
  streak: number
  /** The afarin for seven lit days in a row; 0 marks no day as rewarded. */
  reward: number
}

/** Seven days of a run as flames, with links between the days that belong together. */
export function StreakRunRow({ run, streak, reward }: StreakRunRowProps) {
  // The grid has seven fixed columns, so a longer run would wrap onto a second line. Future days
  // are faded, except the rewarded one, which stays at full strength.
  return (
    <ol dir="rtl" aria-label="شعلهٔ روزهای پشت‌سرهم" className="grid grid-cols-7">
      {buildRunRow(run, streak, reward > 0).map(column => (
        <li
          key={column.day.day}
          className={mergeClassNames(
            'flex min-w-0 flex-col items-center gap-1.5',
            column.day.isFuture && !column.isReward && 'opacity-50',
          )}
        >
          <span className="sr-only">{describeDay(column, reward)}</span>
          <span aria-hidden className="relative grid h-10 w-full place-items-center">
            <RunLink side="start" link={column.startLink} own={column.look === 'frozen' ? 'ice' : 'ember'} />
            <RunLink side="end" link={column.endLink} own={column.look === 'frozen' ? 'ice' : 'ember'} />
            <DayCircle column={column} />
          </span>
          <DayLabel column={column} reward={reward} />
        </li>
      ))}
    </ol>
  )
}

/**
 * The waiting look has no border colour here, because DayCircle picks it by `waitsOnIce`. The
 * quiet look is empty, as its small dot is all that shows.
 */
const circles: Record<RunDayLook, string> = {
  lit: 'bg-grad-ember',
  frozen: 'bg-grad-ice',
  reward: 'border-2 border-gold/70 border-dashed bg-gold-quiet',
  waiting: 'border-2 border-dashed bg-surf',
  quiet: '',
}

/**
 * The first shadow lies on top of the second. It covers the inner 2.5px in the surface colour,
 * which leaves a gap and then a 2px ring out to 4.5px.
 */
const todayRing = '0 0 0 2.5px var(--vm-surf), 0 0 0 4.5px var(--vm-brand-mark)'
const glows: Partial<Record<RunDayLook, string>> = { lit: 'var(--vm-shadow-ember)', frozen: 'var(--vm-shadow-ice)' }

/**
 * Today's ring and the look's glow are joined into one shadow list, so a lit today has both; with
 * neither, no shadow is set. A reward still to be earned fills the circle with the coin, while a
 * lit day that earned it keeps its flame and gets a small coin in the corner.
 */
function DayCircle({ column: { day, look, isReward, waitsOnIce } }: { column: RunColumn }) {
  return (
    <span
      className={mergeClassNames(
        'relative grid size-9 place-items-center rounded-full',
        circles[look],
        look === 'waiting' &&
          (waitsOnIce ? 'border-[rgb(79_184_240/70%)] text-info' : 'border-ember/60 text-ember-text'),
      )}
      style={{ boxShadow: [day.isToday && todayRing, glows[look]].filter(Boolean).join(', ') || undefined }}
    >
      {look === 'lit' && <EmberFlame size={18} tone="on-ember" />}
      {look === 'frozen' && <IceFlameIcon size={19} tone="on-ice" />}
      {look === 'reward' && <AfarinCoin size={22} shine />}
      {look === 'waiting' && <EmberFlame size={16} tone="cold" />}
      {look === 'quiet' && <span className="size-1.5 rounded-full bg-faint/40" />}
      {look === 'lit' && isReward && <AfarinCoin size={15} className="absolute -end-1 -top-1" />}
    </span>
  )
}

/**
 * Being today wins over the reward, and the reward over the look. A rewarded today is thus
 * labelled as today without its amount, which only the circle and the spoken sentence then tell.
 */
function DayLabel({ column: { day, look, isReward }, reward }: { column: RunColumn; reward: number }) {
  const color = day.isToday
    ? 'text-brand-text'
    : isReward
      ? 'text-gold-text'
      : look === 'frozen'
        ? 'text-info'
        : look === 'lit'
          ? 'text-mut'
          : 'text-faint'
  return (
    <span aria-hidden className={mergeClassNames('font-bold text-[10.5px]', color)}>
      {day.isToday ? 'امروز' : isReward ? <bdi dir="ltr">+{toPersianDigits(reward)}</bdi> : day.label}
    </span>
  )
}

/**
 * Joins the day's name, what was studied and, on a rewarded day, the prize. Unlike the visible
 * label, it names the prize for today as well.
 */
function describeDay({ day, look, isReward }: RunColumn, reward: number) {
  const name = day.isToday ? 'امروز' : day.label
  const prize = isReward ? `، جایزهٔ ${toPersianDigits(reward)} آفرین` : ''
  return `${name}: ${describeStudy(day, look)}${prize}`
}

/**
 * Being lit is checked first, so the minutes win over any other look. The reward, waiting and
 * quiet looks share the last line, where only `isFuture` tells them apart.
 */
function describeStudy(day: RunDay, look: RunDayLook) {
  // A lit day with 0 minutes has no length to tell, so it says only that the student studied.
  if (isLitDay(day)) return day.minutes > 0 ? formatMinutesLong(day.minutes) : 'خوندی'
  if (look === 'frozen') return 'نخوندی، یخ نگهش داشت'
  return day.isFuture ? 'هنوز نیومده' : 'نخوندی'
}
