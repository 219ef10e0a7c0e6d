import { expect, test, vi } from 'vitest'
import { dayMs, hourMs } from '@/core/time/durations'
import {
  afarinHistoryPageSchema,
  afarinSummarySchema,
  economyConfigSchema,
  inviteInfoSchema,
  inviteNewsSchema,
  inviteRedeemResultSchema,
  redeemResultSchema,
  shopCatalogSchema,
  walletSchema,
} from '@/economy/economyRecords'
import { areas } from '../areas'
import { triedMobile } from '../auth/students'
import { velmorOf } from '../core/ledger'
import { createApiServer } from '../core/server'
import { newMobile, openTestApi } from '../testClient'
import { redeemInvite, rewardInviter } from './invite'
import { afarinDailyCap, costs } from './rules'

// The seeds are made of the same time, so nothing here depends on today.
vi.useFakeTimers({ toFake: ['Date'], now: Date.parse('2027-01-05T09:00:00Z') })

function newStudent() {
  const server = createApiServer({ dataFile: null }, areas)
  return { server, ledger: server.ledger, student: server.accounts.create(newMobile) }
}
const chat = { action: 'chat', price: costs.chat }

test('a charge takes gifts that expire soonest, then the free allowance, then the reserve, once a request', () => {
  const { server, ledger, student } = newStudent()
  const { economy } = student
  const gift = (days: number, remaining: number) => ({
    source: 'grant',
    label: '',
    remaining,
    expires_at: server.clock.now() + days * dayMs,
  })
  Object.assign(economy, { free: 20, reserve: 100, gifts: [gift(9, 15), gift(2, 8), gift(-1, 500)] })
  const left = () => [economy.gifts.map(({ remaining }) => remaining), economy.free, economy.reserve]

  expect(ledger.charge(student, chat, 'a')).toEqual({ amount: 10, repeated: false })
  expect(left()).toEqual([[0, 13], 20, 100])
  expect(ledger.charge(student, chat, 'a')).toEqual({ amount: 10, repeated: true })
  expect(velmorOf(economy)).toBe(133)
  ledger.charge(student, { action: 'podcast', price: 40 }, 'b')
  expect(left()).toEqual([[0], 0, 93])
  expect(ledger.charge(student, { action: 'podcast', price: 94 }, 'c')).toBeNull()
  expect(velmorOf(economy)).toBe(93)
})

test('the free allowance refills by the hours that passed, up to its cap', () => {
  const { server, ledger, student } = newStudent()
  ledger.charge(student, { action: 'quiz', price: 35 }, 'a')
  const start = server.clock.now()
  const freeAfter = (hours: number) => {
    server.clock.set(start + hours * hourMs + 1000)
    return ledger.settle(student).free
  }
  expect([3.9, 4, 9, 11.9, 12, 400].map(freeAfter)).toEqual([25, 35, 45, 45, 55, 60])
})

test('studying earns afarin up to the cap of a day, an event once', () => {
  const { server, ledger, student } = newStudent()
  const rounds = Array.from({ length: 17 }, (_, index) => ledger.grant(student, 'focus_full', String(index)))
  expect(rounds.at(-3)).toMatchObject({ amount: 10, capped: false })
  expect(rounds.at(-1)).toMatchObject({ amount: 0, capped: true })
  expect(student.economy.afarin).toBe(afarinDailyCap)
  expect(ledger.grant(student, 'streak_7', 'x')).toMatchObject({ amount: 50 })
  server.clock.set(server.clock.now() + dayMs)
  expect(ledger.grant(student, 'focus_full', '16')).toBeNull()
  expect(ledger.grant(student, 'focus_full', 'new')).toMatchObject({ amount: 10 })
})

test("a friend's first questions reward the one who invited", () => {
  const { server, ledger, student } = newStudent()
  const inviter = server.accounts.byMobile(triedMobile)!
  const { invite_code } = inviter.economy
  const before = velmorOf(ledger.settle(inviter))
  ledger.onCharge(account => rewardInviter(server, account))

  expect(redeemInvite(server, student, student.economy.invite_code).error).toBe('OWN_CODE')
  expect(redeemInvite(server, inviter, student.economy.invite_code).error).toBe('NOT_NEW')
  for (let i = 0; i < 2; i++) {
    expect(redeemInvite(server, student, invite_code.toLowerCase())).toMatchObject({ ok: true, invitee_velmor: 50 })
  }
  expect(velmorOf(student.economy)).toBe(110)
  for (const question of ['a', 'b', 'b']) ledger.charge(student, chat, question)
  expect(velmorOf(ledger.settle(inviter))).toBe(before)
  ledger.charge(student, chat, 'c')
  ledger.charge(student, chat, 'd')
  expect(velmorOf(ledger.settle(inviter))).toBe(before + 50)
  expect(inviter.economy.invite_news).toHaveLength(1)
})

test("a handout's code opens it for the student who sends it first", async () => {
  const { client } = openTestApi()
  const [first, second] = [client(), client()]
  await first.signIn(triedMobile)
  await second.signIn(newMobile)
  const redeem = async (who: typeof first) => (await who.call('POST', 'velmor/redeem', { code: 'asab-7k2m' })).body
  for (let i = 0; i < 2; i++) expect(await redeem(first)).toMatchObject({ amount: 0, resource_id: 'bio-11-handout-1' })
  expect((await first.call('POST', 'library/resources/bio-11-handout-1/unlock')).body).toMatchObject({ spent: 0 })
  expect((await redeem(second)).detail.message).toMatch(/قبلاً/)
})

test('converting, redeeming and buying each count once', async () => {
  const { client, control } = openTestApi()
  const { call, signIn } = client()
  await signIn(triedMobile)
  await control('PATCH', `accounts/${triedMobile}`, { economy: { free: 60, reserve: 0, gifts: [], afarin: 1000 } })

  const convert = { velmor: 30, request_id: 'request-1' }
  for (let i = 0; i < 2; i++) {
    expect((await call('POST', 'velmor/convert', convert)).body).toMatchObject({ total: 90, afarin: 700 })
  }
  const tooMuch = await call('POST', 'velmor/convert', { velmor: 21, request_id: 'request-2' })
  expect(tooMuch.body.error.code).toBe('CONVERSION_CAP_REACHED')

  const redeemed = await call('POST', 'velmor/redeem', { code: 'VELMOR1405 ' })
  expect(redeemed.body).toMatchObject({ amount: 100, wallet: { total: 190 } })
  expect((await call('POST', 'velmor/redeem', { code: 'VELMOR1405' })).body.detail.message).toMatch(/قبلاً/)

  const buy = (...items: string[]) => call('POST', 'study/shop/purchase', { items })
  expect((await buy('desk-walnut', 'poster', 'lamp')).body.balance).toBe(300)
  expect((await buy('desk-walnut', 'poster')).body.balance).toBe(300)
  expect((await buy('book-stack', 'cat')).body.error.code).toBe('AFARIN_INSUFFICIENT')
  const shop = (await call('GET', 'study/shop')).body
  expect(shop.balance).toBe(300)
  expect(shop.items.find((item: { id: string }) => item.id === 'book-stack').owned).toBe(false)
})

test('the ledger is read in pages, newest first', async () => {
  const { client } = openTestApi()
  const { call, signIn } = client()
  await signIn(triedMobile)
  const lines: { id: string; amount: number; at: string }[] = []
  let cursor = ''
  do {
    const page = (await call('GET', `afarin/history?limit=30${cursor && `&cursor=${cursor}`}&direction=in`)).body
    lines.push(...page.items)
    cursor = page.next_cursor ?? ''
  } while (cursor)
  expect(lines.length).toBeGreaterThan(60)
  expect(new Set(lines.map(({ id }) => id)).size).toBe(lines.length)
  expect(lines.map(({ at }) => at)).toEqual(
    lines
      .map(({ at }) => at)
      .sort()
      .reverse(),
  )
  expect(lines.every(({ amount }) => amount > 0)).toBe(true)
})

test('the app reads every answer whole', async () => {
  const { client, control } = openTestApi()
  const [{ call, signIn }, newcomer] = [client(), client()]
  await signIn(triedMobile)
  await newcomer.signIn(newMobile)
  const { code } = inviteInfoSchema.parse((await call('GET', 'invite')).body)
  const answers = [
    [economyConfigSchema, await call('GET', 'economy')],
    [afarinSummarySchema, await call('GET', 'afarin')],
    [afarinHistoryPageSchema, await call('GET', 'afarin/history?limit=5')],
    [shopCatalogSchema, await call('GET', 'study/shop')],
    [shopCatalogSchema, await call('POST', 'study/shop/purchase', { items: ['book-stack'] })],
    [redeemResultSchema, await call('POST', 'velmor/redeem', { code: 'VELMOR1405' })],
    [walletSchema, await call('POST', 'velmor/convert', { velmor: 1, request_id: 'request-1' })],
    [inviteRedeemResultSchema, await newcomer.call('POST', 'invite/redeem', { code })],
    [walletSchema, await newcomer.call('GET', 'velmor/wallet')],
  ] as const
  // What a schema does not know it drops, so an answer that comes out as it went in is read whole.
  for (const [schema, { body }] of answers) expect(schema.parse(body)).toEqual(body)

  const news = [{ id: 'friend-1', friend: 'نگار', velmor: 50, at: Date.parse('2027-01-05T09:00:00Z') }]
  await control('PATCH', `accounts/${triedMobile}`, { economy: { invite_news: news } })
  const { items } = inviteNewsSchema.parse((await call('GET', 'invite/news')).body)
  expect(items).toEqual([
    { id: 'friend-1', friend_name: 'نگار', velmor: 50, at: expect.stringContaining('2027-01-05') },
  ])
  expect((await call('POST', 'invite/news/seen', { ids: ['friend-1'] })).status).toBe(204)
  expect((await call('GET', 'invite/news')).body.items).toEqual([])
})
