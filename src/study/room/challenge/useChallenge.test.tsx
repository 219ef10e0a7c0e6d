/*
 * Runs the real hook against a fake server and checks what it makes of lost replies, failed loads
 * and a change of day. Each handler answers by path and reads variables of its test, so a test can
 * change the server's behaviour between two calls. The tests share one query client, which is why
 * it is emptied after each of them.
 */
import { QueryClient, QueryClientProvider } from '@tanstack/react-query'
import { act, renderHook, waitFor } from '@testing-library/react'
import type { ReactNode } from 'react'
import { afterEach, expect, it, onTestFinished, vi } from 'vitest'
import { fakeServer } from '@/core/testPage'
import { useChallenge } from './useChallenge'

const client = new QueryClient()
const wrapper = ({ children }: { children: ReactNode }) => (
  <QueryClientProvider client={client}>{children}</QueryClientProvider>
)
afterEach(() => {
  // Otherwise the next test would start with the state that this one left in the cache.
  client.clear()
  vi.unstubAllGlobals()
})

const question = { id: 'q', type: 'true_false', prompt: 'آیا؟', payload: {} }
const boardOf = (day: string) => ({ body: { day, ends_at: '' } })

it('a room that stays open past midnight gets the new challenge', async () => {
  // The first read gets the old day while the table already names the new one. That mismatch makes
  // the hook read the state again, which takes the second entry. Later reads stay on the new day.
  const days = ['2026-01-01', '2026-01-02']
  fakeServer(({ path }) =>
    path.endsWith('/board') ? boardOf('2026-01-02') : { body: { status: 'ready', day: days.shift() ?? '2026-01-02' } },
  )
  const { result } = renderHook(() => useChallenge(true), { wrapper })
  await waitFor(() => expect(result.current.state.data?.day).toBe('2026-01-02'))
})

it('a challenge that could not be loaded comes back while the room is open', async () => {
  // The fake clock also moves along with real time, so `waitFor` can keep polling, and the test
  // can still jump ahead.
  vi.useFakeTimers({ shouldAdvanceTime: true })
  // Registered at once, so the real timers come back even if an expectation fails.
  onTestFinished(() => void vi.useRealTimers())
  let status = 503
  fakeServer(({ path }) =>
    path.endsWith('/board') ? boardOf('today') : { status, body: { status: 'ready', day: 'today' } },
  )
  const { result } = renderHook(() => useChallenge(true), { wrapper })
  await waitFor(() => expect(result.current.state.isError).toBe(true))
  status = 200
  // The test never refetches by itself: the jump only gives the hook's own polling time to ask
  // again.
  await act(() => vi.advanceTimersByTimeAsync(60_000))
  expect(result.current.state.data?.status).toBe('ready')
})

it('a start whose reply was lost has begun, and one that never arrived has failed', async () => {
  let started = false
  let isReached = false
  fakeServer(({ path }) => {
    if (path.endsWith('/board')) return boardOf('today')
    if (!path.endsWith('/start')) return { body: { status: 'ready', day: 'today', started } }
    // `isReached` says whether the request got through to the server. The reply is a 502 either
    // way, so the hook can tell the two cases apart only by reading the state again.
    started = isReached
    return { status: 502 }
  })
  const { result } = renderHook(() => useChallenge(true), { wrapper })
  await waitFor(() => expect(result.current.state.data?.started).toBe(false))
  act(() => result.current.start.mutate())
  await waitFor(() => expect(result.current.start.isError).toBe(true))

  // The same failing reply now counts as a success, because the state read after it says
  // `started`.
  isReached = true
  act(() => result.current.start.mutate())
  await waitFor(() => expect(result.current.start.isSuccess).toBe(true))
  expect(result.current.state.data?.started).toBe(true)
})

it('a start whose reply was lost with the line shows once there is a line again', async () => {
  vi.useFakeTimers({ shouldAdvanceTime: true })
  onTestFinished(() => void vi.useRealTimers())
  let started = false
  let isDead = false
  fakeServer(({ path }) => {
    if (path.endsWith('/board')) return boardOf('today')
    // The challenge begins and the line dies in one step, so both the reply and the read that
    // follows it are lost.
    if (path.endsWith('/start')) started = isDead = true
    return isDead ? undefined : { body: { status: 'ready', day: 'today', started } }
  })
  const { result } = renderHook(() => useChallenge(true), { wrapper })
  await waitFor(() => expect(result.current.state.data?.started).toBe(false))
  act(() => result.current.start.mutate())
  await waitFor(() => expect(result.current.start.isError).toBe(true))
  // The clock may be running, so no screen offers to start it.
  expect(result.current.state.data?.is_unsure).toBe(true)
  isDead = false
  // An invalidated state is asked for every 5 seconds, so 6 seconds cover one round.
  await act(() => vi.advanceTimersByTimeAsync(6000))
  expect(result.current.state.data).toMatchObject({ started: true })
  // The mark was put on the cached copy, and the fresh reply that replaced it has none.
  expect(result.current.state.data?.is_unsure).toBeUndefined()
})

it('an answer has not counted when midnight has brought another challenge', async () => {
  let questions = [question]
  fakeServer(({ path }) => {
    if (path.endsWith('/board')) return boardOf('today')
    if (!path.endsWith('/answers')) return { body: { status: 'ready', day: 'today', questions } }
    // The old question is gone by the time the hook reads the state again, so it finds no graded
    // answer and lets the error stand.
    questions = []
    return { status: 404 }
  })
  const { result } = renderHook(() => useChallenge(true), { wrapper })
  await waitFor(() => expect(result.current.state.data?.questions).toHaveLength(1))
  act(() => result.current.answer.mutate({ id: 'q', response: { value: true } }))
  await waitFor(() => expect(result.current.answer.isError).toBe(true))
  // The new state is kept although the call failed, so the old question doesn't stay on the
  // screen.
  expect(result.current.state.data?.questions).toEqual([])
})
