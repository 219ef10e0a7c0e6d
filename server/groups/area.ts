import { randomUUID } from 'node:crypto'
import type { Context } from 'hono'
import { z } from 'zod'
import { foldDigits } from '@/core/format/foldDigits'
import { dayMs } from '@/core/time/durations'
import { defineArea } from '../core/area'
import { startOfTehranWeek } from '../core/clock'
import { readBody } from '../core/readBody'
import { Refusal, refuse } from '../core/refusal'
import type { ApiServer } from '../core/server'
import type { Account } from '../core/state'
import { randomCode } from '../economy/invite'
import { emojis, goalPresets, goalRewards, maxGroups, maxMembers, secondsOfWeek, settleGroups } from './groupRules'
import { groupReply, groupView, ownerName } from './groupViews'
import type { Group } from './state'

const look = z.object({ name: z.string().trim().min(2).max(24), emoji: z.enum(emojis) })
const changesSchema = z.union([look, z.object({ goal_hours: z.int().refine(hours => goalPresets.includes(hours)) })])
const codeSchema = z.object({ code: z.string() })

/** Small groups of friends, who study for a weekly goal. */
export const groupsArea = defineArea({
  name: 'groups',
  sections: ['play'],
  seed: () => ({ groups: [] }),
  populate: server => {
    const members = ['09120000001', '09120000011', '09120000013', '09120000018'].flatMap(
      mobile => server.accounts.byMobile(mobile) ?? [],
    )
    const joined_at = server.clock.now() - 20 * dayMs
    server.state.groups.groups.push({
      id: randomUUID(),
      name: 'یازدهمی‌های پرتلاش',
      emoji: '🚀',
      code: newGroupCode(server),
      created_at: joined_at,
      members: members.map(({ id }) => ({ id: randomUUID(), account: id, joined_at, earlier_seconds: 0 })),
      goal_hours: goalPresets[2]!,
      week: startOfTehranWeek(server.clock.now()),
      paid: null,
      reward: 0,
    })
  },
  routes: (routes, server) => {
    const groupsOf = ({ id }: Account) =>
      server.state.groups.groups.filter(({ members }) => members.some(({ account }) => account === id))

    /** The student's own group, as of now. Nobody else learns that there is one. */
    function own(c: Context) {
      const student = server.signedIn(c)
      settleGroups(server)
      const group = groupsOf(student).find(({ id }) => id === c.req.param('id'))
      if (!group) throw new Refusal(404, 'NOT_FOUND')
      return { student, group }
    }

    function owned(c: Context) {
      const { student, group } = own(c)
      if (group.members[0]?.account !== student.id) throw new Refusal(403, 'NOT_OWNER')
      return { student, group }
    }

    const reply = (c: Context, student: Account, group: Group) =>
      c.json(groupReply(server, student, group, originOf(c)))

    routes.get('/study/groups', c => {
      const student = server.signedIn(c)
      settleGroups(server)
      return c.json({
        items: groupsOf(student).map(group => groupView(server, student, group, originOf(c))),
        max_per_student: maxGroups,
        emojis,
        goal_presets: goalPresets,
        goal_rewards: goalRewards,
      })
    })

    function join(student: Account, group: Group) {
      if (groupsOf(student).length >= maxGroups) {
        throw refuse(409, 'TOO_MANY_GROUPS', 'تو پنج تا گروهی؛ اول از یکی بیا بیرون.')
      }
      if (group.members.length >= maxMembers) throw refuse(409, 'GROUP_FULL', 'این گروه پره.')
      const now = server.clock.now()
      const earlier_seconds = secondsOfWeek(student, startOfTehranWeek(now), now)
      group.members.push({ id: randomUUID(), account: student.id, joined_at: now, earlier_seconds })
    }

    routes.post('/study/groups', async c => {
      const student = server.signedIn(c)
      const now = server.clock.now()
      const group: Group = {
        id: randomUUID(),
        ...(await readBody(c, look)),
        code: newGroupCode(server),
        created_at: now,
        members: [],
        goal_hours: goalPresets[1]!,
        week: startOfTehranWeek(now),
        paid: null,
        reward: 0,
      }
      join(student, group)
      server.state.groups.groups.push(group)
      return reply(c, student, group)
    })

    routes.post('/study/groups/join', async c => {
      const student = server.signedIn(c)
      settleGroups(server)
      const group = findByCode(server, (await readBody(c, codeSchema)).code)
      if (!groupsOf(student).includes(group)) join(student, group)
      return reply(c, student, group)
    })

    routes.get('/study/groups/invite/:code', c => {
      const student = server.signedIn(c)
      const group = findByCode(server, c.req.param('code'))
      const isMember = groupsOf(student).includes(group)
      return c.json({
        name: group.name,
        emoji: group.emoji,
        member_count: group.members.length,
        max_members: maxMembers,
        owner_name: ownerName(server, student, group),
        is_member: isMember,
        full: group.members.length >= maxMembers,
        group_id: isMember ? group.id : null,
      })
    })

    routes.get('/study/groups/:id', c => {
      const { student, group } = own(c)
      return reply(c, student, group)
    })

    routes.patch('/study/groups/:id', async c => {
      const { student, group } = owned(c)
      Object.assign(group, await readBody(c, changesSchema))
      settleGroups(server)
      return reply(c, student, group)
    })

    routes.post('/study/groups/:id/code', c => {
      const { student, group } = owned(c)
      group.code = newGroupCode(server)
      return reply(c, student, group)
    })

    routes.delete('/study/groups/:id/members/:member', c => {
      const { student, group } = owned(c)
      const member = group.members.find(({ id }) => id === c.req.param('member'))
      if (member?.account === student.id) throw new Refusal(409, 'OWN_MEMBERSHIP')
      group.members = group.members.filter(other => other !== member)
      return reply(c, student, group)
    })

    routes.post('/study/groups/:id/leave', c => {
      const { student, group } = own(c)
      group.members = group.members.filter(({ account }) => account !== student.id)
      if (!group.members.length) dissolve(server, group)
      return c.body(null, 204)
    })

    routes.delete('/study/groups/:id', c => {
      dissolve(server, owned(c).group)
      return c.body(null, 204)
    })
  },
})

const originOf = (c: Context) => new URL(c.req.url).origin

function dissolve({ state }: ApiServer, group: Group) {
  state.groups.groups = state.groups.groups.filter(other => other !== group)
}

/** The code comes as the student typed it, in two halves and perhaps with Persian digits. */
function findByCode({ state }: ApiServer, typed: string) {
  const code = foldDigits(typed)
    .toUpperCase()
    .replace(/[^A-Z0-9]/g, '')
  const group = state.groups.groups.find(group => group.code === code)
  if (!group) throw refuse(404, 'UNKNOWN_CODE', 'این کد گروه دیگه کار نمی‌کنه؛ یه کد تازه از دوستت بگیر.')
  return group
}

function newGroupCode(server: ApiServer): string {
  const code = randomCode()
  return server.state.groups.groups.some(group => group.code === code) ? newGroupCode(server) : code
}
