import { QueryClient, QueryClientProvider } from '@tanstack/react-query'
import { renderHook } from '@testing-library/react'
import { afterEach, expect, test, vi } from 'vitest'
import { fakeServer } from '@/core/testPage'
import { useDuelsList } from '@/duel/data/duelQueries'
import { useNewDay } from './useNewDay'

afterEach(() => vi.useRealTimers())

test('the free duel of a new day shows without a reload', async () => {
  vi.useFakeTimers({ now: new Date('2026-01-01T23:59:00+03:30') })
  const { calls } = fakeServer(() => ({
    body: { yourTurn: [], waiting: [], finished: [], startedToday: 0, dailyMax: 5, enabled: true, price: 0 },
  }))
  const client = new QueryClient()
  renderHook(
    () => {
      useNewDay()
      useDuelsList()
    },
    { wrapper: ({ children }) => <QueryClientProvider client={client}>{children}</QueryClientProvider> },
  )
  await vi.advanceTimersByTimeAsync(59_000)
  expect(calls).toHaveLength(1)
  await vi.advanceTimersByTimeAsync(30_000)
  expect(calls).toHaveLength(2)
})
