import { randomUUID } from 'node:crypto'
import { expect, test } from 'vitest'
import { bootstrapSchema, type SyncResult, syncResultSchema } from '@/study/data/records/replies'
import { triedMobile } from '../auth/students'
import { newMobile, openTestApi } from '../testClient'

const started = Date.parse('2027-01-05T18:00:00Z')
const at = (minutes: number) => new Date(started + 60_000 * minutes).toISOString()
const event = (type: string, entity_id: string, payload: object, minutes = 0) => ({
  id: randomUUID(),
  device_id: 'phone',
  type,
  entity_id,
  occurred_at: at(minutes),
  payload,
})
const task = (title: string, more = {}) => ({
  title,
  priority: 'med',
  estimated_pomodoros: 1,
  book_id: 1101,
  topic_id: null,
  is_completed: false,
  due_date: null,
  ...more,
})

async function openStudent(mobile = newMobile) {
  const { client, control } = openTestApi()
  // 21:30 in Tehran.
  await control('POST', 'clock', { now: at(0) })
  const { call, signIn } = client()
  await signIn(mobile)
  const goTo = async (minutes: number) => {
    await control('POST', 'clock', { now: at(minutes) })
    await call('POST', 'auth/refresh')
  }
  return {
    call,
    goTo,
    sync: async (...events: unknown[]): Promise<SyncResult> =>
      syncResultSchema.parse((await call('POST', 'study/sync', { events })).body),
    bootstrap: async () => bootstrapSchema.parse((await call('GET', 'study/bootstrap')).body),
  }
}

test('the latest change of a task holds, whatever order changes come in', async () => {
  const { sync, bootstrap } = await openStudent()
  const done = event('task.upsert', 'a', task('فصل دو', { is_completed: true }), -5)
  const reply = await sync(
    done,
    event('task.upsert', 'a', task('فصل یک'), -9),
    event('task.upsert', 'b', task('ب'), -8),
  )
  expect(reply.tasks).toMatchObject([
    { id: 'a', title: 'فصل دو', book_ref: 'bio-11', book_label: 'زیست یازدهم', completed_at: at(-5) },
    { id: 'b' },
  ])
  expect(reply.today).toMatchObject({ completed_tasks: 1, task_count: 2 })
  await sync(event('task.delete', 'b', {}, -2), event('task.upsert', 'b', task('دیر رسید'), -3))
  expect((await bootstrap()).tasks.map(({ id }) => id)).toEqual(['a'])
})

test('a round goes on everywhere, counts once, and is rewarded in the first reply alone', async () => {
  const { sync, bootstrap, goTo } = await openStudent()
  await sync(event('task.upsert', 'a', task('زیست')))
  await sync(event('focus.start', 'round', { task_id: 'a', book_id: 1101, mode: 'pomodoro', planned_seconds: 1500 }))
  await goTo(10)
  expect((await bootstrap()).active_session).toMatchObject({ id: 'round', status: 'running', elapsed_seconds: 600 })
  await sync(event('focus.pause', 'round', { elapsed_seconds: 600 }, 10))
  await goTo(20)
  expect((await bootstrap()).active_session).toMatchObject({ status: 'paused', elapsed_seconds: 600, ends_at: null })

  await goTo(35)
  const completed = event('focus.complete', 'round', { elapsed_seconds: 1500 }, 35)
  const first = await sync(completed)
  expect(first).toMatchObject({
    active_session: null,
    rewards: [{ rule: 'focus_full', amount: 10 }],
    afarin: 10,
    today: { focus_seconds: 1500, completed_pomodoros: 1 },
    tasks: [{ id: 'a', focus_seconds: 1500, completed_pomodoros: 1 }],
    ever_focused: true,
  })
  const again = await sync(completed, event('focus.complete', 'round', { elapsed_seconds: 1500 }, 36))
  expect(again).toMatchObject({ rewards: [], afarin: 10, today: first.today })
  expect(again.acked_event_ids).toHaveLength(2)
})

test('a round over midnight counts on both days, and no day is missing', async () => {
  const { sync, goTo, call } = await openStudent()
  await goTo(3 * 1440)
  const { days } = await sync(event('focus.complete', 'round', { elapsed_seconds: 1800, planned_seconds: 1800 }, 160))
  expect(days).toEqual([
    { date: '2027-01-05', focus_seconds: 1200, lit: false },
    { date: '2027-01-06', focus_seconds: 600, lit: true },
    { date: '2027-01-07', focus_seconds: 0, lit: false },
    { date: '2027-01-08', focus_seconds: 0, lit: false },
  ])
  expect((await call('GET', 'study/books/bio-11/summary')).body).toMatchObject({ book_id: 1101, focus_seconds: 0 })
})

test('a lesson read to its end lights the day and is rewarded once, a week of such days too', async () => {
  const { sync, goTo } = await openStudent()
  const read = (goftar_key: string, day: number) =>
    event('reading.complete', `reading:${goftar_key}`, { book_ref: 'bio-11', goftar_key }, day * 1440)
  const rewards = []
  for (let day = 0; day < 7; day++) {
    await goTo(day * 1440)
    rewards.push((await sync(read(`lesson-${day}`, day), read('lesson-0', day))).rewards.map(({ rule }) => rule))
  }
  expect(rewards).toEqual([...Array(6).fill(['read_goftar']), ['read_goftar', 'streak_7']])
})

test('what cannot be understood is acknowledged and stops nothing', async () => {
  const { sync } = await openStudent()
  const bad = [event('task.upsert', 'x', { title: 5 }), event('unheard.of', 'y', {}), { id: 'z' }]
  const reply = await sync(...bad, event('task.upsert', 'a', task('سالم')))
  expect(reply.acked_event_ids).toHaveLength(4)
  expect(reply.tasks.map(({ id }) => id)).toEqual(['a'])
})

test("a book's marks are read in pages, from where the device stopped", async () => {
  const { sync, call } = await openStudent()
  const mark = (id: number, quote: string) => {
    const payload = { book_ref: 'bio-11', resource_id: null, page: id, kind: 'highlight', color: 'red', geometry: {} }
    return event('annotation.upsert', `mark-${id}`, { ...payload, quote, contents: '' })
  }
  await sync(...Array.from({ length: 60 }, (_, index) => mark(index, 'متن')))
  const read = async (since: string | null) =>
    (await call('GET', `study/books/bio-11/annotations${since ? `?since=${since}` : ''}`)).body
  let page = await read(null)
  const sizes = [page.items.length]
  for (; page.has_more; sizes.push(page.items.length)) page = await read(page.cursor)
  expect(sizes).toEqual([25, 25, 10])
  await sync(event('annotation.delete', 'mark-3', { book_ref: 'bio-11' }, 1), mark(4, 'تازه'))
  expect(await read(page.cursor)).toMatchObject({
    items: [{ id: 'mark-4', quote: 'تازه' }],
    tombstones: ['mark-3'],
    has_more: false,
  })
})

test('the tried student has a history, a new one has none', async () => {
  const { days, tasks, routines, today } = await (await openStudent(triedMobile)).bootstrap()
  expect(days.filter(({ lit }) => lit).length).toBeGreaterThan(20)
  expect([tasks.length > 5, routines.length, today.task_count > 3]).toEqual([true, 2, true])
  const fresh = await (await openStudent()).bootstrap()
  expect(fresh).toMatchObject({ tasks: [], days: [{ focus_seconds: 0 }], ever_focused: false, active_session: null })
})
