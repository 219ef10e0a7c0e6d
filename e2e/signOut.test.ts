/*
 * Drives a real browser through sign-outs and checks what is left behind in the history, the
 * cookies and the on-device database. The tests share one world, whose control object injects
 * server faults, moves the clock and reads back the requests that arrived. Each failure is set up
 * before the sign-out and lifted after it, and only then is the outcome read. What counts is what
 * the server logged and what the browser still stores, not only what the screen shows.
 */
import type { Page } from 'playwright-core'
import { beforeEach, expect, test } from 'vitest'
import { beginQuietly, keepQuiet } from './support/beginQuietly'
import { readFirst } from './support/readFirst'
import { storedRecords } from './support/storedRecords'
import { openWorld, waitForApp } from './support/world'

// Students' browsers keep a page that was left, and show it again on Back. The test tool switches that off by default.
const world = await openWorld({ ignoreDefaultArgs: ['--disable-back-forward-cache'] })
const { control } = world
const mobile = '09351112233'

// Faults, clock and log belong to the one shared world, so without this a fault set by one test
// would also hit the next.
beforeEach(() => control.reset())

async function signOut(page: Page) {
  await waitForApp(page)
  await page.getByRole('button', { name: 'با شمارهٔ دیگه بیا' }).click()
  // The phone field belongs to the sign-in form, so the caller goes on only once the app has left
  // the student's pages.
  await page.getByLabel('شمارهٔ موبایل').waitFor()
}

test('Back after a sign-out finds no page of the student who left', async () => {
  const page = await world.open('/onboarding/name', { mobile })
  await signOut(page)
  await page.goBack({ waitUntil: 'commit' })
  // Back must land on the history entry before the app. The path /onboarding/name here would mean
  // that the left page is still reachable.
  expect(new URL(page.url()).pathname).toBe('/manifest.json')
})

test('a sign-out that failed is finished when the network returns, also after the access has expired', async () => {
  const page = await world.open('/onboarding/name', { mobile })
  const logouts = async () => (await control.readLog({ path: '/api/v1/auth/logout' })).map(call => call.status)
  await control.addFault({ path: '/api/v1/auth/logout', status: 503 })
  await signOut(page)
  await page.context().setOffline(true)
  // The fault goes while the browser is still offline, so no retry can succeed before the clock
  // has moved on by 17 * 60 = 1020 seconds.
  await control.clearFaults()
  await control.advanceClock(17 * 60)
  await page.context().setOffline(false)

  // Nothing is pressed after the network returns, so the cookies can only go if the app finishes
  // the sign-out by itself. That takes a moment, hence the poll.
  await expect.poll(async () => (await page.context().cookies()).map(cookie => cookie.name)).toEqual([])
  expect((await logouts()).at(-1)).toBeLessThan(300)
})

/** Without any room left, the browser opens no database. A cookie says so, because it outlives the page. */
function refuseWhenFull() {
  // The browser runs this function as text in each new document, so it may use nothing from
  // outside its own body. The cookie is read at each call, which lets a page that is already
  // loaded run out of room.
  const { open } = IDBFactory.prototype
  IDBFactory.prototype.open = function (...database) {
    if (document.cookie.includes('disk=full')) throw new DOMException('Encountered full disk', 'QuotaExceededError')
    return open.apply(this, database)
  }
}

test('what a full phone has kept through a sign-out is neither shown nor sent for the next student', {
  timeout: 240_000,
}, async () => {
  const [hers, his] = ['09120000012', '09120000013']
  await beginQuietly(control, hers)
  await keepQuiet(control, his)
  const context = await world.newContext()
  context.setDefaultTimeout(60_000)
  await context.addInitScript(refuseWhenFull)
  const page = await context.newPage()
  const press = (name: string | RegExp) => page.getByRole('button', { name }).first().click()
  const storedTasks = async () => (await storedRecords(page, 'orvane-study', 'tasks')).map(({ title }) => title)
  await world.signIn(page, hers)
  // As long as syncing fails, the new task exists on the device alone.
  await control.addFault({ path: '/api/v1/study/sync', status: 503, times: 1000 })
  await page.goto('/#/study/tasks')
  await waitForApp(page)
  await press('کار تازه')
  await page.getByLabel('عنوان کار').fill('مرور زیست')
  await press(/^افزودن$/)
  await expect.poll(storedTasks).toEqual(['مرور زیست'])

  await context.addCookies([{ name: 'disk', value: 'full', url: world.origin }])
  await page.goto('/#/profile')
  await press(/^تنظیمات/)
  await press(/^خروج از حساب/)
  await readFirst(page)
  await press(/^مطمئنی؟/)
  await page.getByRole('button', { name: /^با این حال خارج شو/ }).waitFor()
  await readFirst(page)
  await press(/^با این حال خارج شو/)
  await page.getByLabel('شمارهٔ موبایل').waitFor()
  await context.clearCookies({ name: 'disk' })
  await control.clearFaults()
  // This proves that her task survived the sign-out. Without it, the empty list further down would
  // say nothing.
  expect(await storedTasks()).toEqual(['مرور زیست'])

  await world.signIn(page, his)
  await page.goto('/#/study/tasks')
  await page.getByText('امروز چی می‌خونی؟').waitFor()
  expect(await storedTasks()).toEqual([])
  const sent = await control.readLog({ path: '/api/v1/study/sync' })
  // Refused calls are logged too and may carry her task from before the sign-out, so only those
  // answered with 200 count.
  expect(JSON.stringify(sent.filter(({ status }) => status === 200))).not.toContain('مرور زیست')
})
