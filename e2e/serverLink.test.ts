/*
 * Follows what the server has to say to a running app: news, live notices, commands to the device
 * and pushes. A test changes the student's notices through the control, then watches the screen,
 * the address and the server's log of calls. The log also shows what the app reports back and how
 * often it asks, so several checks depend on exact counts. For the phone, a shell that records
 * native calls and sends native events takes the place of Android.
 */
import type { Page } from 'playwright-core'
import { beforeEach, expect, test } from 'vitest'
import { openWorld, waitForApp } from './support/world'

// What the server tells the app while the student is in it.

const world = await openWorld()
const { control } = world
const mobile = '09120000011'
/** The news waits until the splash has gone and the student has looked around. */
const patience = { timeout: 20_000 }

// The tests share one server and change the same account, so each begins with a reset.
beforeEach(() => control.reset())

const tell = (notices: Record<string, unknown>) => control.changeAccount(mobile, { notices })
const countCalls = async (path: string, method = 'GET') =>
  (await control.readLog({ path: `/api/v1/${path}`, method })).length
const seeRoute = (page: Page, route: string) => expect.poll(() => new URL(page.url()).hash, patience).toBe(route)

/**
 * Serves twice: as a live notice with its address, and as a push, where the address is taken out
 * and travels with the tap.
 */
const notice = { kind: 'duel_turn', title: '⚔️ نوبت توئه', body: 'نگار جواب داد.', url: '/#/study', tag: 'duel-1' }
/**
 * It starts in the past, so it is due at once, and is meant to be shown once. Its action leads to
 * the library, where the test that presses it expects to arrive.
 */
const announcement = {
  id: 7,
  key: 'news:7',
  kind: 'feature',
  title: 'خبر هفته',
  body: '',
  media: 'icon',
  icon: 'bell',
  books: [],
  action: { kind: 'app', label: 'نشونم بده', target: '#/library' },
  dismiss_label: 'باشه',
  repeat: 'once',
  starts_at: '2026-01-01T00:00:00Z',
}

test('a change in one window is fetched by the other at once, by both after the next pulse, and then no more', {
  timeout: 120_000,
}, async () => {
  await tell({ announcement })
  const first = await world.open('/', { mobile })
  await first.getByRole('button', { name: 'باشه' }).waitFor(patience)
  // A second page of the same context shares its storage and session, so the two are windows of
  // one student.
  const second = await first.context().newPage()
  await second.goto('/')
  // One pulse from each window. After that both are connected, and the press below finds the
  // second one listening.
  await expect.poll(() => countCalls('me/pulse'), patience).toBe(2)
  await waitForApp(second)

  const before = await countCalls('me/guide')
  const fetched = async () => (await countCalls('me/guide')) - before
  await first.getByRole('button', { name: 'باشه' }).click()
  // The window in which the button was pressed knows of the change already, so only the other one
  // fetches.
  await expect.poll(fetched, patience).toBe(1)
  /** The network's return is a reason to pulse, when the last one is a while ago. */
  const fetchedAfterPulses = async () => {
    for (const page of [first, second]) await page.evaluate(() => window.dispatchEvent(new Event('online')))
    return fetched()
  }
  // One fetch came from the other window at once, and the pulse adds one from each: 1 + 2 = 3.
  await expect.poll(fetchedAfterPulses, { ...patience, interval: 1000 }).toBe(3)
  // From here at least two more pulses have to go out while the fetches stay at three. A pulse
  // that brings nothing new must not cause a fetch.
  const pulses = await countCalls('me/pulse')
  await expect.poll(() => fetchedAfterPulses().then(() => countCalls('me/pulse')), patience).toBeGreaterThan(pulses + 1)
  expect(await fetched()).toBe(3)
})

test('news leads where its button says, and does not come back', async () => {
  await tell({ announcement })
  const page = await world.open('/', { mobile })
  await page.getByRole('button', { name: 'نشونم بده' }).click(patience)
  await seeRoute(page, '#/library')
  // The mark that the news was seen has to be sent before the page is left. A load that came
  // earlier could rightly show the news again.
  await expect.poll(() => countCalls('me/guide/marks', 'PUT'), patience).toBeGreaterThan(0)
  // By way of another page: the app answers a new fragment with a move of the history, which can cut a reload off.
  await page.goto('/manifest.json')
  await page.goto('/#/home')
  await waitForApp(page)
  // That something stays away can be seen only after waiting for as long as it might take to
  // appear.
  await page.waitForTimeout(2500)
  expect(await page.getByText('خبر هفته').count()).toBe(0)
})

test('a live notice comes at once, and opens its screen', async () => {
  const page = await world.open('/', { mobile })
  // The notice is set after the second live call, so it cannot simply have come with the first
  // answer.
  await expect.poll(() => countCalls('play/live'), patience).toBe(2)
  await tell({ notices: [notice] })
  await page.getByText('نگار جواب داد.').waitFor()
  await page.getByRole('button', { name: 'بزن بریم' }).click()
  await seeRoute(page, '#/study')
  await page.getByText('نگار جواب داد.').waitFor({ state: 'detached' })
})

test('the server has the device emptied in part, and hears of it', async () => {
  // An unknown scope stands next to a known one. It must not keep the app from emptying the known
  // one and reporting.
  await tell({ commands: [{ id: 'c1', kind: 'wipe', scopes: ['reader', 'unheard-of'] }] })
  const page = await world.newContext().then(context => context.newPage())
  await world.signIn(page, mobile)
  // Storage is filled before the app itself is opened, so the command finds something to remove.
  // Both keys end in 'trial', by which the check at the end picks them out among all others.
  await page.evaluate(() => {
    localStorage.setItem('study.reader.trial', '1')
    localStorage.setItem('study-ai-trial', '1')
  })
  await page.goto('/')
  await expect
    .poll(() => control.readLog({ path: '/api/v1/me/client/reports' }), patience)
    .toMatchObject([{ status: 204, body: { kind: 'wipe', command_id: 'c1' } }])
  // The page was loaded anew, and asks again.
  await expect.poll(() => countCalls('me/client/commands'), patience).toBe(2)
  await waitForApp(page)
  const left = await page.evaluate(() => Object.keys(localStorage).filter(key => key.endsWith('trial')))
  // The reader's key is gone and the other is still there: the wipe keeps to its scope.
  expect(left).toEqual(['study-ai-trial'])
})

test('the phone is known to the server, plans its reminders, and opens pushes', async () => {
  const { shell, page } = await world.openPhone(mobile)
  await page.goto('/')
  // Gives the items of the latest plan in the notice group. Other groups use the same call, and an
  // earlier plan may have been replaced, so the search goes from the end.
  const planned = () =>
    shell.calls
      .filter(({ method }) => method === 'setReminders')
      .map(({ options }) => options as { group?: string; items: { id: string; link: string }[] })
      .findLast(({ group }) => group === 'notice')?.items

  await expect.poll(() => shell.calls.some(({ method }) => method === 'register'), patience).toBe(true)
  // On a real phone the token follows a registration. The shell sends it by hand here, so the
  // app's call to register is awaited first.
  await shell.send(page, 'PushNotifications', 'registration', { value: 'token-1' })
  await expect
    .poll(() => control.readLog({ path: '/api/v1/me/notify/device' }), patience)
    .toMatchObject([{ status: 204, body: { fcm_token: 'token-1', notifications: true } }])
  await expect
    .poll(planned, patience)
    .toMatchObject([{ id: 'notice:come-back', link: 'https://app.velmor.example/#/study' }])

  // The push carries the text without the address. It is shown inside the open app, where the
  // student is already looking.
  const { url, ...data } = notice
  await waitForApp(page)
  await shell.send(page, 'PushNotifications', 'pushNotificationReceived', { ...data, data: { kind: 'cheer' } })
  await page.getByText('نگار جواب داد.').waitFor()
  // The same tap is sent twice: first from within the tabs, then from an account page. Both times
  // the address it carries has to be reached.
  const tap = { notification: { data: { url } } }
  await shell.send(page, 'PushNotifications', 'pushNotificationActionPerformed', tap)
  await seeRoute(page, '#/study')

  // The account pages are outside the root screen, which has to come back first.
  await page.getByRole('button', { name: 'پروفایل' }).click()
  await page.getByRole('button', { name: /^رمز ثابت/ }).click()
  await page.getByLabel('تکرار رمز').waitFor()
  await shell.send(page, 'PushNotifications', 'pushNotificationActionPerformed', tap)
  await seeRoute(page, '#/study')
})
