import { QueryClient, QueryClientProvider } from '@tanstack/react-query'
import { act, renderHook } from '@testing-library/react'
import { afterEach, expect, test, vi } from 'vitest'
import { apiFetch } from '@/core/api/apiFetch'
import { hourMs } from '@/core/time/durations'
import { addDays } from '../../data/days/calendar'
import { keepHistory } from '../../data/days/keptHistory'
import type { StudyBootstrap } from '../../data/records/replies'
import type { FocusSession } from '../../data/records/timer'
import { useStudyStore } from '../../data/store/studyStore'
import { useStreakStatus } from './useStreakStatus'
import { useStreakWeek } from './useStreakWeek'

vi.mock('@/core/api/apiFetch', () => ({ apiFetch: vi.fn() }))

afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllEnvs()
  useStudyStore.setState({ hydrated: false, sessions: [] })
})

function renderWeek() {
  const client = new QueryClient()
  const wrapper = ({ children }: { children: React.ReactNode }) => (
    <QueryClientProvider client={client}>{children}</QueryClientProvider>
  )
  return renderHook(() => ({ week: useStreakWeek(0), status: useStreakStatus() }), { wrapper }).result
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

test.each([
  ['Asia/Tehran', '2027-02-09T20:58Z', '2027-02-10'],
  ['Asia/Baghdad', '2027-02-09T20:58Z', '2027-02-10'],
  ['Europe/Berlin', '2027-02-09T20:58Z', '2027-02-10'],
  ['America/Los_Angeles', '2027-02-09T20:58Z', '2027-02-10'],
  ['Asia/Kabul', '2027-02-09T20:25Z', '2027-02-09'],
])(
  'with the phone in the zone of %s, a round counts for one day, and a missed day takes ice',
  async (zone, end, date) => {
    vi.stubEnv('TZ', zone)
    vi.useFakeTimers({ now: Date.parse(end) })
    const round = { id: 'round', bookId: null, elapsedSeconds: 1500, completedAt: end, synced: true }
    useStudyStore.setState({ hydrated: true, sessions: [round as FocusSession] })
    const days = [
      { date: addDays(date, -2), focus_seconds: 0, lit: true },
      { date, focus_seconds: 1500, lit: true },
    ]
    vi.mocked(apiFetch).mockResolvedValue({ preferences: {}, today: { focus_seconds: 1500 }, days, server_time: end })
    const result = renderWeek()
    const expected = { streak: 2, weekMinutes: 25, freeze: { left: 2, renews: '2027-02-20' } }
    await act(() => vi.advanceTimersByTimeAsync(100))
    expect(result.current.week).toMatchObject({ ...expected, todayMinutes: 25 })
    expect(result.current.status).toMatchObject({ last: date, run: 2, leftAtLast: 2 })
    // By then there was a midnight in each of the zones.
    await act(() => vi.advanceTimersByTimeAsync(12 * hourMs))
    expect(result.current.week).toMatchObject(expected)
  },
)
