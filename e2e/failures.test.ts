import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { beginQuietly } from './support/beginQuietly'
import { hold } from './support/hold'
import { openWorld } from './support/world'

// A part that can't be fetched or drawn takes only itself down.

// Like the browsers on most students' phones, this one remembers a script whose import failed.
const world = await openWorld({
  args: [
    '--disable-features=ModuleMapDoNotCacheFailedFetch',
    '--disable-blink-features=ModuleMapDoNotCacheFailedFetch',
  ],
})
const mobile = '09120000001'
const patience = { timeout: 20_000 }

/** A first visit: no worker has the app's files yet, so each of them has to come over the network. */
async function firstVisit(address: string, prepare: (page: Page) => Promise<unknown>) {
  await beginQuietly(world.control, mobile)
  const context = await world.newContext({ permissions: ['notifications'] })
  const page = await context.newPage()
  await world.signIn(page, mobile)
  await prepare(page)
  await page.goto(address)
  await page.locator('.study-splash').waitFor({ state: 'detached', timeout: 30_000 })
  return page
}

/** Loses the first requests for the file. Returns a function that tells how many are still to be lost. */
async function lose(page: Page, file: string, times: number) {
  await page.route(`**/assets/${file}`, route => (times-- > 0 ? route.abort() : route.continue()))
  return () => Math.max(0, times)
}

/** Serves, in place of a late component, one that throws until `mend` is called. */
const breakComponent = (page: Page, name: string) =>
  page.route(`**/assets/${name}-*.js`, route =>
    route.fulfill({
      contentType: 'text/javascript',
      body: `export function ${name}() { if (!window.isMended) throw new Error('broken'); return 'mended' }`,
    }),
  )

async function mend(page: Page) {
  await page.evaluate(() => Object.assign(window, { isMended: true }))
  await press(page, 'دوباره امتحان کن')
  await page.getByText('mended').waitFor()
}

const press = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).click()
const openTab = (page: Page, tab: 'home' | 'study') => page.locator(`[data-coach="nav.${tab}"]`).click()
const failure = (page: Page) => page.getByRole('alert').getByRole('heading', { name: 'این بخش درست باز نشد' })
const dial = (page: Page) => page.getByRole('timer').first()

const showTimer = (page: Page) => page.locator('[data-coach="study.timer"]').click()

async function startRound(page: Page) {
  await showTimer(page)
  await press(page, 'شروع')
  await page.getByRole('dialog').getByRole('button', { name: 'مطالعهٔ آزاد' }).click()
  await page.getByRole('button', { name: 'توقف', exact: true }).waitFor()
}

test('the study tab fails to load in the background: home stays, and the tab comes afterwards', async () => {
  let stillToLose = () => 0
  const page = await firstVisit('/', async page => (stillToLose = await lose(page, 'StudyPage-*.js', 3)))
  await expect.poll(stillToLose, patience).toBe(0)
  expect(await page.getByRole('alert').count()).toBe(0)
  expect(await page.getByRole('heading', { name: 'سلام، سارا' }).isVisible()).toBe(true)

  await openTab(page, 'study')
  await showTimer(page)
  await dial(page).waitFor()
})

test('the figure’s style sheet fails for some seconds: the app stays, and the figure comes with its styles', async () => {
  const page = await firstVisit('/', page => lose(page, 'SceneLayers-*.css', 3))
  const layer = page.locator('.scene_scenePart').first()
  await layer.waitFor({ state: 'attached', ...patience })
  expect(await layer.evaluate(element => getComputedStyle(element).position)).toBe('absolute')
  expect(await page.getByRole('alert').count()).toBe(0)
})

test('a tab that is opened without a network says so, and comes by itself when the network returns', async () => {
  let lastArrival = Date.now()
  const page = await firstVisit('/', async page => {
    await page.route('**/assets/StudyPage-*.js', route => route.abort())
    page.on('requestfinished', request => {
      if (request.url().includes('/assets/')) lastArrival = Date.now()
    })
  })
  // A page whose requests are intercepted has no cache. The parts of the start that are still being imported would fail for
  // good, and take along the files that they share with the tab.
  await expect.poll(() => Date.now() - lastArrival, patience).toBeGreaterThan(2000)
  await page.context().setOffline(true)
  await openTab(page, 'study')
  await page.getByRole('heading', { name: 'این بخش هنوز نرسیده' }).waitFor()
  await page.unrouteAll()
  await page.context().setOffline(false)
  await showTimer(page)
  await dial(page).waitFor()
})

test('the first tour’s overlay fails for some seconds: the tour is not lost, and begins when it has come', async () => {
  const page = await firstVisit('/', async page => {
    await world.control.changeAccount(mobile, {
      guide: { marks: { 'tour:home': { version: 0, state: 'skipped', at: 0 } } },
    })
    await lose(page, 'CoachOverlay-*.js', 3)
  })
  await page.locator('[data-coach-layer] [role=dialog]').waitFor(patience)
})

test('a card that throws leaves the tab bar and a running round working, and can be tried again', async () => {
  const page = await firstVisit('/#/study', page => breakComponent(page, 'HomeWeekCard'))
  await startRound(page)
  await openTab(page, 'home')
  await failure(page).waitFor()

  await openTab(page, 'study')
  const time = await dial(page).getAttribute('aria-label')
  await expect.poll(() => dial(page).getAttribute('aria-label'), patience).not.toBe(time)
  await press(page, 'توقف')

  await openTab(page, 'home')
  await mend(page)
})

test('the tutor asked for before its code has come dims the screen at once, and opens when it is there', async () => {
  let send = () => {}
  const page = await firstVisit('/', async page => void (send = await hold(page, '**/assets/TutorHost-*.js')))
  // The button floats, and so it never stands still for the click.
  const ask = () => page.locator('[data-coach="nav.ai"]').click({ force: true })
  const veil = page.locator('#device-screen > button[aria-label="بستن"]')
  await ask()
  await veil.click()
  await veil.waitFor({ state: 'detached' })
  await ask()
  await veil.waitFor()
  send()
  await page.getByRole('dialog', { name: 'dazo', exact: true }).waitFor()
  expect(await veil.count()).toBe(0)
})

test('a tutor that throws stays inside its panel', async () => {
  const page = await firstVisit('/#/ai', page => breakComponent(page, 'TutorHost'))
  await failure(page).waitFor()
  await page.getByRole('complementary', { name: 'dazo' }).getByRole('button', { name: 'بستن' }).click()
  await page.getByRole('heading', { name: 'سلام، سارا' }).waitFor()
})

test('a page that throws offers the way back, and gets a new try when it is opened again', async () => {
  const page = await firstVisit('/#/library', page => breakComponent(page, 'BookStatusGate'))
  const openBook = () =>
    page
      .getByRole('main')
      .getByRole('button', { name: /^زیست یازدهم/ })
      // A click that is retried on a moving page scrolls the pager to another tab.
      .press('Enter')
  await openBook()
  await failure(page).waitFor()
  await press(page, 'بازگشت')
  await page.evaluate(() => Object.assign(window, { isMended: true }))
  await openBook()
  await page.getByText('mended').waitFor()
})
