import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { hourMs } from '@/core/time/durations'

const apiFetch = vi.hoisted(() => vi.fn())
const shell = vi.hoisted(() => ({
  scheduleNoticeItems: vi.fn(async (_: { id: string }[]) => {}),
  readNoticeSwitch: vi.fn(async () => true as boolean | null),
  isPushAvailable: async () => false,
}))
const activate = vi.hoisted(() => ({ app: (_active: boolean) => {} }))
vi.mock('@/core/api/apiFetch', () => ({ apiFetch }))
vi.mock('@/core/android/platform', () => ({ isNativeAndroid: () => true }))
vi.mock('@/core/android/appLifecycle', () => ({
  onAppActiveChange: (listener: (active: boolean) => void) => {
    activate.app = listener
  },
}))
vi.mock('./nativeNotices', () => shell)
vi.mock('./pushes', () => ({ receivePushes: async () => {} }))

const { initNotices, resetNotices, setNoticeGroup } = await import('./notices')

const scheduled = () => shell.scheduleNoticeItems.mock.lastCall?.[0].map(({ id }) => id)
const registrations = () => apiFetch.mock.calls.filter(([path]) => path.endsWith('/device')).length
const settle = () => vi.advanceTimersByTimeAsync(10)
const item = (id: string, inHours: number) => ({
  ...{ id, title: '', body: '', link: '' },
  at: Date.now() + hourMs * inHours,
})

/** Brings the app to the foreground after this many hours. */
async function returnAfter(hours: number) {
  await vi.advanceTimersByTimeAsync(hourMs * hours)
  activate.app(true)
  await settle()
}

beforeEach(async () => {
  vi.useFakeTimers()
  await resetNotices()
  apiFetch.mockReset().mockImplementation(async (path: string) => {
    if (path.endsWith('/reminders')) return { items: [{ id: 'r', title: 'درس', after_hours: 20 }] }
  })
  initNotices('student', () => {})
  await settle()
})
afterEach(() => void vi.useRealTimers())

test("the server's reminders and the app's own groups are planned together", async () => {
  expect(scheduled()).toEqual(['notice:r'])
  const items = [item('exam', 5), item('past', -1)]
  setNoticeGroup('exams', items)
  expect(scheduled()).toEqual(['notice:r', 'exam'])
  const calls = shell.scheduleNoticeItems.mock.calls.length
  setNoticeGroup('exams', items)
  expect(shell.scheduleNoticeItems).toHaveBeenCalledTimes(calls)

  apiFetch.mockRejectedValue(new Error('offline'))
  await returnAfter(1)
  expect(scheduled()).toEqual(['notice:r', 'exam'])
  setNoticeGroup('exams', [])
  expect(scheduled()).toEqual(['notice:r'])
  await resetNotices()
  expect(scheduled()).toEqual([])
})

test('the device registers again after six hours, or when the student switches notices', async () => {
  expect(registrations()).toBe(1)
  await returnAfter(1)
  expect(registrations()).toBe(1)
  shell.readNoticeSwitch.mockResolvedValue(false)
  await returnAfter(1)
  expect(registrations()).toBe(2)
  await returnAfter(7)
  expect(registrations()).toBe(3)
})

test('reminders that come after their student has left are dropped', async () => {
  let answer = (_: unknown) => {}
  apiFetch.mockImplementation(path => path.endsWith('/reminders') && new Promise(resolve => (answer = resolve)))
  await returnAfter(1)
  await resetNotices()
  answer({ items: [{ id: 'late', title: '', after_hours: 1 }] })
  await settle()
  expect([scheduled(), localStorage.getItem('velmor.notify.v1')]).toEqual([[], null])
})
