import { toPersianDigits } from '@/core/format/persian'
import { minuteMs } from '@/core/time/durations'
import type { LeagueEntry, LeagueState } from '../../data/records/room'
import { afarinText, defaultTierNames, type LeagueZone, leagueTierName, leagueZone } from '../data/leagueTiers'

// Where the student stands in the league of this week, and what they are told about it.

export type LeagueHeading = 'up' | 'stay' | 'down' | 'bronze'

export interface LeagueProgress {
  rank: number
  size: number
  zone: LeagueZone
  /** Afarin earned this week. */
  earned: number
  /** Afarin to the places that go up, or null when there is no such distance. */
  toUp: number | null
  /** Afarin ahead of the first one who doesn't go up. */
  lead: number | null
  /** Afarin missing to the least with which one goes up, or null without such a bar. */
  toBar: number | null
  /** Afarin missing to the least with which one stays. */
  toKeep: number | null
  heading: LeagueHeading
}

/** Returns null while the student has no place. `items` are the league's members, in their order. */
export function leagueProgress(items: readonly LeagueEntry[], league: LeagueState): LeagueProgress | null {
  const { self_rank: rank, self_score, size, promote, newcomer, newcomer_start, next_bar, keep_bar } = league
  if (rank === null) return null
  const zone = leagueZone(rank, size, league)
  const earned = Math.max(0, self_score - (newcomer ? newcomer_start : 0))
  const rivals = items.filter(item => !item.is_self)
  // When several share the last place that goes up, nobody may have exactly that rank.
  const lastUp = rivals.find(rival => rival.rank === promote) ?? rivals.findLast(rival => rival.rank <= promote)
  const firstOutside = rivals.find(rival => rival.rank === promote + 1)
  const missing = (bar: number | null) => (bar === null ? null : Math.max(0, bar - earned))
  const standing: Omit<LeagueProgress, 'heading'> = {
    rank,
    size,
    zone,
    earned,
    toUp: promote > 0 && zone !== 'up' && lastUp ? Math.max(1, lastUp.score - self_score + 1) : null,
    lead: zone === 'up' && firstOutside ? Math.max(0, self_score - firstOutside.score) : null,
    toBar: missing(next_bar),
    toKeep: missing(keep_bar),
  }
  return { ...standing, heading: newcomer ? 'bronze' : headingOf(standing) }
}

function headingOf({ zone, toBar, toKeep }: Pick<LeagueProgress, 'zone' | 'toBar' | 'toKeep'>): LeagueHeading {
  if (zone === 'up' && toBar === 0) return 'up'
  return zone === 'down' || (toKeep ?? 0) > 0 ? 'down' : 'stay'
}

export const leagueTierCount = ({ tiers }: { tiers: readonly string[] }) => tiers.length || defaultTierNames.length

/** Returns the name of the league above, or null in the highest one. */
export function nextTierName(league: Pick<LeagueState, 'tier' | 'newcomer' | 'tiers'>) {
  const next = league.newcomer ? 0 : league.tier + 1
  return next < leagueTierCount(league) ? leagueTierName(next, league.tiers) : null
}

/** Says what the student's place means and what would change it. The short text is for a single line. */
export function leagueStatusText(progress: LeagueProgress, next: string | null, short = false) {
  const { heading, zone, toKeep, toBar, lead, toUp } = progress
  const pick = (full: string, brief = full) => (short ? brief : full)
  if (heading === 'bronze') {
    return pick('شنبه همه می‌رن لیگ برنزی؛ سه نفر اول جایزه می‌گیرن', 'شنبه همه می‌رن لیگ برنزی')
  }
  if (toKeep) {
    const rest = afarinText(toKeep)
    return pick(`${rest} دیگه بگیری، تو این لیگ می‌مونی`, `${rest} تا موندن تو این لیگ`)
  }
  if (zone === 'down') {
    return pick('منطقهٔ سقوط؛ با یه کم آفرین بیشتر می‌ری بالاتر', 'منطقهٔ سقوط؛ آفرین بیشتر بگیر')
  }
  if (!next) return pick('بالاترین لیگی؛ تو سه نفر اول بمون تا جایزه بگیری', 'بالاترین لیگی؛ جات رو نگه دار')
  if (zone === 'up') {
    if (toBar) {
      const rest = afarinText(toBar)
      return pick(`جات تو صعوده؛ ${rest} دیگه تا حد نصاب لیگ ${next}`, `${rest} تا حد نصاب صعود`)
    }
    const stay = `همین بمونه، می‌ری لیگ ${next}`
    return lead === null ? stay : pick(`${stay}؛ نفر بعدی ${afarinText(lead)} پشتته`, stay)
  }
  if (toUp !== null) {
    const rest = afarinText(toUp)
    return pick(`${rest} تا خط صعود به لیگ ${next}`, `${rest} تا خط صعود`)
  }
  return 'هر آفرین یه قدم بالاتر می‌برتت'
}

/** Returns only the larger of the two units in which `timeLeftText` tells the time. */
export const roughTimeLeftText = (end: string, now: number) => timeLeftText(end, now).split(' و ')[0]

/** Returns the time until `end` in its two largest units, and never less than a minute. */
export function timeLeftText(end: string, now: number) {
  const minutes = Math.max(0, Math.floor((Date.parse(end) - now) / minuteMs) || 0)
  const days = Math.floor(minutes / 1440)
  const hours = Math.floor((minutes % 1440) / 60)
  const rest = minutes % 60
  const parts =
    days > 0
      ? [`${days} روز`, hours > 0 && `${hours} ساعت`]
      : hours > 0
        ? [`${hours} ساعت`, rest > 0 && `${rest} دقیقه`]
        : [`${Math.max(1, rest)} دقیقه`]
  return toPersianDigits(parts.filter(Boolean).join(' و '))
}
