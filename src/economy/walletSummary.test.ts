import { expect, test } from 'vitest'
import { affordableCount, balanceLevel } from './balanceLevel'
import { walletSchema } from './economyRecords'
import { walletRefetchDelay } from './walletQuery'
import { readWallet, refillText, summarizeGiftLots } from './walletSummary'

const at = (clock: string) => `2027-01-05T${clock}Z`
const wallet = (more: object) => walletSchema.parse({ server_time: at('10:00:00'), ...more })

test.each([
  ['in two seconds', '10:00:02', 0, 5000],
  ['in a minute', '10:01:00', 10_000, 51_500],
  ['later', '10:03:00', 10_000, 120_000],
  ['now', '10:00:00', 0, 60_000],
])('a wallet whose next refill is due %s is read again in time', (_, clock, age, delay) => {
  expect(walletRefetchDelay(wallet({ next_refill_at: at(clock) }), age)).toBe(delay)
})

test('without a refill to come, the wallet is not read again by itself', () => {
  expect([walletRefetchDelay(undefined, 0), walletRefetchDelay(wallet({}), 0)]).toEqual([null, null])
})

test("server times are shown by the device's clock, which a stored wallet cannot tell", () => {
  const answer = wallet({ next_refill_at: at('11:00:00') })
  const received = Date.parse(at('10:05:00'))
  expect(readWallet(answer, received).nextRefillAt).toBe(Date.parse(at('11:05:00')))
  expect(readWallet(answer, 0).nextRefillAt).toBe(Date.parse(at('11:00:00')))
})

test('gifts are summed, those of the first hour apart', () => {
  const lot = (remaining: number, clock: string | null, source = 'grant') => ({
    source,
    remaining,
    label: '',
    expires_at: clock && at(clock),
  })
  const gifts = [lot(50, '12:00:00'), lot(30, '10:00:00'), lot(20, '10:40:00')]
  const others = [lot(9, '09:00:00', 'plan'), lot(9, null), lot(0, '09:00:00')]
  const soonest = { amount: 50, at: Date.parse(at('10:00:00')) }
  expect(summarizeGiftLots([...gifts, ...others])).toEqual({ total: 100, soonest })
  expect(summarizeGiftLots(others)).toBeNull()
})

test('a refill that is two days away is told in days, and a nearer one as a clock', () => {
  expect([2880, 2879, 61, 0].map(refillText)).toEqual(['2 روز', '47:59', '1:01', '0:00'])
})

test('a balance is low up to twenty', () => {
  expect([0, 20, 21].map(balanceLevel)).toEqual(['out', 'low', 'lit'])
})

test('a balance pays for whole units only, and for no more than wanted', () => {
  expect([affordableCount(95, 10, 3), affordableCount(9, 10, 5), affordableCount(50, 0, 10)]).toEqual([3, 0, 10])
})
