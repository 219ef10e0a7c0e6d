import { dayMs, weekMs } from '@/core/time/durations'
import { startOfTehranDay } from '@/core/time/tehranDays'
import { leagueZone, newcomerTier } from '@/study/room/data/leagueTiers'
import { closeChallenges } from '../challenge/challengeDays'
import { defineArea } from '../core/area'
import { startOfTehranWeek, tehranDay } from '../core/clock'
import type { ApiServer } from '../core/server'
import type { Account } from '../core/state'
import type { Rule } from '../economy/rules'
import { settleGroups } from '../groups/groupRules'
import { focusSeconds } from './crowdDays'
import { crowdOf } from './crowdStudents'
import { secondsByDay } from './desk'
import { leagueOf, leaguePrizes, leagueRules, standingsOf } from './league'
import { isPublic, presenceIdOf } from './people'
import { minRaceSeconds, racePrizes } from './raceBoard'

const prizeRules: Rule[] = ['board_1', 'board_2', 'board_3']
const raceLabels = ['نفر اول مسابقهٔ روز', 'نفر دوم مسابقهٔ روز', 'نفر سوم مسابقهٔ روز']
/** Cheers are shown for so long. */
const cheerLifeMs = 14 * dayMs

interface Racer {
  account: Account
  presence_id: string
  secondsOf: (midnight: number) => number
}

const racersOf = (server: ApiServer): Racer[] =>
  server.accounts.all().map(account => ({
    account,
    presence_id: presenceIdOf(server, account),
    secondsOf: secondsByDay(account, server.clock.now()),
  }))

/** Closes every day and week that has ended since the last call, and pays its prizes. */
function closeDays(server: ApiServer) {
  const { clock, state, changed } = server
  const { room } = state
  const now = clock.now()
  const today = startOfTehranDay(now)
  if (room.closed_until >= today) return
  const racers = racersOf(server)
  while (room.closed_until < today) {
    const midnight = room.closed_until
    room.closed_until += dayMs
    closeDay(server, midnight, racers)
    if (startOfTehranWeek(room.closed_until) === room.closed_until) {
      closeWeek(server, room.closed_until - weekMs, racers)
    }
  }
  closeChallenges(server)
  settleGroups(server)
  room.cheers = room.cheers.filter(({ at }) => at > now - cheerLifeMs)
  changed()
}

/** Gives a fresh server the champions of a day that it never saw. */
export const closeYesterday = (server: ApiServer) =>
  closeDay(server, startOfTehranDay(server.clock.now()) - dayMs, racersOf(server))

function closeDay(server: ApiServer, midnight: number, racers: Racer[]) {
  const { room } = server.state
  const real = racers
    .filter(({ account }) => isPublic(account))
    .map(({ account, presence_id, secondsOf }) => ({ account, presence_id, seconds: secondsOf(midnight) }))
  const crowd = crowdOf(room.crowd_size).map(student => ({
    account: null,
    presence_id: student.presence_id,
    seconds: Math.floor(focusSeconds(student, midnight, midnight + dayMs)),
  }))
  const studied = [...real, ...crowd].filter(({ seconds }) => seconds > 0).sort((a, b) => b.seconds - a.seconds)
  const places = studied.map(({ account, presence_id, seconds }) => {
    const rank = 1 + studied.filter(other => other.seconds > seconds).length
    const prize = seconds >= minRaceSeconds ? (racePrizes[rank - 1] ?? 0) : 0
    return { account, presence_id, seconds, rank, prize }
  })
  for (const { account, rank, prize } of places) {
    if (!account || !prize) continue
    account.room.podiums++
    const more = { amount: prize, label: raceLabels[rank - 1] }
    server.ledger.grant(account, prizeRules[rank - 1]!, `day ${tehranDay(midnight)}`, more)
  }
  const kept = places.filter(({ account, rank }) => account || rank <= racePrizes.length)
  room.yesterday = { midnight, places: kept.map(({ account: _, ...place }) => place) }
}

function closeWeek(server: ApiServer, week: number, racers: Racer[]) {
  // All tables are drawn up first, because whoever moves must not appear in a second one.
  const played = racers.flatMap(racer => {
    const league = leagueOf(racer.account, week)
    return league === null ? [] : { ...racer, league }
  })
  const tables = new Map([...new Set(played.map(({ league }) => league))].map(l => [l, standingsOf(server, l, week)]))
  for (const { account, presence_id, secondsOf, league } of played) {
    const table = tables.get(league)!
    const standing = table.find(place => place.presence_id === presence_id)
    // The app tells the result as last week's, so an older one that nobody has seen is dropped.
    account.room.result = null
    if (!standing) continue
    const { rank, score } = standing
    const rules = leagueRules(league)
    const isNewcomer = league === newcomerTier
    const tier = Math.max(0, league)
    const outcome = isNewcomer ? 'up' : outcomeOf(rank, score, table.length, rules)
    const tier_after = isNewcomer ? 0 : tier + { up: 1, stay: 0, down: -1 }[outcome]
    const prize = score >= rules.min_score + rules.newcomer_start ? (leaguePrizes[rank - 1] ?? 0) : 0
    if (prize) server.ledger.grant(account, prizeRules[rank - 1]!, `week ${tehranDay(week)}`)
    account.room.tier = tier_after
    account.room.result = {
      week: tehranDay(week),
      tier,
      tier_after,
      outcome,
      rank,
      size: table.length,
      newcomer: isNewcomer,
      seconds: Array.from({ length: 7 }, (_, day) => secondsOf(week + day * dayMs)).reduce((a, b) => a + b),
      score,
      prize,
    }
  }
}

function outcomeOf(rank: number, score: number, size: number, rules: ReturnType<typeof leagueRules>) {
  const zone = leagueZone(rank, size, rules)
  if (zone === 'down' || score < (rules.keep_bar ?? 0)) return 'down'
  return zone === 'up' && score >= (rules.next_bar ?? 0) ? 'up' : 'stay'
}

/**
 * Any student's first call after midnight closes the day for all, so that the prizes are there whatever is looked at
 * first. The area stands before all others, because a middleware only sees the routes that are added after it.
 */
export const closingArea = defineArea({
  name: 'closing',
  sections: [],
  routes: (routes, server) => {
    routes.use((_, next) => {
      closeDays(server)
      return next()
    })
  },
})
