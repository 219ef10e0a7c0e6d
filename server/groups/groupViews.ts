import { defaultAvatar } from '@/avatar/data/avatar'
import { weekMs } from '@/core/time/durations'
import type { GroupMember, GroupReply, StudyGroup } from '@/study/room/data/groups'
import { tehranDay } from '../core/clock'
import type { ApiServer } from '../core/server'
import type { Account } from '../core/state'
import { boardOf, isShownTo, personOf } from '../room/people'
import { countedSeconds, flameOf, goalMinSeconds, maxMembers, rewardOf } from './groupRules'
import type { Group, GroupMembership } from './state'

/** How a student appears to whom the name and look must not be shown. */
const hiddenPerson = { first_name: 'هم‌گروهی', avatar: defaultAvatar }

function shownPerson(server: ApiServer, viewer: Account, { account }: GroupMembership) {
  const student = server.accounts.byId(account)
  return student && isShownTo(server, viewer, student) ? personOf(server, student) : hiddenPerson
}

export const ownerName = (server: ApiServer, viewer: Account, { members }: Group) =>
  shownPerson(server, viewer, members[0]!).first_name

export function groupView(server: ApiServer, viewer: Account, group: Group, origin: string): StudyGroup {
  const { id, name, emoji, code, members, goal_hours, week, paid } = group
  return {
    id,
    name,
    emoji,
    is_owner: members[0]?.account === viewer.id,
    member_count: members.length,
    max_members: maxMembers,
    invite_code: code,
    link: `${origin}/?group=${code}`,
    goal: {
      hours: goal_hours,
      week_seconds: members.reduce((sum, member) => sum + countedSeconds(server, member, week), 0),
      week_start: tehranDay(week),
      ends_at: server.clock.iso(week + weekMs),
      reached: paid !== null,
      reward: rewardOf(goal_hours),
      paid_me: new Map(Object.entries(paid ?? {})).get(viewer.id) ?? 0,
      min_seconds: goalMinSeconds,
    },
    streak: flameOf(server, group),
  }
}

export function groupReply(server: ApiServer, viewer: Account, group: Group, origin: string): GroupReply {
  const accounts = group.members.flatMap(({ account }) => server.accounts.byId(account) ?? [])
  return {
    group: groupView(server, viewer, group, origin),
    members: group.members.map((member, index): GroupMember => {
      const { first_name, avatar } = shownPerson(server, viewer, member)
      return {
        id: member.id,
        first_name,
        avatar,
        is_owner: index === 0,
        is_self: member.account === viewer.id,
        week_seconds: countedSeconds(server, member, group.week),
      }
    }),
    board: boardOf(server, viewer, accounts),
  }
}
