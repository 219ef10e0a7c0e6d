import { sum } from '@/core/sum'
import { dayMs, weekMs } from '@/core/time/durations'
import { startOfTehranDay } from '@/core/time/tehranDays'
import { startOfTehranWeek, tehranDay } from '../core/clock'
import type { ApiServer } from '../core/server'
import type { Account } from '../core/state'
import { secondsByDay } from '../room/desk'
import { studyDays } from '../study/days'
import type { Group, GroupMembership } from './state'

export const maxGroups = 5
export const maxMembers = 20
export const emojis = ['📚', '🚀', '🔥', '🧠', '⚡', '🌱', '🎯', '🦉', '🏆', '🌙', '☕', '🎧', '🧪', '📐', '🦊', '🐼']
export const goalPresets = [5, 10, 20, 30, 50]
export const goalRewards = [10, 20, 40, 60, 100]
/** What a member has to study in a week to be paid for the goal, and in a day to keep the flame. */
export const goalMinSeconds = 3600
const flameMinSeconds = 1200

export const rewardOf = (hours: number) => goalRewards[goalPresets.indexOf(hours)] ?? 0

export function secondsOfWeek(account: Account, week: number, now: number) {
  const secondsOf = secondsByDay(account, now)
  return Array.from({ length: 7 }, (_, day) => secondsOf(week + day * dayMs)).reduce((sum, seconds) => sum + seconds)
}

/** Leaves out the open round, which may yet be reset, or turn out to have been paused long ago. */
function finishedSecondsOfWeek(account: Account, week: number, now: number) {
  const days = studyDays(account, now).filter(({ date }) => date >= tehranDay(week) && date < tehranDay(week + weekMs))
  return sum(days.map(({ focus_seconds }) => focus_seconds))
}

/** What a member has studied for the group in a week. Joining brings nothing along, or one round would pay many goals. */
export function countedSeconds(
  server: ApiServer,
  { account, joined_at, earlier_seconds }: GroupMembership,
  week: number,
  secondsOf = secondsOfWeek,
) {
  const student = server.accounts.byId(account)
  if (!student || joined_at >= week + weekMs) return 0
  const earlier = startOfTehranWeek(joined_at) === week ? earlier_seconds : 0
  return Math.max(0, secondsOf(student, week, server.clock.now()) - earlier)
}

/** Pays the goals that were reached, also those of weeks that ended while nobody looked. Each week pays a member once. */
export function settleGroups(server: ApiServer) {
  const thisWeek = startOfTehranWeek(server.clock.now())
  for (const group of server.state.groups.groups) {
    payGoal(server, group)
    while (group.week < thisWeek) {
      group.week += weekMs
      group.paid = null
      payGoal(server, group)
      server.changed()
    }
  }
}

/** Once the group has reached its goal, each member is paid who has studied enough, or does so later in the week. */
function payGoal(server: ApiServer, group: Group) {
  if (!group.paid) {
    if (sum(group.members.map(member => countedSeconds(server, member, group.week))) < 3600 * group.goal_hours) return
    group.paid = Object.fromEntries(group.members.map(({ account }) => [account, 0]))
    group.reward = rewardOf(group.goal_hours)
    server.changed()
  }
  // The week's last night leaves no time to wait for the end of a round.
  const isOver = startOfTehranWeek(server.clock.now()) > group.week
  for (const member of group.members) {
    const account = server.accounts.byId(member.account)
    const seconds = countedSeconds(server, member, group.week, isOver ? secondsOfWeek : finishedSecondsOfWeek)
    // Whoever joined a group that had reached its goal was promised nothing.
    if (!account || seconds < goalMinSeconds || group.paid[account.id] !== 0) continue
    const amount = group.reward
    server.ledger.grant(account, 'group_goal', `${group.id}:${tehranDay(group.week)}`, { amount })
    group.paid[account.id] = amount
    server.changed()
  }
}

/** A day counts when half of those who were members then have studied enough. */
export function flameOf({ accounts, clock }: ApiServer, { members, created_at }: Group) {
  const now = clock.now()
  const today = startOfTehranDay(now)
  const students = members.flatMap(({ account, joined_at }) => {
    const student = accounts.byId(account)
    return student ? { joined_at, secondsOf: secondsByDay(student, now) } : []
  })
  const countOn = (midnight: number) => {
    const present = students.filter(({ joined_at }) => joined_at < midnight + dayMs)
    const done = present.filter(({ secondsOf }) => secondsOf(midnight) >= flameMinSeconds).length
    const needed = Math.max(1, Math.ceil(present.length / 2))
    return { done, needed, isLit: done >= needed }
  }
  const { done, needed, isLit } = countOn(today)
  let days = isLit ? 1 : 0
  for (let midnight = today - dayMs; midnight + dayMs > created_at && countOn(midnight).isLit; midnight -= dayMs) days++
  return { days, today: isLit, today_done: done, today_needed: needed, min_seconds: flameMinSeconds }
}
