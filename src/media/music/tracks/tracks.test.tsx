import { QueryClient, QueryClientProvider } from '@tanstack/react-query'
import { act, renderHook, waitFor } from '@testing-library/react'
import type { ReactNode } from 'react'
import { afterEach, expect, onTestFinished, test, vi } from 'vitest'
import { showToast } from '@/ui/toast/toast'
import { makeTrack } from '../testTracks'
import { cachedFocusTracks, useFavoriteTrack, useFocusTracks } from './trackQueries'
import { trackListSchema } from './trackRecords'
import { focusTracksKey } from './tracksKey'
import { cleanTrackTitle, formatTrackDuration } from './trackTexts'

afterEach(() => vi.unstubAllGlobals())

test('tracks with a link can be played, all others are locked', () => {
  const { tracks, locked } = trackListSchema.parse({
    tracks: [
      { id: 'a', title: 'A', url: 'https://files.example/a', mood: 'jazz', preview_url: 'https://files.example/p' },
      { id: 'b', title: 'B', url: '', preview_url: 'https://files.example/p' },
      { id: 'c', title: 'C', url: null },
    ],
    expires_at: '2026-12-26T12:00:00Z',
  })
  expect(tracks).toMatchObject([{ id: 'a', mood: 'lofi' }])
  expect(locked).toMatchObject([{ id: 'b', preview_url: 'https://files.example/p' }, { id: 'c' }])
  expect([...tracks, ...locked].map(track => ['url' in track, 'preview_url' in track])).toEqual([
    [true, false],
    [false, true],
    [false, true],
  ])
})

test.each([
  ['deep_focus_01.mp3', 'Deep Focus 01'],
  ['lofi-beat', 'Lofi Beat'],
  ['night rain (Pixabay.com)', 'Night Rain'],
  ['Rainy Night', 'Rainy Night'],
  ['باران', 'باران'],
  ['.mp3', '.mp3'],
])('the title %s is shown as %s', (title, shown) => {
  expect(cleanTrackTitle(title)).toBe(shown)
})

test('lengths', () => {
  expect([0, 59, 187, 3725].map(formatTrackDuration)).toEqual(['0:00', '0:59', '3:07', '62:05'])
})

test('a list that the server could not send is asked for again', async () => {
  vi.useFakeTimers()
  onTestFinished(() => void vi.useRealTimers())
  let status = 503
  vi.stubGlobal('fetch', async () => Response.json({ tracks: [], expires_at: '2026-12-26T12:00:00Z' }, { status }))
  const client = new QueryClient({ defaultOptions: { queries: { retry: false } } })
  const wrapper = ({ children }: { children: ReactNode }) => (
    <QueryClientProvider client={client}>{children}</QueryClientProvider>
  )
  const { result } = renderHook(() => useFocusTracks(), { wrapper })
  await act(() => vi.advanceTimersByTimeAsync(5000))
  expect(result.current.isError).toBe(true)
  status = 200
  await act(() => vi.advanceTimersByTimeAsync(31_000))
  expect(result.current.data?.tracks).toEqual([])
})

test('a mark that the server refuses is taken back, and another one stays', async () => {
  const say = vi.spyOn(showToast, 'error').mockReturnValue('')
  const client = new QueryClient()
  const tracks = [makeTrack('slow', { likes: 4 }), makeTrack('quick', { likes: 0 })]
  client.setQueryData(focusTracksKey, { tracks, locked: [], expires_at: '', afarin_per_round: 0 })
  let refuse = (_: unknown) => {}
  vi.stubGlobal('fetch', (path: string) =>
    path.includes('slow')
      ? new Promise(resolve => {
          refuse = () => resolve(new Response(null, { status: 500 }))
        })
      : Promise.resolve(new Response(null, { status: 204 })),
  )
  const wrapper = ({ children }: { children: ReactNode }) => (
    <QueryClientProvider client={client}>{children}</QueryClientProvider>
  )
  const { result } = renderHook(() => [useFavoriteTrack(), useFavoriteTrack()] as const, { wrapper })
  const marks = () => cachedFocusTracks(client)?.tracks.map(({ favorite, likes }) => [favorite, likes])

  act(() => result.current[0].mutate({ trackId: 'slow', favorite: true }))
  act(() => result.current[1].mutate({ trackId: 'quick', favorite: true }))
  await waitFor(() => expect(result.current[1].isSuccess).toBe(true))
  expect(marks()).toEqual([
    [true, 5],
    [true, 1],
  ])
  act(() => refuse(null))
  await waitFor(() =>
    expect(marks()).toEqual([
      [false, 4],
      [true, 1],
    ]),
  )
  expect(say).toHaveBeenCalledOnce()
})
