import { defaultAvatar } from '@/avatar/data/avatar'
import { weekMs } from '@/core/time/durations'
import type { LeagueEntry, LeagueState } from '@/study/data/records/room'
import { newcomerTier } from '@/study/room/data/leagueTiers'
import { startOfTehranWeek, tehranDay } from '../core/clock'
import type { ApiServer } from '../core/server'
import type { Account } from '../core/state'
import { type Rule, rewardRules, ruleOf } from '../economy/rules'
import { boardEntry, type RankedStudent, rankStudents } from './boards'
import { spellsBetween } from './crowdDays'
import { crowdOf } from './crowdStudents'
import { everybody, hasHidden, opaqueId, presenceIdOf } from './people'

/** The afarin that reaches each league within one week. */
const bars = [0, 150, 240, 300]
const newcomerStart = 50
const minScore = 50
export const leaguePrizes = [rewardRules.board_1.amount, rewardRules.board_2.amount, rewardRules.board_3.amount]

export function leagueRules(league: number) {
  const isNewcomer = league === newcomerTier
  const start = isNewcomer ? newcomerStart : 0
  return {
    promote: isNewcomer || league === bars.length - 1 ? 0 : 3,
    demote: league > 0 ? 3 : 0,
    next_bar: isNewcomer ? null : (bars[league + 1] ?? null),
    keep_bar: league > 0 ? bars[league]! / 3 : null,
    min_score: minScore,
    newcomer_start: start,
  }
}

/** Only studying counts. Gifts and prizes don't, and spending takes nothing away. */
const countedRules = (Object.keys(rewardRules) as Rule[]).filter(rule => ruleOf(rule).studying)

function earnedBetween({ economy }: Account, from: number, to: number) {
  return Object.values(economy.entries)
    .filter(({ currency, rule, at }) => currency === 'afarin' && at >= from && at < to && isCounted(rule))
    .reduce((sum, { amount }) => sum + amount, 0)
}
const isCounted = (rule: string) => countedRules.includes(rule as Rule)

/** New students begin on the Saturday after they came, for one week among themselves. */
const firstWeek = ({ created_at }: Account) => startOfTehranWeek(created_at) + weekMs

/** Returns the league in which a student plays this week, or null before the first. */
export function leagueOf(account: Account, week: number) {
  const first = firstWeek(account)
  if (week < first) return null
  return week === first ? newcomerTier : account.room.tier
}

interface Standing {
  presence_id: string
  score: number
  rank: number
}

/** Returns who has joined a league in a week, the best first. Equal scores share a rank. */
export function standingsOf(server: ApiServer, league: number, week: number): Standing[] {
  const until = Math.min(server.clock.now() + 1, week + weekMs)
  const real = server.accounts
    .all()
    .filter(account => leagueOf(account, week) === league)
    .map(account => ({ presence_id: presenceIdOf(server, account), earned: earnedBetween(account, week, until) }))
  const crowd = crowdOf(server.state.room.crowd_size)
    .filter(student => student.league === league)
    .map(student => {
      const finished = spellsBetween(student, week, until).filter(({ to }) => to < until)
      return { presence_id: student.presence_id, earned: finished.reduce((sum, { afarin }) => sum + afarin, 0) }
    })
  const joined = [...real, ...crowd].filter(({ earned }) => earned > 0).sort((a, b) => b.earned - a.earned)
  return joined.map(({ presence_id, earned }) => ({
    presence_id,
    score: earned + leagueRules(league).newcomer_start,
    rank: 1 + joined.filter(other => other.earned > earned).length,
  }))
}

export function leagueState(server: ApiServer, viewer: Account): LeagueState {
  const { clock } = server
  const week = startOfTehranWeek(clock.now())
  const league = leagueOf(viewer, week)
  const standings = league === null ? [] : standingsOf(server, league, week)
  const self = standings.find(({ presence_id }) => presence_id === presenceIdOf(server, viewer))
  const students = new Map(rankStudents(everybody(server, viewer)).map(student => [student.presence_id, student]))
  // Whoever has not joined yet sees no table.
  const items = self ? standings.map(standing => entryOf(server, viewer, standing, students)) : []
  const rules = leagueRules(league ?? newcomerTier)
  return {
    enabled: true,
    week: tehranDay(week),
    tier: Math.max(0, league ?? 0),
    newcomer: league === null || league === newcomerTier,
    tiers: [],
    joined: self !== undefined,
    items,
    size: standings.length,
    self_rank: self?.rank ?? null,
    self_score: self?.score ?? rules.newcomer_start,
    leader_score: standings[0]?.score ?? 0,
    self_seconds: items.find(({ is_self }) => is_self)?.today_seconds ?? 0,
    leader_seconds: items[0]?.today_seconds ?? 0,
    ...rules,
    min_seconds: 0,
    bars,
    counted_rules: countedRules,
    starts_at: league === null ? clock.iso(firstWeek(viewer)) : null,
    prizes: leaguePrizes,
    server_time: clock.iso(),
    ends_at: clock.iso(week + weekMs),
    result: viewer.room.result,
  }
}

function entryOf(
  server: ApiServer,
  viewer: Account,
  { presence_id, score, rank }: Standing,
  students: Map<string, RankedStudent>,
): LeagueEntry {
  const student = students.get(presence_id)!
  const isSeen = student.is_self || (student.is_public && !hasHidden(viewer, presence_id))
  if (isSeen) return { ...boardEntry(server, student), rank, score, anonymous: false }
  return {
    // It keeps the row apart from the others for this viewer, and can't be found on any other board.
    presence_id: opaqueId(server, `league ${viewer.id} ${presence_id}`),
    first_name: 'هم‌لیگی',
    avatar: defaultAvatar,
    rank,
    today_seconds: 0,
    is_self: false,
    here: false,
    activity: null,
    mode: null,
    book_label: null,
    topic_label: null,
    started_at: null,
    cheers: {},
    anonymous: true,
    score,
  }
}
