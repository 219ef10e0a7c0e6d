// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { BookTopic } from '@/books/progress/bookChapters'
import type { BookRecord } from '@/core/nav/bookRecord'
import { newMobile, openTestApi } from '../testClient'

type Api = ReturnType<typeof openTestApi>
type Client = ReturnType<Api['client']>

let api: Api
beforeEach(() => {
  api = openTestApi()
  localStorage.clear()
})
afterEach(() => api.close())

const book = { id: 'bio-11', volumes: [{ resourceId: 'v1' }] } as BookRecord
const lesson = (id: string, pageStart: number, pageEnd: number): BookTopic => ({
  ...{ id, label: id, number: null, parentId: 'chapter', resourceId: 'v1' },
  ...{ pageStart, pageEnd },
})
const topics = [{ ...lesson('chapter', 10, 40), parentId: null }, lesson('first', 10, 15), lesson('second', 16, 40)]

/** A window of the app with the book open: modules of its own, on the device's one store. */
async function openWindow(client: Client) {
  vi.resetModules()
  const sent: { payload: { pages: Record<string, number> } }[] = []
  vi.doMock('@/core/api/apiFetch', () => ({
    apiFetch: async (path: string, { method = 'GET', body }: { method?: 'GET' | 'POST'; body?: never } = {}) => {
      if (body) sent.push(...(body as { events: typeof sent }).events)
      const answer = await client.call(method, path.replace('/api/v1/', ''), body)
      if (answer.status !== 200) throw new Error(`${answer.status}`)
      return answer.body
    },
  }))
  vi.doMock('@/core/owner/accountOwner', () => ({
    whenSessionClaimed: async () => {},
    isOwnerSignedIn: () => true,
    getAccountOwner: () => 'student',
  }))
  vi.doMock('@/study/shared/readingComplete', () => ({ queueReadingComplete: vi.fn() }))
  const [{ renderHook, act }, { buildBookChapters }, { useBookStudyProgress }, sync, { flushReadingOutbox }] =
    await Promise.all([
      import('@testing-library/react'),
      import('@/books/progress/bookChapters'),
      import('@/books/progress/useBookStudyProgress'),
      import('@/books/store/readingSync'),
      import('@/books/store/readingOutbox'),
    ])
  const outline = buildBookChapters(topics)
  const { result } = renderHook(() => useBookStudyProgress(book.id, outline, book))
  const countsOf = (...pages: number[]) => pages.map(page => result.current.countOf(page, 'v1'))
  return {
    sent,
    countsOf,
    read: (...pages: number[]) =>
      act(() => {
        for (const page of pages) result.current.studyPage(page, 'v1')
      }),
    progress: () => result.current,
    send: () => act(flushReadingOutbox),
    sync: () => act(sync.syncReading),
  }
}

async function signIn() {
  // The page's own Request, which the test API is called with, drops cookies.
  const client = api.client('native')
  await client.signIn(newMobile)
  return client
}

test('pages read in two windows and on a second device count everywhere', async () => {
  const client = await signIn()
  const one = await openWindow(client)
  const two = await openWindow(client)
  await one.read(10, 11, 12)
  await two.read(40)
  await two.send()
  await one.read(13)
  await one.sync()
  await two.sync()

  localStorage.clear()
  const otherDevice = await openWindow(await signIn())
  await otherDevice.read(20)
  await otherDevice.sync()

  const pages = [10, 11, 12, 13, 20, 40]
  expect(otherDevice.countsOf(...pages)).toEqual([1, 1, 1, 1, 1, 1])
  const { body } = await client.call('GET', 'study/reading')
  expect(body.books).toMatchObject([{ volumes: { v1: Object.fromEntries(pages.map(page => [page, 1])) } }])
  const counts = [one, two, otherDevice].flatMap(({ sent }) =>
    sent.flatMap(({ payload }) => Object.values(payload.pages)),
  )
  expect(counts).toEqual(counts.map(() => 1))
})

test('what is unmarked on one device is gone on the other', async () => {
  const client = await signIn()
  const window = await openWindow(client)
  await window.read(10, 11)
  await window.sync()
  const stored = { ...localStorage }

  localStorage.clear()
  const other = await openWindow(client)
  await other.sync()
  expect(other.countsOf(10, 11)).toEqual([1, 1])
  other.progress().togglePageRead(10, 'v1')
  await other.sync()

  Object.assign(localStorage, stored)
  await window.sync()
  expect(window.countsOf(10, 11)).toEqual([0, 1])
})

test('each event counts once, and per page the later change', async () => {
  const client = await signIn()
  const event = (id: string, occurred_at: string, payload: object) => ({
    ...{ id, occurred_at, device_id: 'phone', type: 'reading.progress', entity_id: 'reading:bio' },
    payload: { book_ref: 'bio', volume: '', pages: {}, rounds: {}, ...payload },
  })
  const send = async (...events: object[]) => (await client.call('POST', 'study/sync', { events })).body.acked_event_ids
  const reading = async () => (await client.call('GET', 'study/reading')).body.books
  const revision = async () => (await client.call('GET', 'me/pulse')).body.revisions.reading
  expect(await reading()).toEqual([])
  const before = await revision()

  const late = event('late', '2026-03-02T10:00:00Z', {
    pages: { 1: 2, 2: 0 },
    position: { volume: '', page: 2, furthest: { '': 9 } },
  })
  const early = event('early', '2020-01-01T00:00:00Z', {
    pages: { 1: 1, 2: 1, 3: 1 },
    rounds: { lesson: 1 },
    position: { volume: '', page: 30, furthest: { '': 30 } },
  })
  expect(await send(late, early, { id: 'odd' })).toEqual(['late', 'early', 'odd'])
  expect(await send(event('gone', '2026-03-03T10:00:00Z', { pages: { 1: 0 } }), late)).toEqual(['gone', 'late'])
  expect(await reading()).toEqual([
    {
      book_ref: 'bio',
      volumes: { '': { 3: 1 } },
      rounds: { lesson: 1 },
      position: { volume: '', page: 2, furthest: { '': 30 }, at: '2026-03-02T10:00:00.000Z' },
    },
  ])
  expect(await revision()).toBeGreaterThan(before)
})
