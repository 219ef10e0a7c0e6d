import { expect, test } from 'vitest'
import { triedMobile } from '../auth/students'
import { openTestApi } from '../testClient'

test("an account's state is merged by area, and its windows hear of it", async () => {
  const { client, control } = openTestApi()
  const { call, signIn } = client()
  await signIn(triedMobile)
  const before = (await call('GET', 'me/pulse')).body.revisions
  const patch = { economy: { free: 20, reserve: 100 }, flags: { duels: false } }
  expect((await control('PATCH', `accounts/${triedMobile}`, patch)).status).toBe(200)

  expect((await call('GET', 'velmor/wallet')).body).toMatchObject({ free: 20, reserve: 100, total: 120 })
  expect((await call('GET', 'me/flags')).body).toMatchObject({ flags: { duels: false } })
  const after = (await call('GET', 'me/pulse')).body.revisions
  const raised = Object.keys(after).filter(section => after[section] > before[section])
  expect(raised).toEqual(['wallet', 'afarin', 'shop', 'flags'])
  expect((await control('PATCH', `accounts/${triedMobile}`, { nothing: {} })).status).toBe(422)
})

test('the clock is set, moved and given back by a reset', async () => {
  const { client, control } = openTestApi()
  const { call, signIn } = client()
  const now = async () => {
    await signIn(triedMobile)
    return Date.parse((await call('GET', 'me/pulse')).body.server_time)
  }
  await control('POST', 'clock', { now: '2027-03-21T08:00:00+03:30' })
  await control('POST', 'clock', { advance: 3600 })
  expect(Math.abs((await now()) - Date.parse('2027-03-21T05:30:00Z'))).toBeLessThan(5000)
  await control('POST', 'reset')
  expect((await call('GET', 'me/pulse')).status).toBe(401)
  expect(Math.abs((await now()) - Date.now())).toBeLessThan(5000)
})
