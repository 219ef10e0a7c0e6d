import { IDBFactory } from 'fake-indexeddb'
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import { fakeServer, openPage, sessionOf } from '@/core/testPage'
import type { OutboxEvent } from '../data/records/outboxEvent'
import { fillDevice, fillDeviceUp } from '../data/store/testWindow'
import type { PageMark } from './pageMark'
// Compiled here, so that the first test does not wait for it.
import './marksSync'

type Sent = { events: Omit<OutboxEvent, 'createdAt'>[] }

beforeEach(() => {
  localStorage.clear()
  vi.stubGlobal('indexedDB', new IDBFactory())
})

const markOf = (id: string, more: Partial<PageMark> = {}): PageMark => ({
  id,
  bookId: 'bio-11',
  resourceId: 'volume-1',
  page: 12,
  kind: 'highlight',
  color: 'amber',
  geometry: { rects: [] },
  quote: 'یاخته',
  contents: '',
  createdAt: 1000,
  updatedAt: 1000,
  ...more,
})
const pulled = (mark: PageMark) => ({
  ...mark,
  resource_id: mark.resourceId,
  created_at: new Date(mark.createdAt).toISOString(),
  client_updated_at: new Date(mark.updatedAt).toISOString(),
})
const page = (more = {}) => ({ items: [], tombstones: [], cursor: null, has_more: false, ...more })

async function openMarks({ signedIn = true } = {}) {
  const core = await openPage()
  if (signedIn) await core.claimAccountOwner(sessionOf('student'))
  const [store, sync, arrival] = await Promise.all([
    import('./marksStore'),
    import('./marksSync'),
    import('./marksArrival'),
  ])
  return { ...core, ...store, ...sync, arrivalOf: (bookRef: string) => arrival.marksArrival.getState()[bookRef] }
}

test('the last change of a mark is sent, and nothing of marks on own files', async () => {
  const marks = await openMarks()
  const server = fakeServer(({ body }) => ({ body: { acked_event_ids: (body as Sent).events.map(({ id }) => id) } }))
  await marks.saveMark(markOf('own', { resourceId: 'asset:1' }))
  for (const quote of ['یک', 'دو', 'س'.repeat(5000)]) await marks.saveMark(markOf('a', { quote }))
  await marks.saveMark(markOf('b', { kind: 'bookmark' }))
  await marks.deleteMark(markOf('b', { kind: 'bookmark' }))
  await Promise.all([marks.flushMarksOutbox(), marks.flushMarksOutbox()])

  const [batch, ...more] = server.calls.map(call => (call.body as Sent).events)
  expect(more).toEqual([])
  expect(batch).toMatchObject([
    { type: 'annotation.upsert', entity_id: 'a', payload: { book_ref: 'bio-11', quote: 'س'.repeat(4000) } },
    { type: 'bookmark.delete', entity_id: 'b', payload: { book_ref: 'bio-11' } },
  ])
  expect(await marks.countUnsentMarks()).toBe(0)
  const stored = await marks.loadBookMarks('bio-11')
  expect(stored.map(({ id, quote }) => [id, quote.length])).toEqual([
    ['a', 5000],
    ['own', 5],
  ])
})

test('a pull goes on from where the last one stopped, and leaves newer and unsent marks alone', async () => {
  const marks = await openMarks()
  let answer = page()
  const server = fakeServer(({ method }) => (method === 'POST' ? undefined : { body: answer }))
  await marks.saveMark(markOf('unsent', { updatedAt: 5000 }))
  const listener = vi.fn()
  marks.subscribeMarks(listener)

  answer = page({
    items: [
      markOf('new'),
      markOf('unsent', { updatedAt: 9000, quote: 'دیگر' }),
      markOf('odd', { kind: 'x' as 'ink' }),
    ].map(pulled),
    cursor: '7',
  })
  expect(await marks.syncBookMarks('bio-11')).toBe(true)
  expect(listener.mock.calls).toEqual([['bio-11']])
  answer = page({ items: [pulled(markOf('new', { quote: 'کهنه' }))], tombstones: ['unsent', 'unknown'], cursor: '9' })
  expect(await marks.syncBookMarks('bio-11')).toBe(false)
  expect((await marks.loadBookMarks('bio-11')).map(({ id, quote }) => [id, quote])).toEqual([
    ['new', 'یاخته'],
    ['unsent', 'یاخته'],
  ])
  answer = page({ tombstones: ['new'], cursor: '11' })
  expect(await marks.syncBookMarks('bio-11')).toBe(true)
  await marks.syncBookMarks('bio-11')
  const asked = server.calls.filter(({ method }) => method === 'GET').map(({ path }) => path.split('/').at(-1))
  // The first two answers each held a change that was skipped, so they moved no cursor.
  expect(asked).toEqual(['annotations', 'annotations', 'annotations', 'annotations?since=11'])
})

test('a book whose marks could not be loaded is told from one that is known to have none', async () => {
  let isDown = true
  fakeServer(() => (isDown ? undefined : { body: page() }))
  const marks = await openMarks()
  await marks.syncBookMarks('bio-11')
  expect(marks.arrivalOf('bio-11')).toBe('failed')
  isDown = false
  await marks.syncBookMarks('bio-11')
  expect(marks.arrivalOf('bio-11')).toBe('here')

  isDown = true
  const later = await openMarks()
  await later.syncBookMarks('bio-11')
  expect(later.arrivalOf('bio-11'), 'after a reload without a network').toBe('here')
})

test("another device's later edit arrives once this device's older one has been sent", async () => {
  const marks = await openMarks()
  let isTaking = false
  fakeServer(({ method, path, body }) => {
    if (method === 'POST')
      return { body: { acked_event_ids: isTaking ? (body as Sent).events.map(({ id }) => id) : [] } }
    const items = path.includes('since=7') ? [] : [pulled(markOf('a', { updatedAt: 9000, quote: 'دیگر' }))]
    return { body: page({ items, cursor: '7' }) }
  })
  await marks.saveMark(markOf('a', { updatedAt: 5000 }))
  await marks.syncBookMarks('bio-11')
  isTaking = true
  await marks.syncBookMarks('bio-11')
  expect(await marks.loadBookMarks('bio-11')).toMatchObject([{ quote: 'دیگر' }])
})

test('a change from a device whose clock is behind still comes later than the one it changes', async () => {
  const marks = await openMarks()
  const ahead = Date.now() + 600_000
  await marks.saveMark(markOf('a', { updatedAt: ahead }))
  await marks.saveMark(markOf('a', { updatedAt: ahead - 300_000, quote: 'نو' }))
  await marks.deleteMark((await marks.loadBookMarks('bio-11'))[0]!)
  const server = fakeServer(({ body }) => ({ body: { acked_event_ids: (body as Sent).events.map(({ id }) => id) } }))
  await marks.flushMarksOutbox()
  const [event] = (server.calls[0]!.body as Sent).events
  expect(event).toMatchObject({ type: 'annotation.delete', occurred_at: new Date(ahead + 2).toISOString() })

  await marks.saveMark(markOf('a', { updatedAt: Date.now() }))
  expect(await marks.loadBookMarks('bio-11'), 'after an undo').toMatchObject([{ updatedAt: ahead + 3 }])
})

test('a change whose write was cut off is stored and sent after all, unless the mark has been changed since', async () => {
  const marks = await openMarks()
  const server = fakeServer(({ body }) => ({ body: { acked_event_ids: (body as Sent).events.map(({ id }) => id) } }))
  await marks.saveMark(markOf('cut'))
  await marks.saveMark(markOf('changed', { updatedAt: 3000, quote: 'نو' }))
  await marks.flushMarksOutbox()
  for (const id of ['cut', 'changed', 'new']) marks.keepSpareMark(markOf(id, { updatedAt: 2000, quote: 'مانده' }))

  const quotes = async () => (await marks.loadBookMarks('bio-11')).map(({ id, quote }) => [id, quote])
  const expected = [
    ['changed', 'نو'],
    ['cut', 'مانده'],
    ['new', 'مانده'],
  ]
  expect(await quotes()).toEqual(expected)
  await marks.flushMarksOutbox()
  expect((server.calls.at(-1)!.body as Sent).events.map(event => event.entity_id)).toEqual(['cut', 'new'])

  await marks.deleteMark(markOf('new'))
  expect(await quotes(), 'after a deletion').toEqual(expected.slice(0, 2))
})

test("a member's marks show in its collection, on the volume that stands for it", async () => {
  localStorage.setItem('study.collections', '{"both":[{"resourceId":"volume-1","bookId":"bio-11"}]}')
  const marks = await openMarks({ signedIn: false })
  const changed: string[] = []
  marks.subscribeMarks(ref => changed.push(ref))
  await marks.saveMark(markOf('a', { bookId: 'both' }))
  await marks.saveMark(markOf('b', { resourceId: null }))
  expect(changed).toEqual(['bio-11', 'both', 'bio-11', 'both'])
  expect((await marks.loadBookMarks('both')).map(({ id, bookId, resourceId }) => [id, bookId, resourceId])).toEqual([
    ['a', 'bio-11', 'volume-1'],
    ['b', 'bio-11', 'volume-1'],
  ])
})

test('a wipe leaves no mark on the device, and none waiting to be sent for the next student', async () => {
  const marks = await openMarks()
  fakeServer(() => undefined)
  const onDevice = async () => ({
    marks: (await marks.loadBookMarks('bio-11')).length,
    unsent: await marks.countUnsentMarks(),
  })
  await marks.saveMark(markOf('a'))
  expect(await onDevice()).toEqual({ marks: 1, unsent: 1 })
  await marks.wipeLocalData()
  expect(await onDevice()).toEqual({ marks: 0, unsent: 0 })
})

test('a slow pull does not delete a mark that an undo has brought back in the meantime', async () => {
  const marks = await openMarks()
  let isUndone = false
  fakeServer(async ({ method, body }) => {
    if (method === 'POST') return { body: { acked_event_ids: (body as Sent).events.map(({ id }) => id) } }
    if (isUndone) return { body: page() }
    isUndone = await marks.saveMark(markOf('a'))
    await marks.flushMarksOutbox()
    return { body: page({ tombstones: ['a'] }) }
  })
  await marks.syncBookMarks('bio-11')
  expect(await marks.loadBookMarks('bio-11')).toHaveLength(1)
})

/** A server with many marks of one book, in pages of 25. It doesn't answer from the mark on at which the line is cut. */
function serveMarks(count: number, { cutAt = () => count, quote = 'یاخته' } = {}) {
  return fakeServer(({ path }) => {
    const since = Number(path.split('since=')[1] ?? 0)
    if (since >= cutAt()) return undefined
    const items = Array.from({ length: 25 }, (_, index) => pulled(markOf(`mark-${since + index}`, { quote })))
    return { body: page({ items, cursor: String(since + 25), has_more: since + 25 < count }) }
  })
}

test('a new phone gets all marks of a book, and says that some are missing until then', async () => {
  let cut = 500
  const server = serveMarks(1000, { cutAt: () => cut })
  const first = await openMarks()
  await first.syncBookMarks('bio-11')
  expect(first.arrivalOf('bio-11')).toBe('failed')
  expect(await first.loadBookMarks('bio-11')).toHaveLength(500)

  const later = await openMarks()
  await later.syncBookMarks('bio-11')
  expect(later.arrivalOf('bio-11'), 'after a reload').toBe('failed')
  cut = 1000
  await later.syncBookMarks('bio-11')
  expect(later.arrivalOf('bio-11')).toBe('here')
  expect(await later.loadBookMarks('bio-11')).toHaveLength(1000)
  expect(server.calls.length, 'each page once, and two that did not come').toBe(42)
})

test('a list is whole although one of its marks has a change that is not sent yet', async () => {
  serveMarks(50)
  const first = await openMarks()
  await first.saveMark(markOf('mark-30', { updatedAt: 9000 }))
  await first.syncBookMarks('bio-11')
  expect(await first.loadBookMarks('bio-11')).toHaveLength(50)

  const later = await openMarks()
  fakeServer(() => undefined)
  await later.syncBookMarks('bio-11')
  expect(later.arrivalOf('bio-11')).toBe('here')
})

test('a server that never comes to an end is not asked for ever', async () => {
  const server = fakeServer(() => ({ body: page({ items: [pulled(markOf('a'))], cursor: '7', has_more: true }) }))
  const marks = await openMarks()
  await marks.syncBookMarks('bio-11')
  expect(server.calls.length).toBeLessThan(25)
  expect(marks.arrivalOf('bio-11')).toBe('failed')
})

test('a phone that can read no marks takes new ones and those of the server, and later has its own again', async () => {
  let isDown = true
  const sent: string[] = []
  fakeServer(({ method, body }) => {
    if (isDown) return undefined
    if (method === 'GET') return { body: page({ items: [pulled(markOf('known'))], cursor: '7' }) }
    const { events } = body as Sent
    sent.push(...events.map(event => event.entity_id))
    return { body: { acked_event_ids: events.map(({ id }) => id) } }
  })
  const first = await openMarks()
  await first.saveMark(markOf('unsent'))
  const makeRoom = fillDeviceUp()
  isDown = false
  const marks = await openMarks()
  const idsOf = async () => (await marks.loadBookMarks('bio-11')).map(({ id }) => id)
  await marks.saveMark(markOf('new'))
  await marks.syncBookMarks('bio-11')
  expect([await idsOf(), sent]).toEqual([['known', 'new'], ['new']])

  makeRoom()
  expect(await idsOf()).toEqual(['known', 'new', 'unsent'])
  await marks.saveMark(markOf('later', { bookId: 'math-11' }))
  await vi.waitFor(() => expect(sent).toEqual(expect.arrayContaining(['new', 'unsent', 'later'])))
})

test('marks for which a full phone has no room at all are fetched again after a reload, the others are not', async () => {
  onTestFinished(fillDevice())
  const server = serveMarks(200, { quote: 'س'.repeat(9000) })
  const first = await openMarks()
  await first.syncBookMarks('bio-11')
  expect(await first.loadBookMarks('bio-11')).toHaveLength(200)
  expect(server.calls).toHaveLength(8)

  const later = await openMarks()
  await later.syncBookMarks('bio-11')
  expect(await later.loadBookMarks('bio-11')).toHaveLength(200)
  expect(server.calls).toHaveLength(12)
})
