import { expect, test } from 'vitest'
import {
  afarinSummarySchema,
  economyConfigSchema,
  parseServerTime,
  shopCatalogSchema,
  walletSchema,
} from './economyRecords'

const server_time = '2027-01-05T10:00:00Z'
const conversion = { rate: 10, weekly_cap: 50, used_this_week: 2.5, remaining: 47.5, resets_at: server_time }
const quotes = { chat: 12, image_chat: 15, quiz: 15, essay_grade: 3 }
const economy = {
  free: { cap: 30, step: 10, interval_seconds: 21_600 },
  conversion: { afarin_per_velmor: 10, weekly_cap: 50 },
  invite: { inviter_velmor: 50, invitee_velmor: 50 },
  afarin_daily_cap: 150,
}
const way = { rule: 'essay', kind: 'quiz', title: '', body: '', amount: 5 }

test('what a wallet does not tell takes its default', () => {
  expect(walletSchema.parse({ server_time, quotes, unknown: 1 })).toEqual({
    total: 0,
    free: 0,
    reserve: 0,
    held: 0,
    available: 0,
    free_cap: 60,
    refill_step: 10,
    refill_interval_seconds: 14_400,
    next_refill_at: null,
    full_at: null,
    server_time,
    quotes: { ...quotes, chat_deep: 15, podcast: 40, counsel: 10, quiz_by_count: {}, podcast_by_seconds: {} },
    conversion: null,
    afarin: 0,
    lots: [],
  })
})

test.each([
  ['a wallet without its time', walletSchema, {}, false],
  [
    'quotes without the price of a question',
    walletSchema,
    { server_time, quotes: { ...quotes, chat: undefined } },
    false,
  ],
  ['half a velmor', walletSchema, { server_time, free: 1.5 }, false],
  ['fractions of a conversion in a wallet', walletSchema, { server_time, conversion }, true],
  ['fractions of a conversion beside afarin', afarinSummarySchema, { conversion }, false],
  ['afarin without its conversion', afarinSummarySchema, {}, false],
  [
    'a way to earn an unknown currency',
    economyConfigSchema,
    { ...economy, ways: [{ ...way, currency: 'gold' }] },
    false,
  ],
  ['a way to earn without a currency', economyConfigSchema, { ...economy, ways: [way] }, true],
  ['an item for less than nothing', shopCatalogSchema, { items: [{ id: 'lamp', price: -1 }] }, false],
])('%s', (_, schema, answer, isAccepted) => {
  expect(schema.safeParse(answer).success).toBe(isAccepted)
})

test.each([
  ['2027-01-05T10:00:00', '2027-01-05T10:00:00Z'],
  ['2027-01-05T10:00:00.5', '2027-01-05T10:00:00.500Z'],
  ['2027-01-05T10:00:00+03:30', '2027-01-05T06:30:00Z'],
  ['2027-01-05T10:00:00z', '2027-01-05T10:00:00Z'],
])('the server time %s is %s', (text, instant) => {
  expect(parseServerTime(text)).toBe(Date.parse(instant))
})
