import type { LeagueEntry, LeagueState } from '../../data/records/room'
import { leagueZone } from '../data/leagueTiers'

/** The places of the podium, inside which no line is drawn. */
export const podiumSize = 3

/**
 * Returns between which members the table marks the zones: below the member `upAfter`, and above the member
 * `downBefore`. A line at either end of the list would divide nothing, so it is null.
 */
export function leagueZoneLines(
  members: readonly Pick<LeagueEntry, 'rank'>[],
  league: Pick<LeagueState, 'size' | 'promote' | 'demote'>,
) {
  const zones = members.map(({ rank }) => leagueZone(rank, league.size, league))
  const lastUp = zones.lastIndexOf('up')
  const firstDown = zones.indexOf('down')
  return {
    upAfter: lastUp >= podiumSize - 1 && lastUp < members.length - 1 ? lastUp : null,
    downBefore: firstDown >= podiumSize ? firstDown : null,
  }
}
