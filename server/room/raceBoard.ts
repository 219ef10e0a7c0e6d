import { dayMs } from '@/core/time/durations'
import { startOfTehranDay } from '@/core/time/tehranDays'
import type { BoardYesterday, PresenceList, StudyBoard } from '@/study/data/records/room'
import { tehranDay } from '../core/clock'
import type { ApiServer } from '../core/server'
import type { Account } from '../core/state'
import { bookNames } from '../study/bookNames'
import { boardPage } from './boards'
import {
  accountOfPresence,
  crowdPersonOf,
  hasHidden,
  isShownTo,
  personOf,
  presenceIdOf,
  studentsSeenBy,
} from './people'

interface Page {
  offset: number
  limit: number
}

/** What the first three of a day get, and how long they must have studied for it. */
export const racePrizes = [50, 30, 20]
export const minRaceSeconds = 30 * 60

/** Returns who sits in the room now: the viewer first, then whoever came last. */
export function presenceList(server: ApiServer, viewer: Account, { offset, limit }: Page): PresenceList {
  const { clock } = server
  const here = studentsSeenBy(server, viewer)
    .flatMap(({ desk, ...student }) => (desk ? { ...student, desk } : []))
    .sort((a, b) => Number(b.is_self) - Number(a.is_self) || b.desk.started_at - a.desk.started_at)
  const items = here.slice(offset, offset + limit).map(({ presence_id, first_name, avatar, is_self, desk }) => {
    const { book_label, topic_label } = bookNames(desk)
    return {
      presence_id,
      first_name,
      avatar,
      is_self,
      activity: desk.activity,
      mode: desk.mode,
      avatar_seed: '',
      book_label,
      topic_label,
      started_at: clock.iso(desk.started_at),
      ends_at: desk.ends_at === null ? '' : clock.iso(desk.ends_at),
    }
  })
  return { items, total: here.length, offset, limit, server_time: clock.iso() }
}

/** Returns today's race: everybody who has studied, and always the viewer. */
export function raceBoard(server: ApiServer, viewer: Account, page: Page): StudyBoard {
  const students = studentsSeenBy(server, viewer)
  const racing = students.filter(({ is_self, today_seconds, desk }) => is_self || today_seconds > 0 || desk)
  return {
    ...boardPage(server, racing, page),
    prizes: racePrizes,
    min_seconds: minRaceSeconds,
    yesterday: yesterdayOf(server, viewer),
    hidden_count: viewer.room.hidden.length,
  }
}

function yesterdayOf(server: ApiServer, viewer: Account): BoardYesterday | null {
  const { clock, state } = server
  const { yesterday } = state.room
  if (!yesterday?.places.length || yesterday.midnight !== startOfTehranDay(clock.now()) - dayMs) return null
  const self = yesterday.places.find(({ presence_id }) => presence_id === presenceIdOf(server, viewer))
  const personSeen = (presence_id: string) => {
    const account = accountOfPresence(server, presence_id)
    if (account) return isShownTo(server, viewer, account) && personOf(server, account)
    return !hasHidden(viewer, presence_id) && crowdPersonOf(presence_id)
  }
  return {
    day: tehranDay(yesterday.midnight),
    winners: yesterday.places.flatMap(place => {
      const person = place.rank <= racePrizes.length && personSeen(place.presence_id)
      return person ? { ...place, ...person, is_self: place === self } : []
    }),
    self_rank: self?.rank ?? null,
    self_prize: self?.prize ?? 0,
  }
}
