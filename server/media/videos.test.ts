import { expect, test } from 'vitest'
import { focusVideoListSchema, unlockReplySchema } from '@/media/focus/videos/videoRecords'
import { newMobile, openTestApi } from '../testClient'

test('a video is paid for once, and then plays through its link until that ends', async () => {
  const { client, control } = openTestApi()
  const { call, signIn } = client()
  await signIn(newMobile)
  const unlock = (id: string) => call('POST', `study/focus-videos/${id}/unlock`)
  const list = async () => focusVideoListSchema.parse((await call('GET', 'study/focus-videos')).body)

  const locked = (await list()).videos.filter(({ url }) => url === null)
  expect(locked.map(({ preview_url }) => typeof preview_url)).toEqual(['string', 'string'])
  const { id, price_afarin } = locked[0]!
  expect(await unlock(id)).toMatchObject({ status: 409, body: { error: { code: 'AFARIN_INSUFFICIENT' } } })
  expect(await unlock('nothing')).toMatchObject({ status: 404, body: { error: { code: 'FOCUS_VIDEO_NOT_FOUND' } } })

  await control('PATCH', `accounts/${newMobile}`, { economy: { afarin: price_afarin + 5 } })
  for (const _ of [1, 2]) {
    const { videos, balance } = unlockReplySchema.parse((await unlock(id)).body)
    expect(balance).toBe(5)
    expect(videos.find(video => video.id === id)).toMatchObject({ owned: true, url: expect.any(String) })
  }
})
