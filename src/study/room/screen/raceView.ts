import { toPersianDigits } from '@/core/format/persian'
import type { StudyBoard } from '../../data/records/room'
import { chaseMinutes, todaySecondsNow } from '../data/roomPeople'
import type { RoomActivity } from '../presence/ownPresence'
import { findRankChase, type RankChase } from '../race/rankChase'
import type { RaceBoardEntry } from './raceBoardEntries'

interface Student {
  doing: RoomActivity | null
  /** The start of the running round. */
  startedAt: string | null
}

/** Works out what the room says about the race, and about the student in it. */
export function raceView(
  head: StudyBoard | undefined,
  entries: readonly RaceBoardEntry[],
  { doing, startedAt }: Student,
  now: number,
) {
  const serverTime = head?.server_time ?? new Date(now).toISOString()
  const rows = entries.flatMap(entry => (entry.kind === 'row' ? entry.item : []))
  // A round that began after the answer, perhaps without a network, counts only from its own start.
  const countedFrom = startedAt && Date.parse(startedAt) > Date.parse(serverTime) ? startedAt : serverTime
  const own = { today_seconds: head?.self_seconds ?? 0, here: doing !== null, activity: doing }
  const ownSeconds = todaySecondsNow(own, countedFrom, now)
  const hasOthers = head !== undefined && head.total > 1
  const isEmpty = head !== undefined && !hasOthers && ownSeconds === 0
  const ownRank = isEmpty ? null : (head?.self_rank ?? null)
  return {
    serverTime,
    ownSeconds,
    isEmpty,
    /** The server always counts the student, who may not have studied yet. */
    studied: (head?.total ?? 0) - (head && ownSeconds === 0 ? 1 : 0),
    ownRank,
    peopleHere: rows.filter(({ here, is_self }) => here && !is_self),
    chase: ownRank && hasOthers ? findRankChase(rows, ownSeconds, serverTime, now) : null,
  }
}

export function chaseText({ kind, seconds, rank, name }: RankChase) {
  const gap = `${toPersianDigits(chaseMinutes(seconds))} دقیقه`
  return kind === 'behind' ? `${gap} تا رتبهٔ ${toPersianDigits(rank)}` : `${gap} جلوتر از ${name}`
}
