/*
 * Shows the student's league and where it lies on the way through all of them. LeagueHeader sets
 * the name, badge and subtitle over a glow in the tier's colour, and hands the tiers to TierPath.
 * That makes a column for each stop and compares its index with the current one to choose the
 * ring, colour and caption. An index counts columns from 0 while a tier counts from newcomerTier,
 * and names, colours and bars are looked up by tier, so the two must not be mixed up.
 */
import type { CSSProperties } from 'react'
import { toPersianDigits } from '@/core/format/persian'
import { KindIcon } from '@/ui/icons/KindIcon'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { leagueTierName, leagueTierPalette, newcomerTier } from '../data/leagueTiers'
import { LeagueTierBadge } from './LeagueTierBadge'
import { leagueTierCount } from './leagueProgress'

interface LeagueHeaderProps {
  /**
   * May be newcomerTier, which is the first stop of the path.
   */
  tier: number
  tiers: readonly string[]
  /** The afarin with which one reaches each tier, by tier. */
  bars: readonly number[]
  subtitle: string
}

/** The league's name, and the way from the newcomers to the highest league. */
export function LeagueHeader({ tier, tiers, bars, subtitle }: LeagueHeaderProps) {
  const name = leagueTierName(tier, tiers)
  return (
    <section
      aria-label={`لیگ ${name}`}
      className="flex flex-col gap-4 rounded-vm-xl bg-raised p-4 inset-ring inset-ring-line-strong"
      style={{
        backgroundImage: `radial-gradient(ellipse 100% 60% at 50% 0%, rgb(${leagueTierPalette(tier).rgb} / 22%), transparent)`,
      }}
    >
      <div className="flex items-center gap-3.5">
        <LeagueTierBadge tier={tier} size={56} className="shrink-0" />
        <div className="min-w-0 flex-1">
          <p className="font-bold text-[11.5px] text-faint">لیگ هفتگی</p>
          <h2 className="truncate font-black text-[20px] text-ink">لیگ {name}</h2>
          <p className="text-pretty text-[12.5px] text-mut">{subtitle}</p>
        </div>
      </div>
      <TierPath tier={tier} tiers={tiers} bars={bars} />
    </section>
  )
}

/**
 * Lengths along the track are counted in gaps between stops, not in columns. With 6 stops there
 * are 5 gaps, so a student at index 2 has 2/5 or 40% of the track filled, and the dotted part
 * covers the next 20%.
 */
function TierPath({ tier, tiers, bars }: Omit<LeagueHeaderProps, 'subtitle'>) {
  // There is one stop more than leagueTierCount gives, because the newcomers come first. Adding
  // newcomerTier turns an index into a tier, so index 0 is newcomerTier itself and the tiers go up
  // by one from there.
  const stops = Array.from({ length: leagueTierCount({ tiers }) + 1 }, (_, index) => index + newcomerTier)
  // This is -1 for a tier that isn't on the path. Math.max then keeps the filled part at 0%
  // instead of a negative width, no stop is marked as current, and the first one counts as the
  // next.
  const current = stops.indexOf(tier)
  // The number of gaps, by which the widths are divided. At the last stop the track is filled to
  // 100% and the dotted part is left out, since no stop follows.
  const last = stops.length - 1
  // `--stops` brings the number of columns into the track's inset. With 5 stops a column is 20%
  // wide, so half a column, 50% / 5 = 10%, is left free on each side.
  return (
    <div className="flex flex-col gap-2.5">
      <p className="font-bold text-[11.5px] text-faint">مسیر لیگ‌ها</p>
      <ol
        className="relative grid"
        style={
          { gridTemplateColumns: `repeat(${stops.length}, minmax(0, 1fr))`, '--stops': stops.length } as CSSProperties
        }
      >
        {/* The track joins the centres of the first and the last column. */}
        <li
          aria-hidden
          className="absolute inset-x-[calc(50%/var(--stops))] top-4.75 h-0.5 rounded-full bg-line-strong"
        >
          <span
            className="absolute inset-y-0 start-0 rounded-full bg-brand-mark"
            style={{ width: `${(100 * Math.max(0, current)) / last}%` }}
          />
          {current < last && (
            <span
              className="absolute inset-y-0 border-brand-mark border-t-2 border-dotted bg-raised"
              style={{ insetInlineStart: `${(100 * Math.max(0, current)) / last}%`, width: `${100 / last}%` }}
            />
          )}
        </li>
        {stops.map((stop, index) => (
          <li key={stop} className="relative flex min-w-0 flex-col items-center text-center">
            <TierStop
              tier={stop}
              state={
                index === current ? 'current' : index < current ? 'passed' : index === current + 1 ? 'next' : 'later'
              }
            />
            <span
              className={mergeClassNames(
                'mt-1.5 w-full truncate font-extrabold text-[11px]',
                index === current ? 'text-brand-text' : index > current + 1 ? 'text-faint' : 'text-ink',
              )}
            >
              {stop === newcomerTier ? 'تازه‌وارد' : leagueTierName(stop, tiers)}
            </span>
            <span
              className={mergeClassNames(
                'font-bold text-[10.5px]',
                index === current ? 'text-brand-text' : 'text-faint',
              )}
            >
              {index === current ? 'اینجایی' : describeStop(stop, bars)}
            </span>
          </li>
        ))}
      </ol>
      {bars.length > 1 && (
        <p className="text-pretty text-[11px] text-faint leading-relaxed">
          عددِ زیر هر لیگ: آفرینی که تو یه هفته برای رسیدن بهش لازمه
        </p>
      )}
    </div>
  )
}

/**
 * The caption of a stop other than the current one. A stop with a bar shows it as a number, and
 * one without gets words, which differ between the newcomers and the rest.
 */
function describeStop(tier: number, bars: readonly number[]) {
  // The check keeps a tier of 0 or below from being used as an index, and a tier past the end of
  // the list counts as 0. With bars of [0, 50, 120], tier 2 gives 120+ in Persian digits, while
  // tier 3 gets words.
  const bar = tier > 0 ? (bars[tier] ?? 0) : 0
  if (bar > 0) return `${toPersianDigits(bar)}+`
  return tier === newcomerTier ? 'هفتهٔ اول' : 'بعدش'
}

/**
 * The outline of a stop by its state. The keys also make up the type of TierStop's `state`, so a
 * new state needs a look here before it can be used.
 */
const stopLooks = {
  current: 'ring-2 ring-brand-mark shadow-[0_0_14px_rgb(var(--vm-brand-text-rgb)/45%)]',
  next: 'outline-[1.5px] outline-brand-mark outline-dashed -outline-offset-1',
  passed: 'ring-[1.5px] ring-brand-mark',
  later: 'ring-1 ring-line-strong',
}

/**
 * A later stop has a grey icon, while the next one already shows its tier's colour. The current
 * icon is larger, 24 against 19, but the disc around it keeps its size, so the captions below stay
 * in line.
 */
const TierStop = ({ tier, state }: { tier: number; state: keyof typeof stopLooks }) => (
  <span className={mergeClassNames('grid size-10 place-items-center rounded-full bg-[#171E27]', stopLooks[state])}>
    <KindIcon
      name="league"
      color={state === 'later' ? '#5B6673' : leagueTierPalette(tier).tone}
      size={state === 'current' ? 24 : 19}
    />
  </span>
)
