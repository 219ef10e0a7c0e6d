/*
 * Drives `useLeagueResult` on fake timers against a fake server, in one long walk through two
 * weekly results. The first stays hidden until it becomes visible and the pause has run out; the
 * second waits behind the open one and then behind a timed question. `pass` moves the clock inside
 * `act`, and `weeks` reads from the recorded requests which weeks were acknowledged and in what
 * order.
 */
import { QueryClient, QueryClientProvider } from '@tanstack/react-query'
import { act, renderHook } from '@testing-library/react'
import type { ReactNode } from 'react'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { fakeServer } from '@/core/testPage'
import { useTimedQuestion } from '@/ui/activity/useTimedQuestion'
import type { LeagueResult } from '../../data/records/room'
import { useLeagueResult } from './useLeagueResult'

const resultOf = (week: string): LeagueResult => ({
  week,
  tier: 0,
  tier_after: 1,
  outcome: 'up',
  rank: 1,
  size: 9,
  newcomer: false,
  seconds: 0,
  score: 90,
  prize: 0,
})

beforeEach(() => void vi.useFakeTimers())
afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

it('shows a result once it can be seen, tells the server, and keeps the next one waiting while it is open or a question is timed', async () => {
  const { calls } = fakeServer(async () => ({ status: 204 }))
  const client = new QueryClient()
  const wrapper = ({ children }: { children: ReactNode }) => (
    <QueryClientProvider client={client}>{children}</QueryClientProvider>
  )
  const weeks = () => calls.map(({ body }) => (body as { week: string }).week)
  const pass = (ms: number) => act(() => vi.advanceTimersByTimeAsync(ms))
  const { result, rerender } = renderHook(([pending, visible]) => useLeagueResult(pending, visible), {
    wrapper,
    initialProps: [resultOf('first'), false] as [LeagueResult | null, boolean],
  })
  // Time that passes while the result isn't visible doesn't count towards the pause: it starts
  // only after the rerender below.
  await pass(5000)
  expect(result.current.shown).toBeNull()

  rerender([resultOf('first'), true])
  // One millisecond short of the hook's pause of 700, so nothing shows; the 50 after it reach 749.
  await pass(699)
  expect(result.current.shown).toBeNull()
  await pass(50)
  expect([result.current.shown?.week, weeks()]).toEqual(['first', ['first']])

  // The hook's effect returns early while `shown` is set, so a new pending result neither replaces
  // the open one nor is acknowledged.
  rerender([resultOf('second'), true])
  await pass(5000)
  expect([result.current.shown?.week, weeks()]).toEqual(['first', ['first']])
  act(() => result.current.close())
  // Mounted before the pause that follows closing has run out, so the question is already in the
  // way when the second result falls due.
  const question = renderHook(() => useTimedQuestion(true))
  await pass(5000)
  expect(result.current.shown).toBeNull()
  question.unmount()
  await pass(1000)
  expect([result.current.shown?.week, weeks()]).toEqual(['second', ['first', 'second']])
})
