/*
 * Checks the home widget's endpoints through the API: which statuses the designs answer to, the
 * one-time gift, and the pictures that the widgets refer to. The tests sign in through
 * openStudent, and the last one also asks a second API without a session.
 */
import { expect, test } from 'vitest'
import { homeWidgetSchema, liveStatuses, streakStatuses } from '@/widget/data/widgetRecords'
import { triedMobile } from '../auth/students'
import { openTestApi } from '../testClient'

async function openStudent() {
  const { client } = openTestApi()
  const { call, signIn } = client()
  await signIn(triedMobile)
  return call
}

test('the designs cover every status, and older shells get none for live ones', async () => {
  const call = await openStudent()
  const read = async (query: string) => homeWidgetSchema.parse((await call('GET', `me/home-widget${query}`)).body)
  const live = await read('?live=1')
  // Compared as sets, since several designs may share a status and their order doesn't matter
  // here.
  expect(new Set(live.designs.flatMap(({ when }) => when.statuses))).toEqual(
    new Set([...streakStatuses, ...liveStatuses]),
  )
  // A shell that doesn't send live=1 counts as an older one.
  const older = await read('')
  expect(new Set(older.designs.flatMap(({ when }) => when.statuses))).toEqual(new Set(streakStatuses))
  expect(older.live.enabled).toBe(false)
})

test('the gift for adding the widget is given once', async () => {
  const call = await openStudent()
  const balance = async () => (await call('GET', 'study/shop')).body.balance
  const before = await balance()
  const first = (await call('POST', 'me/home-widget/added?platform=android')).body
  const again = (await call('POST', 'me/home-widget/added?platform=android')).body
  // The amount is taken from the first answer, so the test holds for any size of gift.
  const { amount } = first.gift
  expect(first).toMatchObject({ rewards: [{ amount, currency: 'afarin' }], gift: { claimed: true } })
  expect(again).toEqual({ rewards: [], gift: { amount, claimed: true } })
  // Two claims must raise the balance by one amount only.
  expect(await balance()).toBe(before + amount)
  expect((await call('GET', 'me/home-widget')).body.gift).toEqual({ amount, claimed: true })
})

test('every picture of a design is there for any page, without a session', async () => {
  const call = await openStudent()
  const { widgets } = (await call('GET', 'me/home-widget?live=1')).body
  // Searching the serialized widgets finds the paths however deeply they are nested.
  const paths = new Set(JSON.stringify(widgets).match(/home-widget\/assets\/[a-z-]+\?h=[0-9a-f]+/g))
  // Without this, an empty set would let the loop below pass unchecked.
  expect(paths.size).toBeGreaterThan(5)
  const { createApi } = await import('../createApi')
  // Nobody has signed in to this API, so a 200 shows that pictures need no session.
  const api = createApi({ dataFile: null })
  for (const path of paths) {
    const answer = await api.fetch(new Request(`http://localhost/api/v1/${path}`))
    expect([answer.status, answer.headers.get('access-control-allow-origin')], path).toEqual([200, '*'])
  }
  expect((await api.fetch(new Request('http://localhost/api/v1/home-widget/assets/none?h=1'))).status).toBe(404)
})
