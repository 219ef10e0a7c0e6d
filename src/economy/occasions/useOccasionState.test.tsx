import { QueryClient, QueryClientProvider } from '@tanstack/react-query'
import { act, renderHook } from '@testing-library/react'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { writeStored } from '@/core/storage/localStore'
import { minuteMs } from '@/core/time/durations'
import { wait } from '@/core/time/wait'
import { fetchMyOccasion } from './occasionApi'
import { usePatchOccasionClaimed } from './occasionQueries'
import type { OccasionMe } from './occasionRecords'
import { countdownText } from './occasionTexts'
import { useOccasionState } from './useOccasionState'

vi.mock('./occasionApi')

const skew = -180 * minuteMs
const pass = (ms: number) => act(() => vi.advanceTimersByTimeAsync(ms))

/** An answer of a server whose clock is three hours behind the device's. The occasion lasts half an hour. */
function answer(minutesToStart: number): OccasionMe {
  const inMinutes = (minutes: number) => new Date(Date.now() + skew + minutes * minuteMs).toISOString()
  const texts = { slug: 'fest', theme: 'gift', title: 'جشن', subtitle: '', gift_label: 'هدیه' }
  const times = {
    announce_at: inMinutes(-60),
    starts_at: inMinutes(minutesToStart),
    ends_at: inMinutes(minutesToStart + 30),
    server_time: inMinutes(0),
  }
  return { occasion: { ...texts, ...times, min_velmor: 1, max_velmor: 50 }, claimed: null }
}

async function startApp() {
  const client = new QueryClient()
  const { result, unmount } = renderHook(() => ({ ...useOccasionState(true), patch: usePatchOccasionClaimed() }), {
    wrapper: ({ children }) => <QueryClientProvider client={client}>{children}</QueryClientProvider>,
  })
  await pass(0)
  const countdown = ({ occasion, now, locked } = result.current) => occasion && countdownText(occasion, now, locked)
  return { result, countdown, unmount, refetch: () => void client.invalidateQueries() }
}

beforeEach(() => {
  localStorage.clear()
  vi.useFakeTimers()
  vi.mocked(fetchMyOccasion).mockReset()
})
afterEach(() => vi.useRealTimers())

test('an occasion counts down, opens and ends by the server’s clock', async () => {
  vi.mocked(fetchMyOccasion).mockResolvedValue(answer(3))
  const { countdown } = await startApp()
  const texts = [countdown()]
  for (const minutes of [1, 1, 1, 29, 1]) {
    await pass(minutes * minuteMs + 100)
    texts.push(countdown())
  }
  expect(texts).toEqual([
    '۳ دقیقه دیگه باز می‌شه',
    '۲ دقیقه دیگه باز می‌شه',
    'همین الان باز می‌شه',
    'آخرین ساعت',
    'آخرین ساعت',
    null,
  ])
})

test('an occasion that arrives hours after the screen was opened shows the right time', async () => {
  vi.mocked(fetchMyOccasion).mockResolvedValue({ occasion: null, claimed: null })
  const { countdown, refetch } = await startApp()
  await pass(300 * minuteMs)
  vi.mocked(fetchMyOccasion).mockResolvedValue(answer(10))
  refetch()
  await pass(0)
  expect(countdown()).toBe('۱۰ دقیقه دیگه باز می‌شه')
})

test('a claimed amount survives an older answer and a restart, and leaves the clock as it was', async () => {
  const unclaimed = answer(-1)
  vi.mocked(fetchMyOccasion)
    .mockResolvedValueOnce(unclaimed)
    .mockImplementationOnce(() => wait(1000).then(() => unclaimed))
  const first = await startApp()
  await pass(minuteMs)
  first.refetch()
  await act(() => first.result.current.patch(35))
  await pass(2000)
  expect(first.result.current.claimed).toBe(35)

  first.unmount()
  const second = await startApp()
  expect(second.result.current).toMatchObject({ claimed: 35, occasion: { skew } })
  expect(fetchMyOccasion).toHaveBeenCalledTimes(2)
})

test('a new device shows what it heard before the sign-in, and still asks what the account has received', async () => {
  writeStored('velmor.occasion.public:v1', { data: answer(-1), at: Date.now() })
  vi.mocked(fetchMyOccasion).mockImplementation(() => wait(1000).then(() => ({ ...answer(-1), claimed: 35 })))
  const { result } = await startApp()
  expect(result.current).toMatchObject({ occasion: { slug: 'fest' }, known: false })
  await pass(2000)
  expect(result.current).toMatchObject({ known: true, claimed: 35 })
})

test('an answer that was stored before the clock was set back does not hide the occasion', async () => {
  vi.mocked(fetchMyOccasion).mockResolvedValue(answer(-1))
  const first = await startApp()
  first.unmount()
  vi.setSystemTime(Date.now() - 600 * minuteMs)
  const second = await startApp()
  expect(second.result.current).toMatchObject({ locked: false, occasion: { skew: skew + 600 * minuteMs } })
})
