import { QueryClient } from '@tanstack/react-query'
import { IDBFactory } from 'fake-indexeddb'
import { openDB } from 'idb'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { fakeServer, openPage, sessionOf } from '@/core/testPage'
import type { OutboxEvent } from '../records/outboxEvent'
import { bootstrapSchema } from '../records/replies'
import { studyTaskSchema } from '../records/tasks'
import { controlClock, passTime } from '../store/testWindow'
// Compiled here, so that the first test does not wait for it.
import './studyEngine'

type Sent = { events: OutboxEvent[] }

beforeEach(() => {
  localStorage.clear()
  vi.stubGlobal('indexedDB', new IDBFactory())
})
afterEach(() => vi.useRealTimers())

const record = (more = {}) => ({ preferences: {}, today: {}, server_time: '2026-03-25T08:00:00.000Z', ...more })
const task = { id: 'a', title: 'زیست', priority: 'med', estimated_pomodoros: 1, client_updated_at: '' }
const tasksOf = (body: unknown) => (body as Sent).events.map(event => event.entity_id)
const idsOf = (body: unknown) => (body as Sent).events.map(({ id }) => id)

async function openWindow() {
  const core = await openPage()
  await core.claimAccountOwner(sessionOf('student'))
  const [engine, sending, record, writes, database, outbox, store] = await Promise.all([
    import('./studyEngine'),
    import('./sendOutbox'),
    import('./serverReply'),
    import('../device/writeQueue'),
    import('../device/studyDatabase'),
    import('../records/outboxEvent'),
    import('../store/studyStore'),
  ])
  const queue = async (count: number) => {
    for (let number = 0; number < count; number++) {
      await database.queueOutboxEvent(outbox.makeOutboxEvent('task.upsert', `task-${number}`, {}))
    }
  }
  const read = store.useStudyStore.getState
  return { ...core, ...engine, ...sending, ...record, ...writes, ...database, ...outbox, queue, read }
}

test('a server that is out of reach is asked ever more seldom, until it answers', async () => {
  const window = await openWindow()
  await window.queue(1)
  controlClock('2026-03-25T08:00:00Z')
  vi.spyOn(Math, 'random').mockReturnValue(0.5)
  let isReachable = false
  const server = fakeServer(({ body }) =>
    isReachable ? { body: record({ acked_event_ids: idsOf(body) }) } : undefined,
  )
  const callsAfter = async (seconds: number) => {
    await passTime(seconds, seconds)
    return server.calls.length
  }
  void window.flushStudyOutbox()
  let calls = await callsAfter(0.1)
  for (const wait of [1, 2, 4, 8, 16, 32, 60, 60]) {
    expect(await callsAfter(wait - 0.2)).toBe(calls)
    expect(await callsAfter(0.2)).toBe(++calls)
  }
  isReachable = true
  expect(await callsAfter(60)).toBe(++calls)
  expect(await callsAfter(60)).toBe(calls)
  expect(await window.readOutbox()).toEqual([])
})

test('before a sign-out everything is sent, out of sight too, for as long as the server takes some', async () => {
  const window = await openWindow()
  // The retry that this test leaves behind must not call the next test's server.
  controlClock('2026-03-25T08:00:00Z')
  const hidden = vi.spyOn(document, 'hidden', 'get').mockReturnValue(true)
  await window.queue(250)
  let taken = 100
  const server = fakeServer(({ body }) => ({ body: record({ acked_event_ids: idsOf(body).slice(0, taken) }) }))
  await window.sendAllStudyEvents()
  expect(server.calls.map(({ body }) => idsOf(body).length)).toEqual([100, 100, 50])
  // The oldest change goes first.
  expect(server.calls.flatMap(({ body }) => tasksOf(body))).toEqual(
    Array.from({ length: 250 }, (_, number) => `task-${number}`),
  )
  await window.queue(3)
  taken = 0
  expect(await window.countUnsentStudyEvents()).toBe(3)
  expect(server.calls).toHaveLength(4)
  hidden.mockRestore()
})

test('a change that is stored while a flush finds the outbox empty is still sent', async () => {
  const window = await openWindow()
  const server = fakeServer(({ body }) => ({ body: record({ acked_event_ids: idsOf(body) }) }))
  await window.readOutbox()
  const getAll = IDBIndex.prototype.getAll
  const reading = vi.spyOn(IDBIndex.prototype, 'getAll').mockImplementationOnce(function (this: IDBIndex) {
    void window.queue(1)
    void window.flushStudyOutbox()
    return getAll.call(this)
  })
  await window.flushStudyOutbox()
  await vi.waitFor(() => expect(server.calls).toHaveLength(1))
  reading.mockRestore()
})

test.each(['acknowledges nothing', 'cannot be merged'])(
  'a response that %s is followed by a later retry',
  async fault => {
    const window = await openWindow()
    await window.queue(1)
    controlClock('2026-03-25T08:00:00Z')
    const isAcknowledged = fault === 'cannot be merged'
    const server = fakeServer(({ body }) => {
      void window.flushStudyOutbox()
      return { body: record({ acked_event_ids: isAcknowledged ? idsOf(body) : [] }) }
    })
    const deleting = vi.spyOn(IDBObjectStore.prototype, 'delete').mockImplementation(() => {
      throw new Error('The disk is full')
    })
    void window.flushStudyOutbox()
    await passTime(0.5)
    expect(server.calls).toHaveLength(1)
    await passTime(1)
    expect(server.calls).toHaveLength(2)
    deleting.mockRestore()
  },
)

test('a change that is stored after the server was heard waits for the next answer', async () => {
  const window = await openWindow()
  const { useStudyStore } = await import('../store/studyStore')
  const server = fakeServer(({ body }) => ({ body: record({ acked_event_ids: body ? idsOf(body) : [] }) }))
  const changeOf = (id: string) => ({ ...window.makeOutboxEvent('task.upsert', id, {}), before: { title: 'زیست' } })
  await window.queueOutboxEvent(changeOf('first'))
  const database = await openDB('orvane-study')
  // The student has changed the second task before the answer was merged, so the change may carry older data.
  const stop = useStudyStore.subscribe(({ pendingCount }, before) => {
    if (pendingCount === before.pendingCount) return
    stop()
    void database.put('outbox', changeOf('second'))
  })
  void window.flushStudyOutbox()
  await vi.waitFor(() => expect(server.calls).toHaveLength(3))
  expect(server.calls.map(({ body }) => body && tasksOf(body))).toEqual([undefined, ['first'], ['second']])
  database.close()
})

test('an answer that a newer one has overtaken is not asked for again', async () => {
  const window = await openWindow()
  const changeOf = (id: string) => ({ ...window.makeOutboxEvent('task.upsert', id, {}), before: { title: 'زیست' } })
  const server = fakeServer(async ({ body }) => {
    if (server.calls.length > 1) return { body: record({ acked_event_ids: body ? idsOf(body) : [] }) }
    const newer = record({ server_time: '2026-03-25T08:00:01.000Z' })
    await window.mergeServerReply(bootstrapSchema.parse(newer), Date.now())
    // The newer one was merged without this change, which therefore waits for the next answer.
    await window.queueOutboxEvent(changeOf('second'))
    return { body: record() }
  })
  await window.queueOutboxEvent(changeOf('first'))
  await window.flushStudyOutbox()
  expect(server.calls.map(({ body }) => body && tasksOf(body))).toEqual([undefined, ['first']])
})

test('an answer that could not be stored was not heard, although another window has heard the server before', async () => {
  const window = await openWindow()
  const other = await openWindow()
  await other.mergeServerReply(bootstrapSchema.parse(record()), Date.now())
  await window.queueOutboxEvent({ ...window.makeOutboxEvent('task.upsert', 'first', {}), before: { title: 'زیست' } })
  controlClock('2026-03-25T08:00:00Z')
  const newer = record({ server_time: '2026-03-25T08:00:01.000Z' })
  const server = fakeServer(({ body }) => ({ body: { ...newer, acked_event_ids: body ? idsOf(body) : [] } }))
  vi.spyOn(IDBObjectStore.prototype, 'put').mockImplementationOnce(() => {
    throw new Error('The disk is full')
  })
  void window.flushStudyOutbox()
  await passTime(2)
  expect(server.calls.map(({ body }) => body && tasksOf(body))).toEqual([undefined, undefined, ['first']])
})

test('a change that another window stores after the newer answer waits for the next one', async () => {
  const window = await openWindow()
  const other = await openWindow()
  const server = fakeServer(async ({ body }) => {
    if (server.calls.length > 1) {
      return { body: record({ server_time: '2026-03-25T08:00:01.000Z', acked_event_ids: body ? idsOf(body) : [] }) }
    }
    // On a slow line the lease expires, and the other window sends the change first.
    localStorage.removeItem('orvane-study-sync-lease')
    await other.flushStudyOutbox()
    await other.queueOutboxEvent({ ...other.makeOutboxEvent('task.upsert', 'second', {}), before: { title: 'زیست' } })
    return { body: record() }
  })
  // The device's clock is ahead, and the first window has dated its events by it.
  const first = window.makeOutboxEvent('task.upsert', 'first', {}, Date.now() + 60_000)
  await window.queueOutboxEvent({ ...first, before: { title: 'زیست' } })
  await window.flushStudyOutbox()
  await vi.waitFor(async () => expect(await window.readOutbox()).toEqual([]))
  const sent = server.calls.map(({ body }) => body && tasksOf(body))
  expect(sent).toEqual([undefined, undefined, ['first'], undefined, ['second']])
})

test('a change that took the place of one which another window has sent waits for an answer too', async () => {
  const window = await openWindow()
  const changeOf = (id: string) => window.makeOutboxEvent('task.upsert', id, {})
  const server = fakeServer(async ({ body }) => {
    if (server.calls.length === 1) await window.queueOutboxEvent(changeOf('second'))
    return { body: record({ acked_event_ids: body ? idsOf(body) : [] }) }
  })
  await window.queueOutboxEvent(changeOf('first'))
  const database = await openDB('orvane-study')
  await window.flushStudyOutbox()
  const outbox = database.transaction('outbox', 'readwrite').objectStore('outbox')
  void outbox.clear()
  await outbox.put({ ...changeOf('third'), before: { title: 'زیست' } })
  await vi.waitFor(async () => expect(await window.readOutbox()).toEqual([]))
  database.close()
  expect(server.calls.map(({ body }) => body && tasksOf(body))).toEqual([['first'], undefined, ['third']])
})

test('an event that the server does not take stops no other, and is not sent without pause', async () => {
  const window = await openWindow()
  await window.queue(101)
  controlClock('2026-03-25T08:00:00Z')
  const server = fakeServer(({ body }) => {
    const taken = (body as Sent).events.filter(event => event.entity_id !== 'task-0')
    return { body: record({ acked_event_ids: taken.map(({ id }) => id) }) }
  })
  void window.flushStudyOutbox()
  await passTime(10)
  expect((await window.readOutbox()).map(event => event.entity_id)).toEqual(['task-0'])
  expect(server.calls.length).toBeLessThan(8)
})

test('an outbox that cannot be read does not count as empty before a sign-out', async () => {
  const window = await openWindow()
  await window.queue(2)
  await window.reloadStudyStore()
  const reading = vi.spyOn(IDBIndex.prototype, 'getAll').mockImplementation(() => {
    throw new Error('The disk is broken')
  })
  expect(await window.countUnsentStudyEvents()).toBe(2)
  reading.mockRestore()
})

test('without locks, the window that holds the lease sends alone', async () => {
  const window = await openWindow()
  await window.queue(1)
  const server = fakeServer(({ body }) => ({ body: record({ acked_event_ids: idsOf(body) }) }))
  localStorage.setItem('orvane-study-sync-lease', `${Date.now() + 5000}:other`)
  await window.flushStudyOutbox()
  expect(server.calls).toEqual([])
  localStorage.setItem('orvane-study-sync-lease', `${Date.now() - 1}:other`)
  await window.flushStudyOutbox()
  expect(server.calls).toHaveLength(1)
  expect(localStorage.getItem('orvane-study-sync-lease')).toBeNull()
})

test('what another window wrote while this one was writing shows afterwards', async () => {
  const window = await openWindow()
  await window.reloadStudyStore()
  void window.studyWriteQueue.run(() => new Promise(resolve => setTimeout(resolve, 50)))
  void window.storeTasks(
    [studyTaskSchema.parse({ ...task, is_completed: false })],
    [window.makeOutboxEvent('', '', {})],
  )
  await window.reloadStudyStore()
  expect(window.read().tasks).toHaveLength(1)
})

test('an answer that arrives during a sign-out leaves nothing on the device', async () => {
  const window = await openWindow()
  let answer = (_: { body: object }) => {}
  const server = fakeServer(({ path }) =>
    path.endsWith('/bootstrap')
      ? new Promise(resolve => {
          answer = resolve
        })
      : { body: {} },
  )
  const stop = window.startStudyEngine(new QueryClient())
  await vi.waitFor(() => expect(server.sent()).toContain('GET /api/v1/study/bootstrap'))
  // The database is empty by now, the device not yet released.
  window.registerWipeHook(async () => {
    answer({ body: record({ tasks: [{ ...task, is_completed: false }] }) })
    await new Promise(resolve => setTimeout(resolve, 50))
  })
  await window.logout()
  expect((await window.loadOfflineState())?.tasks).toEqual([])
  stop()
})

test.each(['this', 'another'])(
  'answers that arrive after a sign-out in %s window leave nothing on the device',
  async where => {
    const window = await openWindow()
    await window.queue(1)
    const late = record({ tasks: [{ ...task, is_completed: false }] })
    let answer = () => {}
    const server = fakeServer(async ({ path, body }) => {
      if (!path.endsWith('/sync')) return { body: {} }
      await new Promise<void>(resolve => (answer = resolve))
      return { body: { ...late, acked_event_ids: idsOf(body) } }
    })
    const client = new QueryClient()
    const flushing = window.flushStudyOutbox(client)
    await vi.waitFor(() => expect(server.sent()).toEqual(['POST /api/v1/study/sync']))
    await (where === 'this' ? window : await openWindow()).logout()

    answer()
    await flushing
    // A fetched record takes this way. It isn't awaited, because after a sign-out here it waits for the next sign-in.
    void window.mergeServerReply(bootstrapSchema.parse(late), Date.now())
    await new Promise(resolve => setTimeout(resolve, 50))
    expect((await window.loadOfflineState())?.tasks).toEqual([])
    expect(client.getQueryData(['study', 'bootstrap'])).toBeUndefined()
  },
)

test('a record that was overtaken on its way undoes nothing', async () => {
  const window = await openWindow()
  const client = new QueryClient()
  const reply = (seconds: number, is_completed: boolean) => {
    const server_time = new Date(Date.parse('2026-03-25T08:00:00Z') + 1000 * seconds).toISOString()
    return { body: record({ server_time, tasks: [{ ...task, is_completed }] }) }
  }
  const answers = [reply(0, false), reply(2, true), reply(1, false), reply(3, false)]
  fakeServer(() => answers.shift())
  const stop = window.startStudyEngine(client)
  const isDone = () => window.read().tasks[0]?.is_completed
  await vi.waitFor(() => expect(isDone()).toBe(false))
  for (const expected of [true, true, false]) {
    await window.syncStudyNow(client)
    await new Promise(resolve => setTimeout(resolve, 50))
    // On a busy machine, an answer takes longer to be merged.
    await vi.waitFor(() => expect(isDone()).toBe(expected))
  }
  stop()
})

test("changes from other devices still arrive after the server's clock was set back", async () => {
  const window = await openWindow()
  const client = new QueryClient()
  let latest = record({ server_time: '2026-03-25T08:00:00.000Z', tasks: [{ ...task, is_completed: false }] })
  fakeServer(() => ({ body: latest }))
  const stop = window.startStudyEngine(client)
  const isDone = () => window.read().tasks[0]?.is_completed
  await vi.waitFor(() => expect(isDone()).toBe(false))
  latest = record({ server_time: '2026-03-25T07:58:00.000Z', tasks: [{ ...task, is_completed: true }] })
  await window.syncStudyNow(client)
  await vi.waitFor(() => expect(isDone()).toBe(true))
  stop()
})
