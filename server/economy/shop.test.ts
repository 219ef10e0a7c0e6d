import { expect, test } from 'vitest'
import { type AvatarConfig, defaultAvatar } from '@/avatar/data/avatar'
import { bootstrapSchema } from '@/study/data/records/replies'
import { newMobile, openTestApi } from '../testClient'

test('a look is kept only when the student owns everything in it, bought or given', async () => {
  const { client, control } = openTestApi()
  const { call, signIn } = client()
  await signIn(newMobile)
  let second = 0
  const wear = async (changes: Partial<AvatarConfig>) => {
    const occurred_at = new Date(Date.now() - 60_000 + 1000 * second++).toISOString()
    const payload = { ...defaultAvatar, ...changes }
    const change = { type: 'avatar.update', entity_id: 'study-avatar', payload }
    await call('POST', 'study/sync', {
      events: [{ id: crypto.randomUUID(), device_id: 'phone', occurred_at, ...change }],
    })
    return bootstrapSchema.parse((await call('GET', 'study/bootstrap')).body).preferences.avatar
  }

  expect(await wear({ skin: 4, mug: true })).toEqual(defaultAvatar)
  await control('PATCH', `accounts/${newMobile}`, { economy: { afarin: 100 } })
  await call('POST', 'study/shop/purchase', { items: ['mug'] })
  expect(await wear({ skin: 4, mug: true })).toMatchObject({ skin: 4, mug: true })

  const gifts = { frame: 'flame', widgets: { wall: 'torch', 'sill-right': 'lantern' } } as const
  expect((await call('POST', 'study/shop/purchase', { items: ['torch'] })).status).toBe(422)
  expect((await wear(gifts)).frame).toBe('none')
  await control('PATCH', `accounts/${newMobile}`, { economy: { shop_items: ['frame-flame', 'torch', 'lantern'] } })
  expect(await wear(gifts)).toMatchObject(gifts)
})
