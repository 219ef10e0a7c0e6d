import { dayMs } from '@/core/time/durations'
import { startOfTehranDay } from '@/core/time/tehranDays'
import { isSpecialCheer } from '@/study/room/data/cheers'
import type { RoomCard } from '@/study/room/data/roomCard'
import { startOfTehranWeek, tehranDay } from '../core/clock'
import { Refusal } from '../core/refusal'
import type { ApiServer } from '../core/server'
import type { Account } from '../core/state'
import { bookNames } from '../study/bookNames'
import { streakOf } from '../study/days'
import { cheerCounts } from './cheerCounts'
import { cheersGiven, specialCheers } from './cheers'
import { focusSeconds } from './crowdDays'
import { findCrowdStudent } from './crowdStudents'
import { secondsByDay } from './desk'
import { leagueOf, standingsOf } from './league'
import { accountOfPresence, isPublic, studentsSeenBy } from './people'

const longestCrowdStreak = 60

/** What the room tells of one person; refuses a card of somebody whom the viewer can't see. */
export function roomCard(server: ApiServer, viewer: Account, presence_id: string): RoomCard {
  const { clock } = server
  const student = studentsSeenBy(server, viewer).find(student => student.presence_id === presence_id)
  if (!student) throw new Refusal(404, 'PERSON_NOT_FOUND')
  const { first_name, avatar, is_self, today_seconds, desk, rank } = student
  const given = cheersGiven(server, viewer, presence_id)
  const mayCheer = !is_self && isPublic(viewer)
  return {
    presence_id,
    first_name,
    avatar,
    is_self,
    rank: today_seconds > 0 && student.is_public ? rank : null,
    today_seconds,
    here: desk !== null,
    activity: desk?.activity ?? null,
    mode: desk?.mode ?? null,
    book_id: desk?.book_id ?? null,
    ...labelsOf(desk),
    ends_at: desk?.ends_at ? clock.iso(desk.ends_at) : null,
    ...pastOf(server, presence_id),
    ...leagueFields(server, presence_id),
    cheers: cheerCounts(server, presence_id),
    my_cheer: given.find(kind => !isSpecialCheer(kind)) ?? null,
    can_cheer: mayCheer && given.every(isSpecialCheer),
    specials: is_self ? [] : specialCheers,
    my_specials: given.filter(isSpecialCheer),
    can_special: mayCheer,
    server_time: clock.iso(),
  }
}

function labelsOf(desk: { book_id: number | null; topic_id: string | null } | null) {
  const { book_label, topic_label } = bookNames(desk ?? { book_id: null, topic_id: null })
  return { book_label, topic_label }
}

function pastOf(server: ApiServer, presence_id: string) {
  const now = server.clock.now()
  const today = startOfTehranDay(now)
  const account = accountOfPresence(server, presence_id)
  const crowdStudent = findCrowdStudent(presence_id)
  const secondsOf = account
    ? secondsByDay(account, now)
    : (midnight: number) => Math.floor(focusSeconds(crowdStudent!, midnight, Math.min(now, midnight + dayMs)))
  const days = [6, 5, 4, 3, 2, 1, 0].map(ago => {
    const midnight = today - ago * dayMs
    return { date: tehranDay(midnight), focus_seconds: secondsOf(midnight) }
  })
  if (account) return { days, streak_days: streakOf(account, now), podiums: account.room.podiums }
  // A day that is not over yet ends no streak.
  const studied = (ago: number) => secondsOf(today - ago * dayMs) > 0
  let streak_days = studied(0) ? 1 : 0
  for (let ago = 1; ago < longestCrowdStreak && studied(ago); ago++) streak_days++
  return { days, streak_days, podiums: 0 }
}

function leagueFields(server: ApiServer, presence_id: string) {
  const week = startOfTehranWeek(server.clock.now())
  const account = accountOfPresence(server, presence_id)
  const league = account ? leagueOf(account, week) : findCrowdStudent(presence_id)!.league
  if (league === null) return { league_tier: null, league_newcomer: false, league_rank: null, league_size: null }
  const standings = standingsOf(server, league, week)
  const standing = standings.find(place => place.presence_id === presence_id)
  return {
    league_tier: Math.max(0, league),
    league_newcomer: league < 0,
    league_rank: standing?.rank ?? null,
    league_size: standing ? standings.length : null,
  }
}
