import { expect, test } from 'vitest'
import { liveNoticeBatchSchema } from '@/notices/live/liveNotice'
import { announcementSchema } from '@/notices/news/announcement'
import { reminderSchema } from '@/notices/reminders'
import { openTestApi } from '../testClient'

const mobile = '09120000020'

test('holds a request for live notices until there is one', async () => {
  const api = openTestApi()
  const { call, signIn } = api.client()
  await signIn(mobile)
  const notice = { kind: 'cheer', title: 'آفرین', body: '', url: '', tag: null }
  const tell = (...notices: object[]) => api.control('PATCH', `accounts/${mobile}`, { notices: { notices } })
  const ask = async (query = '') => liveNoticeBatchSchema.parse((await call('GET', `play/live${query}`)).body)

  await tell(notice)
  expect(await ask()).toEqual({ after: 1, notices: [] })
  let isAnswered = false
  const held = ask('?after=1').finally(() => {
    isAnswered = true
  })
  await new Promise(resolve => setTimeout(resolve, 300))
  expect(isAnswered).toBe(false)
  await tell(notice, { ...notice, title: 'باز هم' })
  expect(await held).toMatchObject({ after: 2, notices: [{ title: 'باز هم' }] })
})

test('the seeds are as the app reads them', async () => {
  const { call, signIn } = openTestApi().client()
  await signIn(mobile)
  announcementSchema.parse((await call('GET', 'me/announcement')).body.announcement)
  reminderSchema
    .array()
    .nonempty()
    .parse((await call('GET', 'me/notify/reminders')).body.items)
})
