import type { AvatarConfig } from '@/avatar/data/avatar'
import type { BoardEntry } from '../../data/records/room'
import { todaySecondsNow } from '../data/roomPeople'

/** The person whom the student could overtake next or, for the first in the race, the one who follows. */
export interface RankChase {
  kind: 'behind' | 'ahead'
  /** The gap between the two, which is never 0. */
  seconds: number
  name: string
  avatar: AvatarConfig
  rank: number
  mine: number
  theirs: number
}

/** Equal times share a rank, so the one to overtake is the nearest who has studied longer. */
export function findRankChase(
  rows: readonly BoardEntry[],
  mine: number,
  serverTime: string,
  now: number,
): RankChase | null {
  const own = rows.findIndex(({ is_self }) => is_self)
  if (own < 0) return null
  const secondsOf = (person: BoardEntry) => todaySecondsNow(person, serverTime, now)
  const chaseOf = (kind: RankChase['kind'], person: BoardEntry | undefined): RankChase | null => {
    if (!person) return null
    const theirs = secondsOf(person)
    const { first_name: name, avatar, rank } = person
    return { kind, seconds: Math.abs(theirs - mine), name, avatar, rank, mine, theirs }
  }
  const next = rows.slice(0, own).findLast(person => secondsOf(person) > mine)
  if (next) return chaseOf('behind', next)
  if (rows[own]?.rank !== 1) return null
  const follower = rows.slice(own + 1).find(person => secondsOf(person) < mine && secondsOf(person) > 0)
  return chaseOf('ahead', follower)
}
