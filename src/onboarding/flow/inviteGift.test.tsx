import { beforeEach, expect, test, vi } from 'vitest'
import { readToldGiftCodes } from '@/auth/gifts/toldGifts'
import { fakeServer } from '@/core/testPage'
import { alreadyCounted, announceBalanceChange } from '@/economy/balanceChange'
import { storePendingInviteCode } from '@/economy/pendingCodes'
import { claimOwedInviteGift, claimPendingInviteGift } from './inviteGift'

vi.mock('@/economy/balanceChange', async original => ({
  ...(await original<object>()),
  announceBalanceChange: vi.fn(),
}))

beforeEach(() => {
  vi.useFakeTimers()
  vi.mocked(announceBalanceChange).mockClear()
  localStorage.clear()
  storePendingInviteCode('MINA_24')
})

const gift = { body: { ok: true, invitee_velmor: 20, referrer_name: 'مینا' } }

/** Redeems with these answers, the last one for all further tries. */
async function claim(...answers: ({ status?: number; body?: unknown } | undefined)[]) {
  const { calls } = fakeServer(() => (answers.length > 1 ? answers.shift() : answers[0]))
  const claiming = claimPendingInviteGift()
  await vi.runAllTimersAsync()
  await claiming
  return calls
}

test('a bad network does not cost the friends their gift', async () => {
  const calls = await claim(undefined, { status: 503 }, { body: '<html>Blocked</html>' }, gift)
  expect(calls.map(call => call.body)).toEqual(Array(4).fill({ code: 'MINA_24' }))
  expect(announceBalanceChange).toHaveBeenCalledExactlyOnceWith(
    expect.objectContaining({ currency: 'velmor', delta: 20, reason: 'هدیهٔ مینا', at: alreadyCounted }),
  )
  expect(readToldGiftCodes()).toContain('mina_24')
  expect(await claim(gift)).toEqual([])
})

test('what could not be asked today is asked at the next start', async () => {
  await claim(undefined)
  const { calls } = fakeServer(() => gift)
  await claimOwedInviteGift()
  expect(calls).toHaveLength(1)
  expect(announceBalanceChange).toHaveBeenCalledOnce()
})

test.each([{ status: 422 }, { body: { ok: false, error: 'UNKNOWN_CODE' } }])(
  '%j is an answer for good',
  async answer => {
    expect(await claim(answer)).toHaveLength(1)
    expect(await claim(gift)).toHaveLength(0)
    expect(announceBalanceChange).not.toHaveBeenCalled()
  },
)
