import { QueryClient, QueryClientProvider } from '@tanstack/react-query'
import { act, renderHook, waitFor } from '@testing-library/react'
import type { ReactNode } from 'react'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { minuteMs } from '@/core/time/durations'
import { type FigureRef, parseFigures } from './figureRecords'
import { useFigureSource } from './useFigureSource'

const inMs = (ms: number) => new Date(Date.now() + ms).toISOString()
const figure = (fields: Partial<FigureRef> = {}): FigureRef => ({
  ...parseFigures({ items: [{ id: 'book:neuron', url: `https://files.example/${folder}/own.webp` }] })[0]!,
  ...fields,
})

/** Each test has files of its own, because pictures that were seen once are ready at once. */
let folder = 0
let renewals = 0
let status = 200
let lifeMs = 10 * minuteMs
let cache: QueryClient

beforeEach(() => {
  folder++
  renewals = 0
  status = 200
  lifeMs = 10 * minuteMs
  cache = new QueryClient({ defaultOptions: { queries: { retryDelay: 0 } } })
  vi.stubGlobal('fetch', async (address: string) => {
    renewals++
    const id = decodeURIComponent(address.split('/').at(-1)!)
    return Response.json(
      { id, url: `https://files.example/${folder}/${renewals}.webp`, expiresAt: inMs(lifeMs) },
      { status },
    )
  })
})
afterEach(() => vi.unstubAllGlobals())

const show = (shown: FigureRef) => {
  const wrapper = ({ children }: { children: ReactNode }) => (
    <QueryClientProvider client={cache}>{children}</QueryClientProvider>
  )
  const { result } = renderHook(() => useFigureSource(shown), { wrapper })
  return {
    read: () => [result.current.src?.split('/').at(-1), result.current.status],
    load: () => act(() => result.current.onLoad(result.current.src!)),
    fail: (address = result.current.src!) => act(() => result.current.onError(address)),
    retry: () => act(() => result.current.retry()),
  }
}

test.each([
  ['lasts', { expiresAt: inMs(2 * minuteMs) }, 'own.webp', 0],
  ['says nothing of its end', { expiresAt: null }, 'own.webp', 0],
  ['says something unreadable', { expiresAt: 'soon' }, 'own.webp', 0],
  ['ends at once', { expiresAt: inMs(minuteMs / 2) }, '1.webp', 1],
  ['is missing', { url: null }, '1.webp', 1],
])('an address that %s is renewed only if it must be', async (_, fields, file, count) => {
  const source = show(figure(fields))
  await waitFor(() => expect(source.read()).toEqual([file, 'loading']))
  source.load()
  expect(source.read()).toEqual([file, 'ready'])
  expect(renewals).toBe(count)
})

test('a picture that does not load gets one new address, and each further try another one', async () => {
  const source = show(figure())
  source.fail('https://files.example/older.webp')
  expect(source.read()).toEqual(['own.webp', 'loading'])
  source.fail()
  await waitFor(() => expect(source.read()).toEqual(['1.webp', 'loading']))
  source.fail()
  expect(source.read()).toEqual([undefined, 'failed'])

  source.retry()
  await waitFor(() => expect(source.read()).toEqual(['2.webp', 'loading']))
  // Another place that shows the same figure tries for itself.
  const other = show(figure())
  other.retry()
  await waitFor(() => expect(other.read()).toEqual(['3.webp', 'loading']))
})

test('a renewed address serves every place of the figure until it ends', async () => {
  const first = show(figure({ url: null }))
  await waitFor(() => expect(first.read()).toEqual(['1.webp', 'loading']))
  first.load()
  expect(show(figure({ url: null })).read()).toEqual(['1.webp', 'ready'])
  expect(renewals).toBe(1)

  vi.spyOn(Date, 'now').mockReturnValue(Date.now() + lifeMs)
  const late = show(figure({ url: null }))
  expect(late.read()).toEqual([undefined, 'loading'])
  await waitFor(() => expect(late.read()).toEqual(['2.webp', 'loading']))
  // The picture that already stands isn't loaded again.
  expect(first.read()).toEqual(['1.webp', 'ready'])
  vi.restoreAllMocks()
})

test.each([
  [404, 1],
  [403, 1],
  [500, 2],
])('a refusal with %i is asked %i times', async (refusal, count) => {
  status = refusal
  const source = show(figure({ url: null }))
  await waitFor(() => expect(source.read()).toEqual([undefined, 'failed']))
  expect(renewals).toBe(count)
})
