import { expect, test } from 'vitest'
import { guideSchema, sentMarksSchema } from '@/guides/guideApi'
import { newMobile, openTestApi } from '../testClient'

test('keeps marks to the millisecond, and rewards the first time that a tour is seen to its end', async () => {
  const { call, signIn } = openTestApi().client()
  await signIn(newMobile)
  const put = async (state: string, at: string) => {
    const marks = [{ key: 'tour:home', version: 1, state, at, reached: 2, total: 7 }]
    return sentMarksSchema.parse((await call('PUT', 'me/guide/marks', { marks })).body)
  }
  const giftOfHome = async () => {
    const { tours } = guideSchema.parse((await call('GET', 'me/guide')).body)
    expect(tours).toHaveLength(7)
    return tours.find(({ id }) => id === 'home')!.reward
  }
  expect((await put('skipped', '2027-01-05T10:00:00.123Z')).rewards).toEqual([])
  expect(await giftOfHome()).toEqual({ amount: 30, earned: false })

  const done = await put('done', '2027-01-05T10:00:00.456Z')
  expect(done.marks['tour:home']).toMatchObject({ state: 'done', at: Date.parse('2027-01-05T10:00:00.456Z') })
  expect(done.rewards).toMatchObject([{ rule: 'guide', amount: 30, currency: 'afarin' }])
  expect(await giftOfHome()).toEqual({ amount: 30, earned: true })

  // An older mark changes nothing, and seeing the tour again earns nothing.
  expect((await put('skipped', '2027-01-05T10:00:00.400Z')).marks['tour:home']!.state).toBe('done')
  expect((await put('done', '2027-01-06T10:00:00.000Z')).rewards).toEqual([])
})
