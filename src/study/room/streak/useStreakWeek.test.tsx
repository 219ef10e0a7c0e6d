import { QueryClient, QueryClientProvider } from '@tanstack/react-query'
import { act, renderHook } from '@testing-library/react'
import { afterEach, expect, test, vi } from 'vitest'
import { apiFetch } from '@/core/api/apiFetch'
import { hourMs } from '@/core/time/durations'
import { keepHistory } from '../../data/days/keptHistory'
import type { StudyBootstrap } from '../../data/records/replies'
import { useStreakWeek } from './useStreakWeek'

vi.mock('@/core/api/apiFetch', () => ({ apiFetch: vi.fn() }))

afterEach(() => vi.useRealTimers())

function renderWeek() {
  const client = new QueryClient()
  const wrapper = ({ children }: { children: React.ReactNode }) => (
    <QueryClientProvider client={client}>{children}</QueryClientProvider>
  )
  return renderHook(() => ({ week: useStreakWeek(0) }), { wrapper }).result
}

test('a screen that stays open over midnight says that the new day is not lit yet', async () => {
  vi.useFakeTimers({ now: new Date('2026-03-25T23:00:00+03:30') })
  vi.mocked(apiFetch).mockResolvedValue({
    preferences: {},
    today: { focus_seconds: 1500 },
    days: [{ date: '2026-03-25', focus_seconds: 1500, lit: true }],
    ever_focused: true,
    server_time: '2026-03-25T19:30:00.000Z',
  })
  const result = renderWeek()
  expect(result.current.week.server).toBe('loading')
  await act(() => vi.advanceTimersByTimeAsync(100))
  expect(result.current.week).toMatchObject({ server: 'ready', todayMinutes: 25, freeze: { status: 'done' } })

  await act(() => vi.advanceTimersByTimeAsync(hourMs))
  expect(result.current.week).toMatchObject({ streak: 1, todayMinutes: 0, freeze: { status: 'at_risk' } })
})

test('without a network, the streak still counts the days that were studied on another device', async () => {
  vi.useFakeTimers({ now: new Date('2026-03-25T12:00:00+03:30') })
  vi.mocked(apiFetch).mockRejectedValue(new Error('offline'))
  const days = ['2026-03-23', '2026-03-24'].map(date => ({ date, focus_seconds: 1500, lit: true }))
  keepHistory({ days, ever_focused: true } as StudyBootstrap)
  const result = renderWeek()
  await act(() => vi.advanceTimersByTimeAsync(10_000))
  expect(result.current.week).toMatchObject({ server: 'offline', streak: 2, everFocused: true })
})
