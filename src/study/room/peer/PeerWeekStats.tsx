/*
 * Sums up a person's last seven days from their card: the streak, the time studied, today's time
 * and their place in the weekly league. `peerWeek` works out the run of days, the minutes and the
 * streak, which the tiles and the streak row share, so they agree with each other. Each figure has
 * words to stand in for it when it is zero or missing. The league is left out altogether for
 * somebody without a tier.
 */
import type { ReactNode } from 'react'
import { studyTimeValue } from '@/core/format/durations'
import { toPersianDigits } from '@/core/format/persian'
import { Icon } from '@/ui/icons/Icon'
import { EmberFlame } from '@/ui/marks/EmberFlame'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { Card } from '@/ui/surfaces/Card'
import { leagueTierName, newcomerTier } from '../data/leagueTiers'
import type { RoomCard } from '../data/roomCard'
import { LeagueTierBadge } from '../league/LeagueTierBadge'
import { StreakRunRow } from '../streak/StreakRunRow'
import { peerWeek } from './peerWeek'

/** A person's last seven days, and their league. */
export function PeerWeekStats({ card }: { card: RoomCard }) {
  const { run, minutes, streak } = peerWeek(card)
  // `studyTimeValue` is given seconds in both calls. The week comes in minutes and is converted,
  // so 45 minutes become 2700, while today's figure is already in seconds.
  const weekTime = studyTimeValue(minutes * 60)
  const today = studyTimeValue(card.today_seconds)
  return (
    <Card tone="raised" role="group" aria-label="این هفته" className="flex flex-col gap-3.5">
      <h3 className="font-black text-[15px] text-ink">این هفته</h3>
      <div className="grid grid-cols-2 gap-2">
        <PeerStatTile
          icon={<EmberFlame size={20} tone={streak > 0 ? 'ember' : 'cold'} />}
          isWarm={streak > 0}
          label="روز پشت‌سرهم"
          value={
            streak > 0 ? (
              <PeerStatValue value={toPersianDigits(streak)} unit="روز" className="text-ember-text" />
            ) : (
              'هنوز روشن نشده'
            )
          }
        />
        <PeerStatTile
          icon={<Icon name="timer" size={19} />}
          label="۷ روز اخیر"
          value={minutes > 0 ? <PeerStatValue {...weekTime} /> : 'هنوز نه'}
        />
      </div>
      <StreakRunRow run={run} streak={streak} reward={0} />
      <p className="text-center text-[12.5px] text-mut">
        {card.today_seconds > 0 ? (
          <>
            امروز <b className="font-extrabold text-ink">{today.value}</b> {today.unit} خونده
          </>
        ) : (
          'امروز هنوز نخونده'
        )}
      </p>
      {card.league_tier !== null && <LeagueRow card={card} tier={card.league_tier} />}
    </Card>
  )
}

/**
 * Drawn when the tier isn't null, so tier 0 gets a row like the others. The tier is passed
 * separately because the caller has already ruled out null, which the field on `card` doesn't
 * express.
 */
function LeagueRow({ card, tier }: { card: RoomCard; tier: number }) {
  const { league_newcomer, league_rank, league_size } = card
  // A newcomer is shown under the newcomer tier, whatever tier the card carries; the badge and the
  // name both use this value, so they can't disagree.
  const shownTier = league_newcomer ? newcomerTier : tier
  return (
    <div className="flex items-center gap-3 border-line border-t pt-3.5">
      <LeagueTierBadge tier={shownTier} size={34} className="shrink-0" />
      <p className="min-w-0 flex-1">
        <span className="block truncate font-extrabold text-[13.5px] text-ink">لیگ {leagueTierName(shownTier)}</span>
        <span className="block text-[11.5px] text-faint">لیگ هفتگی</span>
      </p>
      <span className="shrink-0 font-bold text-[12px] text-mut">
        {league_rank !== null && league_size !== null
          ? `نفر ${toPersianDigits(league_rank)} از ${toPersianDigits(league_size)}`
          : 'این هفته هنوز وارد نشده'}
      </span>
    </div>
  )
}

interface PeerStatTileProps {
  /**
   * Any content for the disc; the tile hides it from screen readers, so the label and value have
   * to say everything.
   */
  icon: ReactNode
  /** Tints the icon's disc in the flame's colour. */
  isWarm?: boolean
  label: string
  /**
   * A plain string keeps the tile's small faint style, which suits texts such as "not yet";
   * `PeerStatValue` brings its own size and colour.
   */
  value: ReactNode
}

/**
 * The label comes first in the markup, as a description list requires, and the reversed column
 * puts the value above it on the screen.
 */
const PeerStatTile = ({ icon, isWarm, label, value }: PeerStatTileProps) => (
  <div className="flex min-w-0 items-center gap-2 rounded-vm-lg bg-sunk px-2 py-2.5">
    <span
      aria-hidden
      className={mergeClassNames(
        'grid size-8 shrink-0 place-items-center rounded-full text-mut',
        isWarm ? 'bg-ember-quiet' : 'bg-hover',
      )}
    >
      {icon}
    </span>
    <dl className="flex min-w-0 flex-col-reverse">
      <dt className="truncate text-[11px] text-faint">{label}</dt>
      <dd className="truncate font-bold text-[12px] text-faint">{value}</dd>
    </dl>
  </div>
)

/**
 * The number sits in a `bdi`, so its direction is worked out apart from the right-to-left text
 * around it. `className` replaces the default ink colour, as the streak does to appear in the
 * flame's colour.
 */
const PeerStatValue = ({
  value,
  unit,
  className = 'text-ink',
}: {
  value: string
  unit: string
  className?: string
}) => (
  <span className={className}>
    <bdi className="font-black text-[17px] tabular-nums">{value}</bdi> <span className="text-[11px]">{unit}</span>
  </span>
)
