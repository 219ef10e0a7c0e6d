import { beforeEach, expect, test, vi } from 'vitest'
import { openNotification, receivePush } from './pushes'

const show = vi.fn()
const showing: { data: object }[] = []
const appWindow = {
  visibilityState: 'hidden',
  focused: false,
  postMessage: vi.fn(),
  navigate: vi.fn(async () => null),
  focus: vi.fn(),
}
const windows: object[] = []
const openWindow = vi.fn()
Object.assign(globalThis, {
  registration: { showNotification: show, getNotifications: async () => showing },
  clients: { matchAll: async () => windows, openWindow },
})

const receive = (payload: unknown) => receivePush({ json: () => payload } as PushMessageData)
const timer = (fields: object) => receive({ type: 'timer', kind: 'focus', title: 'ت', body: 'م', at: 5, ...fields })
const notice = (fields: object) => receive({ type: 'notice', id: 7, title: 'ت', body: 'م', ...fields })

beforeEach(() => {
  vi.clearAllMocks()
  showing.length = 0
  windows.length = 0
  Object.assign(appWindow, { visibilityState: 'hidden', focused: false })
})

test('a timer alert shows its label, stays, and replaces the one before', async () => {
  await timer({ label: 'فیزیک' })
  expect(show.mock.calls[0]).toMatchObject([
    'ت',
    { body: 'م\nفیزیک', tag: 'study-timer', renotify: true, requireInteraction: true, timestamp: 5000, dir: 'rtl' },
  ])
  await timer({ kind: 'break', label: 'فیزیک' })
  expect(show.mock.calls[1]).toMatchObject(['ت', { body: 'م', requireInteraction: false }])
})

test.each([
  ['break', 'break', 60_000, false],
  ['break', 'break', 200_000, true],
  ['break', 'focus', 1000, true],
])('after a %s alert one of %s, %i ms later, shows: %s', async (before, kind, passedMs, shows) => {
  showing.push({ data: { type: 'timer', kind: before, shownAt: Date.now() - passedMs } })
  await timer({ kind })
  expect(show).toHaveBeenCalledTimes(shows ? 1 : 0)
})

test('a window in sight takes the place of a notification', async () => {
  windows.push(appWindow)
  Object.assign(appWindow, { visibilityState: 'visible', focused: true })
  await timer({})
  await notice({ kind: 'duel' })
  expect(show).not.toHaveBeenCalled()
  expect(appWindow.postMessage).toHaveBeenCalledWith(
    expect.objectContaining({ type: 'play-notice', kind: 'duel', tag: null }),
  )
  appWindow.visibilityState = 'hidden'
  await notice({ kind: 'duel' })
  expect(show).toHaveBeenCalledTimes(1)
  expect(appWindow.postMessage).toHaveBeenCalledTimes(2)
})

test('a notice without a tag is named after its id', async () => {
  await notice({})
  await notice({ tag: 'duel' })
  expect(show.mock.calls.map(([, { tag, renotify }]) => [tag, renotify])).toEqual([
    ['notice-7', false],
    ['duel', true],
  ])
})

test('a field that is null counts as absent', async () => {
  windows.push(appWindow)
  await timer({ label: null })
  await notice({ kind: 'duel', url: null, tag: null, ping: null, vibrate: null })
  expect(show.mock.calls).toMatchObject([
    ['ت', { body: 'م' }],
    ['ت', { tag: 'notice-7', renotify: false, data: { url: '/', ping: null } }],
  ])
  // The window that hears of the notice reads a missing address, but no null.
  expect(appWindow.postMessage.mock.calls[0]![0].url).toBeUndefined()
})

test.each([null, 'text', { type: 'other' }, { type: 'timer', kind: 'lunch' }])(
  'the push %j shows nothing',
  async payload => {
    await receive(payload)
    expect(show).not.toHaveBeenCalled()
  },
)

const tap = (data: object, tag = '') => openNotification({ data, tag, close: () => {} } as unknown as Notification)

test('a tap opens the address in the window that is there, and another site in a new one', async () => {
  windows.push(appWindow)
  await tap({ type: 'notice', url: '/#/study/duels', ping: null })
  expect(appWindow.navigate).toHaveBeenCalledWith(new URL('/#/study/duels', location.origin))
  expect(appWindow.focus).toHaveBeenCalled()
  await tap({ type: 'notice', url: 'https://elsewhere.example/', ping: null })
  expect(openWindow).toHaveBeenCalledTimes(1)
})

test('a tap on a timer alert without a window opens the study page', async () => {
  await tap({ type: 'timer' }, 'study-timer')
  expect(openWindow).toHaveBeenCalledWith('/#/study')
})
