import { afterEach, expect, test, vi } from 'vitest'
import { ApiError } from '@/core/api/apiError'
import { fakeServer } from '@/core/testPage'
import { storePendingInviteCode } from '@/economy/pendingCodes'
import { describeAuthError, fetchCampaignOffer, startLogin } from './authApi'

afterEach(() => {
  localStorage.clear()
  vi.unstubAllGlobals()
})

const flow = { flow_id: 'f'.repeat(20), next_step: 'otp', otp_sent: true, expires_at: '2026-09-23T08:00:00Z' }

test('a sign-in starts with what is known about the student, and nothing empty', async () => {
  const server = fakeServer(() => ({ body: flow }))
  await startLogin({ mobile: '09123456789', campaign: null })
  storePendingInviteCode('mina_24')
  await startLogin({ mobile: '09123456789', platform: 'bazaar', campaign: 'mehr_1405' })
  expect(server.calls.map(call => call.body)).toEqual([
    { mobile: '09123456789', client_kind: 'web' },
    {
      mobile: '09123456789',
      client_kind: 'web',
      platform: 'bazaar',
      campaign: 'mehr_1405',
      source: { invite: true },
    },
  ])
})

test.each([
  ['a short flow id', { flow_id: 'f'.repeat(19) }],
  ['a login page that is no address', { bale_login_url: 'bale' }],
])('%s is refused, in words for the student', async (_, part) => {
  fakeServer(() => ({ body: { ...flow, ...part } }))
  const failure = await startLogin({ mobile: '09123456789', campaign: null }).catch(error => error)
  expect(describeAuthError(failure)).toBe('خطایی رخ داد. دوباره تلاش کنید.')
})

test('an unknown gift code is no failure, a lost answer is one', async () => {
  fakeServer(({ path }) => (path.endsWith('/a%2Fb') ? { status: 404 } : undefined))
  expect(await fetchCampaignOffer('a/b')).toBe(null)
  await expect(fetchCampaignOffer('c')).rejects.toMatchObject({ status: 0 })
})

test.each([
  [400, { error: { code: 'OTP_EXPIRED' } }, 'کد منقضی شده است. یک کد تازه بگیرید.'],
  [400, { code: 'INVALID_OTP' }, 'کد واردشده صحیح نیست.'],
  [503, { code: 'OTHER' }, 'سرویس موقتاً در دسترس نیست. دوباره تلاش کنید.'],
  [429, null, 'تعداد درخواست‌ها زیاد است؛ کمی بعد دوباره تلاش کنید.'],
  [400, null, 'پیام سرور'],
])('a refusal %i %j reads "%s"', (status, body, text) => {
  expect(describeAuthError(new ApiError(status, body, 'پیام سرور'))).toBe(text)
})
