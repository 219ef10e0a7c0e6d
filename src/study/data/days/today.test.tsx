import { QueryClient, QueryClientProvider } from '@tanstack/react-query'
import { act, renderHook } from '@testing-library/react'
import { afterEach, expect, test, vi } from 'vitest'
import { apiFetch } from '@/core/api/apiFetch'
import { hourMs } from '@/core/time/durations'
import { useStudyStore } from '../store/studyStore'
import { useStudyToday } from './today'

vi.mock('@/core/api/apiFetch', () => ({ apiFetch: vi.fn() }))

afterEach(() => vi.useRealTimers())

test('the figures follow the day, and a change that stays unsent shows after four seconds', async () => {
  vi.useFakeTimers({ now: new Date('2026-03-25T23:00:00+03:30') })
  vi.mocked(apiFetch).mockResolvedValue({
    preferences: {},
    today: { focus_seconds: 6000 },
    server_time: '2026-03-25T19:30:00.000Z',
  })
  const client = new QueryClient()
  const wrapper = ({ children }: { children: React.ReactNode }) => (
    <QueryClientProvider client={client}>{children}</QueryClientProvider>
  )
  const { result } = renderHook(useStudyToday, { wrapper })
  await act(() => vi.advanceTimersByTimeAsync(100))
  expect(result.current.stats.focus_seconds).toBe(6000)

  act(() => useStudyStore.getState().setPendingCount(2))
  await act(() => vi.advanceTimersByTimeAsync(3900))
  expect(result.current.syncStalled).toBe(false)
  await act(() => vi.advanceTimersByTimeAsync(200))
  expect(result.current.syncStalled).toBe(true)
  act(() => useStudyStore.getState().setPendingCount(0))
  expect(result.current.syncStalled).toBe(false)

  // It is now past midnight, and the server's last response still describes the day before.
  await act(() => vi.advanceTimersByTimeAsync(hourMs))
  expect(result.current.stats.focus_seconds).toBe(0)
})
