import { expect, test } from 'vitest'
import { trackListSchema } from '@/media/music/tracks/trackRecords'
import { triedMobile } from '../auth/students'
import { openTestApi } from '../testClient'

async function signedIn() {
  const { client, control } = openTestApi()
  const { call, signIn } = client()
  await signIn(triedMobile)
  const list = async () => trackListSchema.parse((await call('GET', 'study/tracks')).body)
  return { call, control, list }
}

test('a track is paid for once, and is playable from then on', async () => {
  const { call, control, list } = await signedIn()
  await control('PATCH', `accounts/${triedMobile}`, { economy: { afarin: 100 } })
  const { locked } = await list()
  const dear = locked.find(track => track.price_afarin > 100)!
  const cheap = locked.find(track => track.price_afarin <= 100)!
  const unlock = (id: string) => call('POST', `study/tracks/${id}/unlock`)

  expect(await unlock(dear.id)).toMatchObject({ status: 409, body: { error: { code: 'AFARIN_INSUFFICIENT' } } })
  expect(await unlock('nothing')).toMatchObject({ status: 404, body: { error: { code: 'FOCUS_TRACK_NOT_FOUND' } } })
  for (const _ of ['first', 'again']) {
    const { body } = await unlock(cheap.id)
    expect(body.balance).toBe(100 - cheap.price_afarin)
    expect(trackListSchema.parse(body).tracks.map(track => track.id)).toContain(cheap.id)
  }
})

test('a play and a mark count among those of all students, a repeated mark once', async () => {
  const { call, list } = await signedIn()
  const track = async () => (await list()).tracks.find(({ id }) => id === 'meh-sobh')!
  const { likes, listeners } = await track()
  await call('POST', 'study/tracks/meh-sobh/play')
  for (const _ of ['first', 'again']) await call('PUT', 'study/tracks/meh-sobh/favorite')
  expect(await track()).toMatchObject({ favorite: true, likes: likes + 1, listeners: listeners + 1 })
})
