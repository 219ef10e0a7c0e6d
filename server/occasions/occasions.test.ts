import { expect, test } from 'vitest'
import { hourMs } from '@/core/time/durations'
import { occasionMeSchema } from '@/economy/occasions/occasionRecords'
import { newMobile, openTestApi } from '../testClient'

const claimPath = 'me/occasion/study-fest/claim'
const drawPath = 'occasions/study-fest/guest-gift'

test('a guest’s token fixes the amount for one account, which receives it once', async () => {
  const api = openTestApi()
  const [first, second] = [api.client(), api.client()]
  const { amount, token } = (await first.call('POST', drawPath, { src: null })).body
  // Every later draw gives 7, which the seeded range can't.
  await api.control('PATCH', 'occasion', { min_velmor: 7, max_velmor: 7 })
  await first.signIn(newMobile)
  const balance = async () => (await first.call('GET', 'velmor/wallet')).body.total
  const before = await balance()

  expect((await first.call('POST', claimPath, { token })).body).toMatchObject({ amount, new: true })
  expect((await first.call('POST', claimPath, { token: null })).body).toMatchObject({ amount, new: false })
  expect(await balance()).toBe(before + amount)
  expect(occasionMeSchema.parse((await first.call('GET', 'me/occasion')).body).claimed).toBe(amount)

  await second.signIn('09350000002')
  expect((await second.call('POST', claimPath, { token })).body).toMatchObject({ amount: 7, new: true })
})

test.each([
  ['not announced', { announce_at: 1, starts_at: 2, ends_at: 3 }, false, 'OCCASION_NOT_FOUND'],
  ['announced', { announce_at: -1, starts_at: 2, ends_at: 3 }, true, 'OCCASION_NOT_FOUND'],
  ['over', { announce_at: -3, starts_at: -2, ends_at: -1 }, false, 'OCCASION_OVER'],
])('an occasion that is %s gives nothing', async (_, hours, isShown, code) => {
  const api = openTestApi()
  const { call, signIn } = api.client()
  const instants = Object.entries(hours).map(([field, hour]) => [field, Date.now() + hour * hourMs])
  await api.control('PATCH', 'occasion', Object.fromEntries(instants))
  expect((await call('GET', 'occasions/current')).body.occasion !== null).toBe(isShown)
  expect((await call('POST', drawPath, {})).body.error.code).toBe(code)
  await signIn(newMobile)
  expect((await call('POST', claimPath, {})).body.error.code).toBe(code)
})
