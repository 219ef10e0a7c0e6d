import { randomUUID } from 'node:crypto'
import { expect, test, vi } from 'vitest'
import { minuteMs } from '@/core/time/durations'
import { bootstrapSchema, type SyncResult, syncResultSchema } from '@/study/data/records/replies'
import { areas } from '../areas'
import { triedMobile } from '../auth/students'
import { createApiServer } from '../core/server'
import { newMobile, openTestApi } from '../testClient'
import { studyDays } from './days'

const started = Date.parse('2027-01-05T18:00:00Z')
// The server's clock runs on after it is set. These tests compare exact seconds, so only `goTo` may move it.
vi.useFakeTimers({ toFake: ['Date'], now: started })

const at = (minutes: number) => new Date(started + minuteMs * minutes).toISOString()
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
  await control('POST', 'clock', { now: at(-1) })
  const { call, signIn } = client()
  await signIn(mobile)
  // 21:30 in Tehran, a minute after the account was made.
  await control('POST', 'clock', { now: at(0) })
  const goTo = async (minutes: number) => {
    await control('POST', 'clock', { now: at(minutes) })
    await call('POST', 'auth/refresh')
  }
  return {
    call,
    goTo,
    askTutor: () => control('POST', `accounts/${mobile}/question`),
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

test('a pause for a missed check-in is ignored once that check-in was confirmed, by a tap or by resuming', async () => {
  const { sync, goTo } = await openStudent()
  await goTo(110)
  const missed = (elapsed_seconds: number) => event('focus.pause', 'round', { elapsed_seconds }, 110)
  await sync(event('focus.start', 'round', { mode: 'stopwatch' }), event('focus.checkin', 'round', { block: 1 }, 51))
  expect((await sync(missed(3000))).active_session).toMatchObject({ status: 'running', elapsed_seconds: 6600 })
  expect((await sync(missed(6000))).active_session).toMatchObject({ status: 'paused', elapsed_seconds: 6000 })
  const resume = (minutes: number) => event('focus.resume', 'round', { elapsed_seconds: 6000 }, minutes)
  const resumed = await sync(resume(104), missed(6000))
  expect(resumed.active_session).toMatchObject({ status: 'running', checked_blocks: 2 })
  // The student's own pause, in the second of resuming, falls on the check-in too.
  expect((await sync(resume(110), missed(6000))).active_session).toMatchObject({ status: 'paused' })
})

test('a round whose end arrives before its start keeps all its minutes, and gets its book', async () => {
  const { sync, goTo, call } = await openStudent()
  await goTo(45)
  const { today } = await sync(
    event('focus.complete', 'round', { elapsed_seconds: 2700 }, 45),
    event('focus.start', 'round', { mode: 'countdown', planned_seconds: 2700, book_id: 1101 }),
  )
  expect(today.focus_seconds).toBe(2700)
  expect((await call('GET', 'study/books/bio-11/summary')).body.focus_seconds).toBe(2700)
})

test('no round is longer than a timer can run', async () => {
  const { sync, goTo } = await openStudent()
  await goTo(300)
  const forever = { planned_seconds: 1e12, elapsed_seconds: 1e12 }
  const { days } = await sync(event('focus.start', 'round', forever), event('focus.complete', 'round', forever, 300))
  expect(days.map(({ focus_seconds }) => focus_seconds)).toEqual([5400, 9000])
})

test('a round from a clock that stands in 1970 counts, and adds no decades to the history', async () => {
  const { sync } = await openStudent()
  const ended = { ...event('focus.complete', 'round', { elapsed_seconds: 600 }), occurred_at: '1970-01-02T00:00:00Z' }
  expect((await sync(ended)).days).toMatchObject([{ date: '2027-01-05', focus_seconds: 600 }])
})

test.each(['constructor', 'toString', '__proto__'])('the id %s reaches no built-in', async name => {
  const { sync, call } = await openStudent()
  const note = { resource_id: null, page: 1, kind: 'note', color: '', geometry: {}, quote: '', contents: name }
  const reply = await sync(
    event('annotation.upsert', 'leak', { ...note, book_ref: name }),
    event('annotation.upsert', 'note', { ...note, book_ref: 'bio-11' }),
    event('focus.complete', name, { elapsed_seconds: 600 }),
    event('reading.progress', 'read', { book_ref: name, volume: name, pages: { 1: 1 }, rounds: {} }),
    event('task.upsert', 'a', task(name)),
  )
  expect(reply).toMatchObject({ acked_event_ids: { length: 5 }, tasks: [{ title: name }] })
  expect([Object, Object.prototype.toString, Object.prototype].filter(builtIn => 'leak' in builtIn)).toEqual([])
  expect((await call('GET', 'study/books/bio-11/annotations')).body.items).toMatchObject([{ contents: name }])
  expect((await call('GET', `study/books/${name}/annotations`)).status).toBe(404)
  const subscription = { endpoint: 'https://push.test/1', keys: { valueOf: '' } }
  expect((await call('POST', 'me/notify/web-push', subscription)).status).toBe(422)
})

test('the streak and its reward count as the flame does: short rounds light a day, and ice keeps the run', async () => {
  const { sync, goTo, call } = await openStudent()
  const rewards = []
  for (const day of [0, 1, 2, 4, 5, 6, 7]) {
    await goTo(day * 1440)
    rewards.push((await sync(event('focus.complete', `day-${day}`, { elapsed_seconds: 300 }, day * 1440))).rewards)
  }
  expect(rewards).toMatchObject([...Array(6).fill([]), [{ rule: 'streak_7' }]])
  expect((await call('GET', 'afarin')).body.streak_days).toBe(7)
})

test('every run is rewarded once for its seventh day, whenever the server hears of it', async () => {
  const { sync, goTo, call } = await openStudent()
  const round = (day: number) => event('focus.complete', `day-${day}`, { elapsed_seconds: 300 }, day * 1440)
  const rewardsFor = async (...days: number[]) => (await sync(...days.map(round))).rewards.map(({ rule }) => rule)
  const isWeekDone = async () =>
    (await call('GET', 'afarin')).body.ways.find(({ rule }: { rule: string }) => rule === 'streak_7').done

  const first = []
  for (let day = 0; day < 14; day++) {
    await goTo(day * 1440)
    first.push(...(await rewardsFor(day)))
  }
  expect([first, await isWeekDone()]).toEqual([['streak_7'], true])
  // The second run is over when the phone tells of it, and then of the day that joins both.
  await goTo(40 * 1440)
  expect([await rewardsFor(20, 21, 22, 23, 24, 25, 26, 27), await isWeekDone()]).toEqual([['streak_7'], false])
  expect(await rewardsFor(18)).toEqual([])
})

test('a question to the tutor lights the day and counts towards the reward, without any event of the device', async () => {
  const { askTutor, bootstrap, goTo, call } = await openStudent()
  const revision = async () => (await call('GET', 'me/pulse')).body.revisions.study
  const unasked = await revision()
  for (let day = 0; day < 7; day++) {
    await goTo(day * 1440)
    await askTutor()
    expect((await bootstrap()).days.at(-1)).toMatchObject({ focus_seconds: 0, lit: true })
  }
  expect(await revision()).toBe(unasked + 7)
  expect((await call('GET', 'afarin/history')).body.items).toContainEqual(expect.objectContaining({ rule: 'streak_7' }))
})

test.each([
  ['quiz', true],
  ['podcast', true],
  ['counsel', false],
  ['duel', false],
])('what is charged as %s lights the day: %s', (action, isLit) => {
  const { accounts, clock, ledger } = createApiServer({ dataFile: null }, areas)
  const student = accounts.byMobile('09120000012')!
  ledger.charge(student, { action, price: 10 }, 'request')
  expect(studyDays(student, clock.now()).at(-1)!.lit).toBe(isLit)
})

test('the tried student has a history, a new one has none', async () => {
  const { days, tasks, routines, today } = await (await openStudent(triedMobile)).bootstrap()
  expect(days.filter(({ lit }) => lit).length).toBeGreaterThan(20)
  expect([tasks.length > 5, routines.length, today.task_count > 3]).toEqual([true, 2, true])
  const fresh = await (await openStudent()).bootstrap()
  expect(fresh).toMatchObject({ tasks: [], days: [{ focus_seconds: 0 }], ever_focused: false, active_session: null })
})
