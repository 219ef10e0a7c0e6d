import { act, fireEvent, render, screen } from '@testing-library/react'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { BookRecord } from '@/core/nav/bookRecord'
import { bookShape, bookThickness } from './bookShape'
import { coverUrlForWidth } from './image/coverUrl'

afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

test.each([
  ['/books/a/cover?v=3', 120, 2, '/books/a/cover?v=3&w=240'],
  ['/books/a/cover', 34, 3, '/books/a/cover?w=180'],
  ['/books/a/cover', 104, 9, '/books/a/cover?w=360'],
  ['/books/a/cover', 300, 3, '/books/a/cover'],
  ['/pictures/a.webp', 120, 2, '/pictures/a.webp'],
])('%s drawn %i wide at ratio %i', (address, width, ratio, wanted) => {
  vi.stubGlobal('devicePixelRatio', ratio)
  expect(coverUrlForWidth(address, width)).toBe(wanted)
})

test('a book is as thick as it is long, and shows the sides that face the student', () => {
  const thickness = [bookThickness(120, 300), bookThickness(34, 300), bookThickness(44, 40)]
  expect(thickness.map(value => Number(value.toFixed(2)))).toEqual([31.2, 3.88, 3.74])
  const sidesAt = (tiltY: number) => {
    const { pages, spine } = bookShape(120, 168, 300, tiltY, 8)
    return [pages !== null, spine !== null]
  }
  expect([26, -26].map(sidesAt)).toEqual([
    [true, false],
    [false, true],
  ])
})

const book = {
  id: 'a',
  title: 'شیمی دهم (۱)',
  palette: ['#111111', '#222222', '#333333'],
  pages: 0,
} as unknown as BookRecord

test('a picture that fails is asked for twice more, then a mark stands in its place', async () => {
  vi.useFakeTimers()
  const { BookCover } = await import('./BookCover')
  render(<BookCover book={{ ...book, coverImage: '/books/a/cover' }} />)
  const addresses: (string | null)[] = []
  for (const waitMs of [1200, 2400, 0]) {
    const image = screen.getByAltText(book.title)
    addresses.push(image.getAttribute('src')!.replace(/w=\d+/, 'w'))
    fireEvent.error(image)
    fireEvent.error(image)
    act(() => vi.advanceTimersByTime(waitMs))
  }
  expect(addresses).toEqual(['/books/a/cover?w', '/books/a/cover?w&try=1', '/books/a/cover?w&try=2'])
  expect(screen.getByRole('img', { name: book.title }).tagName).toBe('svg')
})

// In the Android app

const authedFetch = vi.fn()
let stored: Map<string, Response>

beforeEach(() => {
  stored = new Map()
  authedFetch.mockReset()
})

async function openNativePage() {
  vi.resetModules()
  vi.doMock('@/core/api/apiFetch', () => ({ authedFetch }))
  const pathOf = (request: string | Request) =>
    new URL(typeof request === 'string' ? request : request.url, location.href)
  vi.stubGlobal('caches', {
    open: async () => ({
      match: async (request: string | Request) => stored.get(pathOf(request).href)?.clone(),
      keys: async () => [...stored.keys()].map(url => new Request(url)),
      delete: async (request: Request) => stored.delete(request.url),
      put: async (address: string, answer: Response) => stored.set(pathOf(address).href, answer),
    }),
  })
  let made = 0
  vi.stubGlobal('URL', Object.assign(URL, { createObjectURL: (blob: Blob) => `blob:${++made}:${blob.size}` }))
  const cache = await import('./image/coverCache')
  return { ...cache, ...(await import('./image/fetchCoverBlob')) }
}

test('four covers are fetched at a time, those never seen before the others', async () => {
  const { fetchCoverBlob } = await openNativePage()
  const answers = new Map<string, () => void>()
  authedFetch.mockImplementation(
    address => new Promise(resolve => answers.set(address, () => resolve(new Response('image')))),
  )
  const fetches = [
    ...['1', '2', '3', '4'].map(address => fetchCoverBlob(address)),
    fetchCoverBlob('again', 'recheck'),
    fetchCoverBlob('5'),
  ]
  await vi.waitFor(() => expect([...answers.keys()]).toEqual(['1', '2', '3', '4']))
  answers.get('2')!()
  await vi.waitFor(() => expect([...answers.keys()]).toEqual(['1', '2', '3', '4', '5']))
  answers.get('1')!()
  await vi.waitFor(() => expect(answers.size).toBe(6))
  for (const answer of answers.values()) answer()
  expect(await Promise.all(fetches)).toHaveLength(6)
})

test.each([
  [404, 1],
  [503, 3],
])('a cover answered %i is asked for %i times', async (status, times) => {
  vi.useFakeTimers()
  const { fetchCoverBlob } = await openNativePage()
  authedFetch.mockImplementation(async () => new Response('', { status }))
  const fetched = fetchCoverBlob('a')
  await vi.advanceTimersByTimeAsync(2800)
  expect(await fetched).toBeNull()
  expect(authedFetch).toHaveBeenCalledTimes(times)
})

test('a stored cover shows at once, and gives way to a newer one in every view', async () => {
  stored.set(new URL('/books/a/cover?v=1&w=240', location.href).href, new Response('old'))
  let online = false
  authedFetch.mockImplementation(async () => new Response(online ? 'newer' : '', { status: online ? 200 : 403 }))
  const { loadCover, watchCover, knownCover } = await openNativePage()
  const address = '/books/a/cover?v=2&w=240'
  const shown = vi.fn()
  watchCover(address, shown)
  expect(await Promise.all([loadCover(address), loadCover(address)])).toEqual(['blob:1:3', 'blob:1:3'])
  await vi.waitFor(() => expect(authedFetch).toHaveBeenCalledOnce())
  await new Promise(resolve => setTimeout(resolve))

  online = true
  window.dispatchEvent(new Event('online'))
  await vi.waitFor(() => expect(shown).toHaveBeenCalledWith('blob:2:5'))
  expect(knownCover(address)).toBe('blob:2:5')
  expect([...stored.keys()].map(url => new URL(url).search)).toEqual(['?v=2&w=240'])
})
