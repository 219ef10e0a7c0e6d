import { toPersianDigits } from '@/core/format/persian'
import { Icon } from '@/ui/icons/Icon'
import { ProgressBar } from '@/ui/indicators/ProgressBar'
import { mergeClassNames } from '@/ui/mergeClassNames'
import type { LeagueState } from '../../data/records/room'
import { LeagueRankStrip } from './LeagueRankStrip'
import { type LeagueProgress, leagueStatusText } from './leagueProgress'
import { leagueZoneChips } from './leagueZoneChips'

interface LeagueSelfCardProps {
  league: LeagueState
  progress: LeagueProgress
  /** The league above, or null in the highest one. */
  next: string | null
  /** The time left in this week. */
  left: string
}

/** The student's own place this week, and what is still missing. */
export function LeagueSelfCard({ league, progress, next, left }: LeagueSelfCardProps) {
  const { rank, size, earned, heading, zone } = progress
  const { promote, demote, self_score, next_bar, keep_bar } = league
  const { label, icon, rgb, chip, text } = leagueZoneChips[heading]
  return (
    <section
      aria-label="وضعیت تو"
      className="flex flex-col gap-4 rounded-vm-xl bg-raised p-4 inset-ring inset-ring-line-strong"
      style={{ backgroundImage: `radial-gradient(ellipse 90% 70% at 100% 0%, rgb(${rgb} / 12%), transparent)` }}
    >
      <div className="flex items-end justify-between gap-3">
        <div className="min-w-0">
          <p className="font-bold text-[11.5px] text-faint">جای تو این هفته</p>
          <p className="whitespace-nowrap font-bold text-[13px] text-mut">
            <b className="font-black text-[26px] text-ink leading-tight">نفر {toPersianDigits(rank)}</b>
            {` از ${toPersianDigits(size)}`}
          </p>
        </div>
        <div className="flex shrink-0 flex-col items-end gap-1">
          <span
            className={mergeClassNames('whitespace-nowrap rounded-full px-2.5 py-1 font-extrabold text-[11px]', chip)}
          >
            {label}
          </span>
          <p className="font-bold text-[12px] text-mut">
            <b className="font-black text-[18px] text-ink tabular-nums">{toPersianDigits(self_score)}</b> آفرین
          </p>
        </div>
      </div>
      {size > 1 && (
        <LeagueRankStrip
          size={size}
          up={Math.min(promote, size)}
          down={Math.min(demote, size)}
          rank={rank}
          zone={zone}
        />
      )}
      <BarBox earned={earned} nextBar={next_bar} keepBar={keep_bar} next={next} />
      <p
        className={mergeClassNames(
          'flex items-start gap-2.5 rounded-vm-lg p-3 font-bold text-[13px] leading-relaxed',
          text,
        )}
        style={{ background: `rgb(${rgb} / 10%)` }}
      >
        <Icon name={icon} size={17} className="mt-0.5 shrink-0" />
        <span className="min-w-0 text-pretty">{leagueStatusText(progress, next)}</span>
      </p>
      <p className="flex items-center gap-1.5 text-[12px] text-faint">
        <Icon name="clock" size={13} />
        {left} تا پایان هفته (جمعه نیمه‌شب)
      </p>
    </section>
  )
}

interface BarBoxProps {
  earned: number
  /** The least with which one goes up. */
  nextBar: number | null
  /** The least with which one stays. */
  keepBar: number | null
  next: string | null
}

/** How far the student is from the afarin that staying needs or, once that is reached, going up. */
function BarBox({ earned, nextBar, keepBar, next }: BarBoxProps) {
  const isKeeping = keepBar !== null && earned < keepBar
  const bar = isKeeping ? keepBar : next && nextBar
  if (!bar) return null
  const isReached = earned >= bar
  const total = toPersianDigits(bar)
  return (
    <div className="flex flex-col gap-2 rounded-vm-lg bg-sunk p-3">
      <p className="flex items-baseline justify-between gap-3 text-[12.5px] text-mut">
        <span className="min-w-0 truncate font-bold">{isKeeping ? 'حد ماندن تو این لیگ' : `حد نصاب لیگ ${next}`}</span>
        <span className="shrink-0">
          <b className="font-black text-[15px] text-ink">{toPersianDigits(Math.min(earned, bar))}</b>
          {` از ${total} آفرین`}
        </span>
      </p>
      <ProgressBar
        value={earned / bar}
        height={8}
        color={isReached ? 'var(--vm-grad-brand)' : 'var(--vm-grad-gold)'}
        label={`${toPersianDigits(earned)} از ${total} آفرین`}
      />
      <p
        className={mergeClassNames(
          'font-bold text-[12px]',
          isReached ? 'text-brand-text' : isKeeping ? 'text-ember-text' : 'text-gold-text',
        )}
      >
        {isReached ? '✓ به حدش رسیدی' : `${toPersianDigits(bar - earned)} آفرین دیگه مونده`}
      </p>
    </div>
  )
}
