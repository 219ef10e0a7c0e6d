import { QueryClient, QueryObserver } from '@tanstack/react-query'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'

const flush = vi.hoisted(() => vi.fn(async () => {}))
vi.mock('@/study/data/sync/sendOutbox', () => ({ flushStudyOutbox: flush }))
vi.mock('@/books/store/readingOutbox', () => ({ flushReadingOutbox: flush }))
vi.mock('@/books/store/readingSync', () => ({ syncReading: async () => true }))
vi.mock('@/books/store/shelf', () => ({ pullShelf: async () => {} }))

const { manualRefresh } = await import('./manualRefresh')

beforeEach(() => void vi.useFakeTimers())
afterEach(() => {
  vi.useRealTimers()
  vi.restoreAllMocks()
})

const fail = async () => {
  throw new Error('500')
}
const hang = () => new Promise<never>(() => {})

test.each([
  ['ok', 'a query that failed before and succeeds now', fail, async () => 1],
  ['failed', 'a query that fails now', async () => 1, fail],
  ['failed', 'a line on which nothing is answered', async () => 1, hang],
])('answers "%s" for %s', async (expected, _, before, now) => {
  const client = new QueryClient({ defaultOptions: { queries: { retry: false } } })
  let load: () => Promise<number> = before
  const end = new QueryObserver(client, { queryKey: ['shown'], queryFn: () => load() }).subscribe(() => {})
  await client.prefetchQuery({ queryKey: ['unseen'], queryFn: fail })
  await vi.advanceTimersByTimeAsync(1000)
  load = now
  let answer: string | undefined
  void manualRefresh(client).then(given => {
    answer = given
  })
  await vi.advanceTimersByTimeAsync(now === hang ? 11_900 : 100)
  expect(answer).toBe(now === hang ? undefined : expected)
  await vi.advanceTimersByTimeAsync(200)
  expect(answer).toBe(expected)
  end()
})

test('without a network it leaves everything as it is', async () => {
  flush.mockClear()
  vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(false)
  expect(await manualRefresh(new QueryClient())).toBe('offline')
  expect(flush).not.toHaveBeenCalled()
})
