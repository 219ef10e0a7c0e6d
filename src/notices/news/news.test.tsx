import { act, fireEvent, render, screen } from '@testing-library/react'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { markSplashDone } from '@/ui/env/splashDone'
import { SheetHost } from '@/ui/sheet/SheetHost'

const apiFetch = vi.hoisted(() => vi.fn())
vi.mock('@/core/api/apiFetch', () => ({ apiFetch }))

const { builtInTours } = await import('@/guides/builtInTours')
const { useGuideStore } = await import('@/guides/guideStore')
const { startTour, endTour } = await import('@/guides/tour/tourEngine')
const { NewsSheetHost } = await import('./NewsSheetHost')
const { fetchAnnouncement, setNewsOwner, useNewsStore } = await import('./newsStore')

const announcement = {
  ...{ id: 7, key: 'news:7', kind: 'later kind', title: 'خبر هفته', starts_at: '' },
  action: { kind: 'app', label: 'نشونم بده', target: '#/library' },
}
const pass = (ms: number) => act(() => vi.advanceTimersByTimeAsync(ms))

const showHome = () =>
  render(
    <SheetHost>
      <NewsSheetHost active books={[]} onOpenRoute={() => {}} />
    </SheetHost>,
  )

beforeEach(async () => {
  vi.useFakeTimers()
  setNewsOwner(`student ${Math.random()}`)
  useGuideStore.setState({ marks: {}, pending: {} })
  apiFetch.mockReset().mockResolvedValue({ announcement })
  await fetchAnnouncement()
  markSplashDone()
})
afterEach(() => void vi.useRealTimers())

test.each([
  ['once', 'باشه', 'dismissed'],
  ['until_action', 'باشه', undefined],
  ['until_action', 'نشونم بده', 'done'],
])('news to show "%s", left by "%s", is marked %s', async (repeat, button, state) => {
  apiFetch.mockResolvedValue({ announcement: { ...announcement, repeat } })
  await fetchAnnouncement()
  showHome()
  await pass(1500)
  expect(screen.queryByText('خبر هفته')).toBeNull()
  await pass(200)
  fireEvent.click(screen.getByRole('button', { name: button }))
  expect(useGuideStore.getState().marks['news:7']?.state).toBe(state)
  await pass(5000)
  expect(screen.queryByRole('button', { name: button })).toBeNull()
})

test('news waits for the end of a tour', async () => {
  startTour(builtInTours[0]!)
  showHome()
  await pass(5000)
  expect(screen.queryByRole('button', { name: 'باشه' })).toBeNull()
  endTour('skipped')
  await pass(1000)
  expect(screen.queryByRole('button', { name: 'باشه' })).not.toBeNull()
})

test('the store takes over what the server says, and nothing of another student', async () => {
  const title = () => useNewsStore.getState().item?.title
  apiFetch.mockRejectedValueOnce(new Error('offline'))
  await fetchAnnouncement()
  expect(title()).toBe('خبر هفته')
  apiFetch.mockResolvedValueOnce({ announcement: { title: 'بی‌شناسه' } })
  await fetchAnnouncement()
  expect(title()).toBeUndefined()

  const late = fetchAnnouncement()
  setNewsOwner('another')
  await late
  expect(title()).toBeUndefined()
})
