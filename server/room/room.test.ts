import { randomUUID } from 'node:crypto'
import { expect, test, vi } from 'vitest'
import { hourMs, minuteMs } from '@/core/time/durations'
import { leagueSchema, presenceListSchema, type StudyBoard, studyBoardSchema } from '@/study/data/records/room'
import { roomCardSchema } from '@/study/room/data/roomCard'
import { openTestApi } from '../testClient'

const sara = '09120000001'
const negar = '09120000012'
const parsa = '09120000013'

/** 21:30 in Tehran on a Tuesday. The seeds are made of the same time, so nothing here depends on today. */
const started = Date.parse('2027-01-05T18:00:00Z')
const midnight = started + 150 * minuteMs
const saturday = midnight + 72 * hourMs

async function openRoom({ crowd }: { crowd: number }) {
  vi.useFakeTimers({ toFake: ['Date'], now: started })
  const { client, control } = openTestApi()
  await control('POST', 'crowd', { size: crowd })

  async function enter(mobile: string) {
    const { call, signIn } = client()
    await signIn(mobile)
    const get = async (path: string) => (await call('GET', `study/${path}`)).body
    const sync = (type: string, id: string, payload: object) => {
      const occurred_at = new Date().toISOString()
      const event = { id: randomUUID(), device_id: mobile, type, entity_id: id, occurred_at, payload }
      return call('POST', 'study/sync', { events: [event] })
    }
    return {
      call,
      get,
      sync,
      presence: async () => presenceListSchema.parse(await get('presence')),
      board: async (query = '') => studyBoardSchema.parse(await get(`board${query}`)),
      league: async () => leagueSchema.parse(await get('league')),
      card: async (id: string) => roomCardSchema.parse(await get(`room/card/${id}`)),
      afarin: async () => (await call('GET', 'afarin')).body.balance as number,
      /** Studies for so long, up to now. */
      study: async (minutes: number) => {
        const round = randomUUID()
        await sync('focus.start', round, { mode: 'countdown', planned_seconds: 60 * minutes })
        await sync('focus.complete', round, { elapsed_seconds: 60 * minutes, rounds: Math.floor(minutes / 25) })
      },
    }
  }
  /** Moves the time on. Sessions are renewed, because they end sooner. */
  const goTo = async (at: number, ...students: Awaited<ReturnType<typeof enter>>[]) => {
    vi.setSystemTime(at)
    for (const { call } of students) await call('POST', 'auth/refresh')
  }
  return { enter, goTo, control }
}

const rowOf = ({ items }: StudyBoard, name: string) => items.find(({ first_name }) => first_name === name)

test('students see each other study, with the running round counted', async () => {
  const { enter, goTo } = await openRoom({ crowd: 0 })
  const [me, friend] = [await enter(sara), await enter(negar)]
  await friend.sync('focus.start', 'hers', { mode: 'pomodoro', planned_seconds: 1500, book_id: 1101 })
  await goTo(started + 10 * minuteMs, me, friend)
  await me.sync('focus.start', 'mine', { mode: 'stopwatch' })

  const { items, total } = await me.presence()
  expect(total).toBe(2)
  expect(items).toMatchObject([
    { is_self: true, mode: 'stopwatch', ends_at: '' },
    { first_name: 'نگار', is_self: false, activity: 'focus', book_label: 'زیست یازدهم' },
  ])
  expect(rowOf(await me.board(), 'نگار')).toMatchObject({ today_seconds: 600, here: true, activity: 'focus' })
  const card = await me.card(items[1]!.presence_id)
  expect(card).toMatchObject({ first_name: 'نگار', today_seconds: 600, here: true, book_id: 1101 })
  expect(Date.parse(card.ends_at!)).toBe(started + 25 * minuteMs)

  // A break is known from the timer alone. What is broken in it must not reach others.
  await goTo(started + 25 * minuteMs, me, friend)
  await friend.sync('focus.complete', 'hers', { elapsed_seconds: 1500 })
  const timer = { phase: 'short', status: 'idle', sessionId: 'hers', bookId: 'زیست', updatedAt: Date.now() }
  await friend.sync('timer.snapshot', 'study-timer', timer)
  expect((await me.presence()).items[1]).toMatchObject({ first_name: 'نگار', activity: 'break', book_label: null })

  await friend.sync('focus.start', 'another', { mode: 'pomodoro', planned_seconds: 1500 })
  // Her phone has died. The round can't have gone on for longer than it was meant to.
  await goTo(started + 80 * minuteMs, me)
  expect((await me.presence()).items.map(({ first_name }) => first_name)).not.toContain('نگار')
  expect(rowOf(await me.board(), 'نگار')).toMatchObject({ today_seconds: 3000, here: false })
})

test('whoever hides, or is hidden, is in no answer by name, look or id', async () => {
  const { enter, goTo, control } = await openRoom({ crowd: 5 })
  const [me, friend] = [await enter(sara), await enter(negar)]
  const lamp = { avatar: { hair: 'bun', mugColor: 7 } }
  await control('PATCH', `accounts/${negar}`, { room: { tier: 1 }, study: { preferences: lamp } })
  const mine = (await me.board()).items.find(({ is_self }) => is_self)!.presence_id
  for (const student of [me, friend]) await student.study(200)
  await friend.call('POST', 'study/room/cheers', { presence_id: mine, kind: 'clap' })
  await goTo(midnight + minuteMs, me, friend)
  await friend.sync('focus.start', 'hers', { mode: 'pomodoro' })
  const hers = rowOf(await me.board(), 'نگار')!.presence_id

  const { group } = (await friend.call('POST', 'study/groups', { name: 'زیستی‌ها', emoji: '🌱' })).body
  await me.call('POST', 'study/groups/join', { code: group.invite_code })
  await control('PATCH', 'duels', { writing: [0, 0] })
  const challenge = { bookId: 1101, topicId: null, presenceId: hers, code: null, friend: null, random: false }
  expect((await me.call('POST', 'duels', challenge)).status).toBe(200)

  const everything = async () => {
    const paths = ['presence', 'board', 'league', 'room/cheers', 'groups', `groups/${group.id}`].map(
      path => `study/${path}`,
    )
    const answers = await Promise.all([...paths, 'duels', 'duels/friends'].map(path => me.call('GET', path)))
    return JSON.stringify(answers.map(({ body }) => body))
  }
  const traces = (answers: string) => ['نگار', '"mugColor":7', hers].filter(trace => answers.includes(trace))
  expect(traces(await everything())).toHaveLength(3)

  const show = (presence_enabled: boolean) =>
    control('PATCH', `accounts/${negar}`, { study: { preferences: { presence_enabled } } })
  await show(false)
  expect(traces(await everything())).toEqual([])
  expect((await me.call('GET', `study/room/card/${hers}`)).status).toBe(404)
  expect((await me.call('POST', 'duels', challenge)).status).toBe(404)
  const anonymous = (await me.league()).items.filter(({ anonymous }) => anonymous)
  expect(anonymous).toMatchObject([{ first_name: 'هم‌لیگی' }])
  // She still has her own row, but no rank.
  const board = await friend.board()
  expect([board.self_rank, rowOf(board, 'نگار')?.is_self]).toEqual([null, true])

  await show(true)
  for (const way of ['hidden', 'reports']) {
    const { body } = await me.call('POST', `study/room/${way}`, { presence_id: hers, reason: 'name' })
    expect(body).toEqual({ hidden_count: 1 })
    expect(traces(await everything())).toEqual([])
    await me.call('DELETE', 'study/room/hidden')
    expect(traces(await everything())).toHaveLength(3)
  }
})

test('a cheer reaches the other once, and a special one is charged once', async () => {
  const { enter, goTo } = await openRoom({ crowd: 3 })
  const [me, friend] = [await enter(sara), await enter(negar)]
  await friend.study(30)
  const hers = rowOf(await me.board(), 'نگار')!.presence_id
  const cheer = (kind: string) => me.call('POST', 'study/room/cheers', { presence_id: hers, kind })
  const before = await me.afarin()

  const first = await cheer('crown')
  expect(first.body).toMatchObject({ kind: 'crown', cheers: { crown: 1 }, price: 50, afarin_balance: before - 50 })
  expect((await cheer('crown')).body).toEqual(first.body)
  expect(await me.afarin()).toBe(before - 50)
  expect((await cheer('fire')).body).toMatchObject({ price: 0, afarin_balance: null })
  expect((await cheer('clap')).status).toBe(409)
  expect(await me.card(hers)).toMatchObject({ my_cheer: 'fire', can_cheer: false, my_specials: ['crown'] })

  const { body } = await friend.call('GET', 'play/live?after=0')
  expect(body.notices).toMatchObject([{ kind: 'cheer', title: 'سارا بهت انرژی داد' }, { kind: 'cheer' }])
  expect(await friend.get('room/cheers')).toMatchObject({ unseen: 2, items: [{ kind: 'fire' }, { kind: 'crown' }] })
  expect((await friend.call('POST', 'study/room/cheers/seen')).body).toMatchObject({ unseen: 0 })

  await goTo(midnight + minuteMs, me)
  expect(await me.card(hers)).toMatchObject({ my_cheer: null, can_cheer: true, my_specials: [], cheers: { crown: 0 } })
  // Nobody can cheer from the dark.
  await me.sync('preferences.update', 'preferences', { presence_enabled: false })
  expect(await me.card(hers)).toMatchObject({ can_cheer: false, can_special: false })
  expect((await cheer('clap')).status).toBe(403)
})

test('midnight pays each place once, also for days on which nobody looked', async () => {
  const { enter, goTo } = await openRoom({ crowd: 0 })
  const [me, friend, late] = [await enter(sara), await enter(negar), await enter(parsa)]
  await me.study(40)
  await friend.study(90)
  await late.study(20)
  const before = [await me.afarin(), await friend.afarin(), await late.afarin()]

  await goTo(midnight + minuteMs, me, friend, late)
  const { yesterday, items, self_seconds } = await me.board()
  expect(yesterday).toMatchObject({ day: '2027-01-05', self_rank: 2, self_prize: 30 })
  expect(yesterday!.winners.map(({ first_name, prize }) => [first_name, prize])).toEqual([
    ['نگار', 50],
    ['سارا', 30],
    ['پارسا', 0],
  ])
  expect([items.length, self_seconds]).toEqual([1, 0])

  await goTo(midnight + 12 * hourMs, me, friend, late)
  await friend.study(60)
  const earned = (await friend.afarin()) - before[1]! - 50
  await goTo(midnight + 60 * hourMs, me, friend, late)
  expect((await me.board()).yesterday).toBeNull()
  expect([await me.afarin(), await late.afarin()]).toEqual([before[0]! + 30, before[2]])
  expect(await friend.afarin()).toBe(before[1]! + 50 + earned + 50)
})

test('the week ends on Saturday with prizes, and the best move up', async () => {
  const { enter, goTo, control } = await openRoom({ crowd: 0 })
  const [me, friend] = [await enter(sara), await enter(negar)]
  const newcomer = await enter('09350000001')
  expect(await friend.league()).toMatchObject({ joined: false, items: [], tier: 0 })
  expect(await newcomer.league()).toMatchObject({
    newcomer: true,
    joined: false,
    starts_at: new Date(saturday).toISOString(),
  })
  await friend.study(125)
  expect(await friend.league()).toMatchObject({ joined: true, self_rank: 1, size: 1, self_score: 40 })
  await control('PATCH', `accounts/${sara}`, { room: { tier: 0 } })
  const hers = (await me.league()).self_score
  // Gifts don't count.
  await control('PATCH', `accounts/${negar}`, { economy: { afarin: 900 } })

  await goTo(saturday + minuteMs, me, friend, newcomer)
  const { result, joined, tier } = await me.league()
  expect(hers).toBeGreaterThan(40)
  expect(result).toMatchObject({ week: '2027-01-02', rank: 1, size: 2, prize: 100, score: hers })
  expect([joined, tier]).toEqual([false, result!.tier_after])
  expect((await friend.league()).result).toMatchObject({ rank: 2, outcome: 'stay', prize: 0 })

  await me.call('POST', 'study/league/result/seen', { week: '2026-12-26' })
  expect((await me.league()).result).not.toBeNull()
  await me.call('POST', 'study/league/result/seen', { week: '2027-01-02' })
  expect((await me.league()).result).toBeNull()

  await newcomer.study(25)
  expect(await newcomer.league()).toMatchObject({ newcomer: true, joined: true, self_score: 58, newcomer_start: 50 })
  await goTo(saturday + 192 * hourMs, newcomer, friend)
  expect(await newcomer.league()).toMatchObject({ newcomer: false, tier: 0, result: { newcomer: true, tier_after: 0 } })
  // Hers is two weeks old by now, and would be told as last week's.
  expect((await friend.league()).result).toBeNull()
})

test('a board of two hundred comes in pages that always hold the student once', async () => {
  const { enter } = await openRoom({ crowd: 200 })
  const me = await enter(parsa)
  const pages: StudyBoard[] = []
  for (let offset = 0; offset < (pages[0]?.total ?? 1); offset += 30) {
    pages.push(await me.board(`?offset=${offset}&limit=30`))
  }
  const items = pages.flatMap(page => page.items)
  expect(items.length).toBe(pages[0]!.total)
  expect(new Set(items.map(({ presence_id }) => presence_id)).size).toBe(items.length)
  expect(items.length).toBeGreaterThan(120)
  // He has not studied today, so he comes last and has no rank.
  expect(items.at(-1)).toMatchObject({ first_name: 'پارسا', is_self: true, today_seconds: 0 })
  expect(pages[0]!.self_rank).toBeNull()

  await me.study(60)
  const { self_rank } = await me.board()
  const row = (await me.board(`?offset=${self_rank! - 1}&limit=1`)).items[0]
  expect(row).toMatchObject({ is_self: true, rank: self_rank, today_seconds: 3600 })
})
