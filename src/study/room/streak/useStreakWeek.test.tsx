import { QueryClient, QueryClientProvider } from '@tanstack/react-query'
import { act, renderHook } from '@testing-library/react'
import { afterEach, expect, test, vi } from 'vitest'
import { apiFetch } from '@/core/api/apiFetch'
import { useStreakWeek } from './useStreakWeek'

vi.mock('@/core/api/apiFetch', () => ({ apiFetch: vi.fn() }))

afterEach(() => vi.useRealTimers())

test('a screen that stays open over midnight says that the new day is not lit yet', async () => {
  vi.useFakeTimers({ now: new Date('2026-03-25T23:00:00+03:30') })
  vi.mocked(apiFetch).mockResolvedValue({
    preferences: {},
    today: { focus_seconds: 1500 },
    days: [{ date: '2026-03-25', focus_seconds: 1500, lit: true }],
    ever_focused: true,
    server_time: '2026-03-25T19:30:00.000Z',
  })
  const client = new QueryClient()
  const wrapper = ({ children }: { children: React.ReactNode }) => (
    <QueryClientProvider client={client}>{children}</QueryClientProvider>
  )
  const { result } = renderHook(() => ({ week: useStreakWeek(0) }), { wrapper })
  expect(result.current.week.server).toBe('loading')
  await act(() => vi.advanceTimersByTimeAsync(100))
  expect(result.current.week).toMatchObject({ server: 'ready', todayMinutes: 25, freeze: { status: 'done' } })

  await act(() => vi.advanceTimersByTimeAsync(3_600_000))
  expect(result.current.week).toMatchObject({ streak: 1, todayMinutes: 0, freeze: { status: 'at_risk' } })
})
