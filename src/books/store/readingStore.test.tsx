import { renderHook } from '@testing-library/react'
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import type { BookRecord, BookVolume } from '@/core/nav/bookRecord'

interface Event {
  id: string
  occurred_at: string
  payload: { book_ref: string; volume: string; pages: object; rounds: object; position?: object }
}

const apiFetch = vi.fn()
let owner: string

beforeEach(() => {
  localStorage.clear()
  apiFetch.mockReset()
  owner = 'student'
})

async function openWindow() {
  vi.resetModules()
  vi.doMock('@/core/api/apiFetch', () => ({ apiFetch }))
  vi.doMock('@/core/owner/accountOwner', () => ({
    whenSessionClaimed: async () => {},
    isOwnerSignedIn: () => owner !== '',
    getAccountOwner: () => owner,
  }))
  const modules = await Promise.all([
    import('./pageCounts'),
    import('./positions'),
    import('./readingOutbox'),
    import('./readingSync'),
    import('./collections'),
    import('./bookProgress'),
  ])
  return Object.assign({}, ...modules) as (typeof modules)[0] &
    (typeof modules)[1] &
    (typeof modules)[2] &
    (typeof modules)[3] &
    (typeof modules)[4] &
    (typeof modules)[5]
}

const book = (id: string, volumes: Partial<BookVolume>[] = [], pages = 200) => ({ id, pages, volumes }) as BookRecord
const stored = (key: string) => JSON.parse(localStorage.getItem(key) ?? 'null')

test('changes of one book and volume leave as one event, until it is handed to a send', async () => {
  const { savePageCounts, saveRounds, flushReadingOutbox, loadReadingOutbox } = await openWindow()
  savePageCounts('a', { 1: 1, 2: 1 }, 'v')
  savePageCounts('a', { 2: 0, 3: 1 }, 'v')
  const sent: Event[][] = []
  let acknowledge = () => {}
  apiFetch.mockImplementation(async (path, options) => {
    if (!path.endsWith('/sync')) return { books: [] }
    sent.push(options.body.events)
    if (sent.length > 1) return { acked_event_ids: [] }
    await new Promise<void>(resolve => {
      acknowledge = resolve
    })
    return { acked_event_ids: [sent[0]![0]!.id] }
  })
  const flushed = flushReadingOutbox()
  await vi.waitFor(() => expect(sent).toHaveLength(1))
  savePageCounts('a', { 4: 1 }, 'v')
  saveRounds('a', { lesson: 1 })

  expect(sent[0]!.map(event => event.payload.pages)).toEqual([{ 1: 1, 2: 0, 3: 1 }])
  acknowledge()
  await flushed
  expect(loadReadingOutbox().map(({ payload }) => [payload.pages, payload.rounds])).toEqual([
    [{ 4: 1 }, {}],
    [{}, { lesson: 1 }],
  ])
  expect(sent).toHaveLength(2)
})

test('a pull takes over other devices’ reading but for what the server has not heard of', async () => {
  const { savePageCounts, saveReadingPosition, syncReading, readPageCounts, readReadingPosition } = await openWindow()
  savePageCounts('a', { 1: 1, 2: 1 }, 'v')
  saveReadingPosition('b', { page: 5, furthest: 9, resourceId: 'v' }, 'v')
  const position = { volume: 'w', page: 80, furthest: { v: 12, w: 80 }, at: new Date(Date.now() + 5000).toISOString() }
  apiFetch.mockImplementation(async path => {
    if (path.endsWith('/sync')) return { acked_event_ids: [] }
    savePageCounts('a', { 2: 0 }, 'v')
    return {
      books: [
        { book_ref: 'a', volumes: { v: { 2: 4, 7: 1 } }, rounds: { lesson: 2 }, position },
        { book_ref: 'b', volumes: {}, rounds: {}, position },
      ],
    }
  })
  expect(await syncReading()).toBe(true)
  expect(readPageCounts('a', 'v', 'v')).toEqual({ 1: 1, 7: 1 })
  expect(stored('study.rounds.a')).toEqual({ lesson: 2 })
  expect(readReadingPosition('a')).toMatchObject({ page: 80, resourceId: 'w', furthestByVolume: { v: 12, w: 80 } })
  expect(readReadingPosition('b')).toMatchObject({ page: 5, resourceId: 'v' })
})

test('an answer that arrives after a sign-out is dropped', async () => {
  const { syncReading } = await openWindow()
  apiFetch.mockImplementation(async () => {
    owner = ''
    return { books: [{ book_ref: 'a', volumes: { v: { 1: 1 } }, rounds: {} }] }
  })
  expect(await syncReading()).toBe(false)
  expect(Object.keys(localStorage)).toEqual([])
})

test('an answer from before another window’s change was acknowledged is asked for again', async () => {
  const [one, two] = [await openWindow(), await openWindow()]
  let server = {}
  let pulls = 0
  apiFetch.mockImplementation(async (path, options) => {
    if (path.endsWith('/sync')) {
      server = { 40: 1 }
      return { acked_event_ids: options.body.events.map((event: Event) => event.id) }
    }
    const answer = { books: [{ book_ref: 'a', volumes: { v: server }, rounds: {} }] }
    if (++pulls === 1) {
      two.savePageCounts('a', { 40: 1 }, 'v')
      await two.flushReadingOutbox()
    }
    return answer
  })
  await one.syncReading()
  expect(one.readPageCounts('a', 'v')).toEqual({ 40: 1 })
})

test('counts from before the book had volumes move to the first one, on the server too', async () => {
  const { savePageCounts, readPageCounts, loadReadingOutbox } = await openWindow()
  savePageCounts('a', { 1: 1, 2: 1 })
  savePageCounts('a', { 9: 1 }, 'w', 'v')
  expect(readPageCounts('a', 'v', 'v')).toEqual({ 1: 1, 2: 1 })
  savePageCounts('a', { 1: 0 }, 'v', 'v')
  expect(Object.keys(localStorage).filter(key => key.startsWith('study.pages.'))).toEqual([
    'study.pages.a@w',
    'study.pages.a@v',
  ])
  expect(loadReadingOutbox().map(({ payload: { volume, pages } }) => [volume, pages])).toEqual([
    ['', { 1: 1, 2: 1 }],
    ['w', { 9: 1 }],
    ['v', { 1: 0, 2: 1 }],
    ['', { 1: 0, 2: 0 }],
  ])
})

test('a collection shares counts, rounds and positions with its members', async () => {
  const page = await openWindow()
  const volumes = [
    { resourceId: 'v1', memberBookId: 'm1' },
    { resourceId: 'v2', memberBookId: 'm2' },
  ]
  page.savePageCounts('all', { 3: 1 }, 'v1', 'v1')
  page.saveRounds('all', { lesson: 3 })
  page.saveCollections([book('all', volumes), book('m1'), book('m2')])
  page.saveCollections([])
  page.savePageCounts('m1', { 4: 2 }, 'v1', 'v1')
  page.savePageCounts('all', { 5: 1 }, 'v1', 'v1')
  expect([page.readPageCounts('all', 'v1', 'v1'), page.readPageCounts('m1', 'v1', 'v1')]).toEqual([
    { 3: 1, 4: 2, 5: 1 },
    { 3: 1, 4: 2, 5: 1 },
  ])
  page.saveRounds('all', { lesson: 2 }, () => 'm2')
  expect([page.readRounds('all'), page.readRounds('m2')]).toEqual([{ lesson: 2 }, { lesson: 2 }])
  page.saveRounds('all', { lesson: 0 }, () => 'm2')
  expect([page.readRounds('all'), page.readRounds('m2')]).toEqual([{}, {}])

  page.saveReadingPosition('all', { page: 12, furthest: 40, resourceId: 'v2' }, 'v1')
  page.saveReadingPosition('all', { page: 8, furthest: 8, resourceId: 'v2' }, 'v1')
  expect(page.readReadingPosition('m2')).toMatchObject({ page: 8, furthest: 40 })
  expect(page.pickContinueReading([book('m2'), book('all', volumes)])).toMatchObject({
    book: { id: 'all' },
    position: { page: 8, furthest: 40, resourceId: 'v2' },
  })
})

test('a book that is being updated is continued only if there is no other', async () => {
  const page = await openWindow()
  for (const id of ['a', 'b']) page.saveReadingPosition(id, { page: 2, furthest: 2, resourceId: null }, null)
  const updating: BookRecord = { ...book('b'), status: 'updating' }
  expect(page.pickContinueReading([updating, book('a')])?.book.id).toBe('a')
  expect(page.pickContinueReading([updating])?.book.id).toBe('b')
})

test('progress is measured on the pages of the lessons, and any reading shows', async () => {
  const { savePageCounts, saveOutlineSpans, bookProgressPercent, bookProgressLabel } = await openWindow()
  const a = book('a', [{ resourceId: 'v' }], 500)
  expect(bookProgressLabel(a)).toBe('شروع نشده')
  savePageCounts('a', { 1: 1 }, 'v', 'v')
  expect(bookProgressPercent(a)).toBe(1)
  saveOutlineSpans('a', [
    ['v', 1, 2],
    ['v', 2, 4],
  ])
  expect(bookProgressPercent(a)).toBe(25)
  savePageCounts('a', { 2: 1, 3: 1, 4: 1, 90: 1 }, 'v', 'v')
  expect(bookProgressPercent(a)).toBe(100)
})

test('a new device whose first call has failed asks again for what was read elsewhere', async () => {
  vi.useFakeTimers()
  onTestFinished(() => void vi.useRealTimers())
  const { useReadingSync, readBookRounds } = await openWindow()
  apiFetch.mockRejectedValueOnce(new Error('503'))
  apiFetch.mockResolvedValue({ books: [{ book_ref: 'a', volumes: {}, rounds: { g1: 2 } }] })
  const { unmount } = renderHook(useReadingSync)
  await vi.advanceTimersByTimeAsync(120_000)
  expect(readBookRounds('a')).toEqual({ g1: 2 })
  expect(apiFetch).toHaveBeenCalledTimes(2)
  unmount()
})
