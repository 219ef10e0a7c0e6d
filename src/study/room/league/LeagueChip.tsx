/*
 * Sums up the league on one card: its name, the student's standing and the time left. Everything
 * is worked out from the league and `now` while rendering, so the card holds no state of its own.
 * A student who hasn't joined has no progress, and reads how they get in instead of a rank.
 */
import { toPersianDigits } from '@/core/format/persian'
import { Icon } from '@/ui/icons/Icon'
import { CompetitionBadge } from '@/ui/marks/CompetitionBadge'
import { FeatureCard } from '@/ui/surfaces/FeatureCard'
import type { LeagueState } from '../../data/records/room'
import { leagueDisplayTier, leagueTierColors, leagueTierName, leagueTierPalette } from '../data/leagueTiers'
import { leagueProgress, leagueStatusText, nextTierName, roughTimeLeftText } from './leagueProgress'
import { leagueZoneChips } from './leagueZoneChips'

interface LeagueChipProps {
  league: LeagueState
  /**
   * The moment from which the time left is counted. The card has no clock, so that text moves on
   * only when the caller renders it with a newer value.
   */
  now: number
  onOpen: () => void
}

/** The card that opens the league. */
export function LeagueChip({ league, now, onOpen }: LeagueChipProps) {
  // The name, the tone and the badge's colours all start from this one tier, so they can't show
  // different leagues.
  const tier = leagueDisplayTier(league)
  const name = leagueTierName(tier, league.tiers)
  // Null stands for a student who isn't in the league. It leaves out the rank, while the time left
  // is shown either way. The subtitle then depends on starts_at: with one it announces the
  // newcomers' league, and without one it says that the first afarin of the week gets the student
  // in.
  const progress = league.joined ? leagueProgress(league.items, league) : null
  // The rank comes from the progress but the total from league.size, not from the number of items
  // in the list.
  return (
    <FeatureCard
      tone={leagueTierPalette(tier).tone}
      tile={<CompetitionBadge name="league" colors={leagueTierColors(tier)} />}
      title={`لیگ ${name}`}
      label={`لیگ ${name}، باز کردن جدول لیگ`}
      subtitle={
        progress ? (
          <span className={leagueZoneChips[progress.heading].text}>
            {leagueStatusText(progress, nextTierName(league), true)}
          </span>
        ) : league.starts_at ? (
          'لیگ تازه‌واردهات از شنبه شروع می‌شه'
        ) : (
          'با اولین آفرین این هفته وارد لیگ می‌شی'
        )
      }
      trailing={
        <span className="flex shrink-0 flex-col items-end gap-0.5 text-faint">
          {progress && (
            <span className="whitespace-nowrap font-bold text-[11px]">
              <b className="font-black text-[20px] text-ink leading-none">{toPersianDigits(progress.rank)}</b>
              {` از ${toPersianDigits(league.size)}`}
            </span>
          )}
          <span className="flex items-center gap-1 whitespace-nowrap font-bold text-[11px]">
            <Icon name="clock" size={12} />
            {roughTimeLeftText(league.ends_at, now)} مونده
          </span>
        </span>
      }
      onClick={onOpen}
    />
  )
}
