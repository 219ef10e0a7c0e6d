import { beforeEach, expect, test } from 'vitest'
import { dayMs, hourMs } from '@/core/time/durations'
import { groupInvitePreviewSchema, groupListSchema, groupReplySchema } from '@/study/room/data/groups'
import { openTestApi } from '../testClient'

let api: ReturnType<typeof openTestApi>
beforeEach(async () => {
  api = openTestApi()
  // A Tuesday noon in Tehran.
  await api.control('POST', 'clock', { now: noon })
})

async function student(mobile: string) {
  const { call, signIn } = api.client()
  await signIn(mobile)
  return {
    call,
    list: async () => groupListSchema.parse((await call('GET', 'study/groups')).body).items,
    found: async (name = 'زیستی‌ها') =>
      groupReplySchema.parse((await call('POST', 'study/groups', { name, emoji: '🌱' })).body).group,
    join: (code: string) => call('POST', 'study/groups/join', { code }),
  }
}

const noon = Date.parse('2026-12-29T09:00:00Z')

/** Gives the student a focus round that ended then, unless `more` says otherwise. */
const study = (mobile: string, hours: number, completed_at: number, more: object = {}) => {
  const round = {
    status: 'completed',
    mode: 'countdown',
    task_id: null,
    book_id: null,
    topic_id: null,
    planned_seconds: 3600 * hours,
    elapsed_seconds: 3600 * hours,
    started_at: completed_at - hourMs * hours,
    segment_started_at: null,
    completed_at,
    checked_blocks: 0,
    rounds: 1,
    ...more,
  }
  return api.control('PATCH', `accounts/${mobile}`, { study: { rounds: { [`${completed_at}`]: round } } })
}

test('a friend joins with the code as it was typed; a renewed code ends the old one', async () => {
  const [owner, friend] = [await student('09120000012'), await student('09120000014')]
  const group = await owner.found()
  const persian = group.invite_code.replace(/\d/g, digit => '۰۱۲۳۴۵۶۷۸۹'[Number(digit)]!)
  expect((await friend.join(`${persian.slice(0, 4)} ${persian.slice(4)}`)).body.group.member_count).toBe(2)
  expect((await friend.join(group.invite_code)).body.group.member_count).toBe(2)
  expect((await friend.call('POST', `study/groups/${group.id}/code`)).status).toBe(403)

  const { invite_code } = (await owner.call('POST', `study/groups/${group.id}/code`)).body.group
  const late = await student('09120000015')
  expect((await late.join(group.invite_code)).status).toBe(404)
  const preview = groupInvitePreviewSchema.parse((await late.call('GET', `study/groups/invite/${invite_code}`)).body)
  expect(preview).toMatchObject({ owner_name: 'نگار', member_count: 2, is_member: false, group_id: null })
  expect((await late.call('GET', `study/groups/${group.id}`)).status).toBe(404)
})

test('a goal pays each member who did enough once a week, and only for what was studied in the group', async () => {
  await study('09120000012', 6, noon)
  let [owner, friend] = [await student('09120000012'), await student('09120000014')]
  const { id, invite_code } = await owner.found()
  await friend.join(invite_code)
  const goalOf = async ({ call }: typeof owner) =>
    groupReplySchema.parse((await call('GET', `study/groups/${id}`)).body).group.goal
  await owner.call('PATCH', `study/groups/${id}`, { goal_hours: 5 })
  expect(await goalOf(owner)).toMatchObject({ reached: false, week_seconds: 0 })

  const paid = async ({ call }: typeof owner) =>
    (await call('GET', 'afarin/history')).body.items.flatMap(({ rule, amount }: { rule: string; amount: number }) =>
      rule === 'group_goal' ? amount : [],
    )
  await api.control('POST', 'clock', { advance: 86_400 })
  ;[owner, friend] = [await student('09120000012'), await student('09120000014')]
  const tomorrow = noon + dayMs
  await study('09120000012', 5, tomorrow)
  await study('09120000014', 0.5, tomorrow)
  expect(await goalOf(owner)).toMatchObject({ reached: true, paid_me: 10, week_seconds: 5.5 * 3600 })
  expect(await goalOf(friend)).toMatchObject({ reached: true, paid_me: 0 })
  await owner.call('PATCH', `study/groups/${id}`, { goal_hours: 10 })
  await study('09120000012', 6, tomorrow + 1000)
  expect(await goalOf(owner)).toMatchObject({ reached: true, paid_me: 10 })
  expect([await paid(owner), await paid(friend)]).toEqual([[10], []])

  // The friend does enough only now, and so does somebody who came when the goal was reached.
  const late = await student('09120000015')
  await late.join(invite_code)
  // A round that may yet be reset pays nothing.
  await study('09120000014', 0.5, tomorrow + 1000, { status: 'paused', completed_at: null })
  expect(await goalOf(friend)).toMatchObject({ week_seconds: 12 * 3600, paid_me: 0 })
  await study('09120000014', 0.5, tomorrow + 1000)
  await study('09120000015', 1, tomorrow + 1000)

  // The next week's goal is reached on its last day, and nobody looks before the week after it.
  await api.control('POST', 'clock', { advance: 14 * 86_400 })
  await study('09120000012', 11, noon + 9 * dayMs)
  owner = await student('09120000012')
  expect(await goalOf(owner)).toMatchObject({ reached: false, paid_me: 0 })
  expect(await paid(owner)).toEqual([20, 10])
  expect(await paid(await student('09120000014'))).toEqual([10])
  expect(await paid(await student('09120000015'))).toEqual([])
})

test('the earliest member takes over from an owner who leaves, and an empty group is gone', async () => {
  const [owner, friend, third] = [
    await student('09120000012'),
    await student('09120000014'),
    await student('09120000015'),
  ]
  const { id, invite_code } = await owner.found()
  await friend.join(invite_code)
  await third.join(invite_code)
  await owner.call('POST', `study/groups/${id}/leave`)
  expect((await friend.list())[0]).toMatchObject({ is_owner: true, member_count: 2 })

  const { members } = (await friend.call('GET', `study/groups/${id}`)).body
  await friend.call('DELETE', `study/groups/${id}/members/${members[1].id}`)
  expect(await third.list()).toEqual([])
  await friend.call('POST', `study/groups/${id}/leave`)
  expect((await third.join(invite_code)).status).toBe(404)
})

test('a member who hides is named in no answer to the others, but keeps the place', async () => {
  const [owner, friend] = [await student('09120000012'), await student('09120000014')]
  const { id, invite_code } = await friend.found()
  await owner.join(invite_code)
  await api.control('PATCH', 'accounts/09120000014', { study: { preferences: { presence_enabled: false } } })
  const { body } = await owner.call('GET', `study/groups/${id}`)
  const preview = await (await student('09120000015')).call('GET', `study/groups/invite/${invite_code}`)
  expect(JSON.stringify([body, preview.body])).not.toContain('هستی')
  expect(body.members).toHaveLength(2)
})

test('a student is in five groups at most', async () => {
  const { found, call } = await student('09120000012')
  for (const name of ['یکم', 'دوم', 'سوم', 'چهارم', 'پنجم']) await found(name)
  const refused = await call('POST', 'study/groups', { name: 'ششم', emoji: '🌱' })
  expect([refused.status, refused.body.error.message]).toEqual([409, expect.stringContaining('پنج')])
})
