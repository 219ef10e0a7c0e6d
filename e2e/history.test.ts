import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { openWorld, phone } from './support/world'

const world = await openWorld()

const press = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).click()
const back = (page: Page) => page.evaluate(() => history.back())
const sheets = (page: Page) => page.locator('[data-slot=drawer-popup][data-open]')

/** The open screens and sheets, as the student sees them, and where the address is. */
const view = (page: Page) =>
  page.evaluate(() =>
    [
      document.querySelector('output')?.textContent,
      ...[...document.querySelectorAll('[data-slot=drawer-popup][data-open]')].map(() => 'sheet'),
      location.hash || location.pathname,
    ].join(' '),
  )
const see = (page: Page, expected: string) => expect.poll(() => view(page), { timeout: 5000 }).toBe(expected)

async function openRoot() {
  const page = await world.open('/dev/sheets?root')
  await see(page, 'tab #/home')
  return page
}

async function openTwoSheets(page: Page) {
  await press(page, 'برگه')
  await press(page, 'برگهٔ دوم')
  await expect.poll(() => sheets(page).count()).toBe(2)
}

test('Back closes the upper sheet, the lower sheet, then the screen', async () => {
  const page = await openRoot()
  await press(page, 'تمرکز')
  await openTwoSheets(page)
  for (const left of ['tab focus sheet #/focus', 'tab focus #/focus', 'tab #/home']) {
    await back(page)
    await see(page, left)
  }
})

test('sheets closed together, or with the press that opens a screen, leave no dead press', async () => {
  const page = await openRoot()
  await press(page, 'اتاق مطالعه')
  await openTwoSheets(page)
  await press(page, 'هر دو را ببند')
  await expect.poll(() => page.evaluate(() => history.state)).toEqual({ navDepth: 2 })
  await press(page, 'برگه')
  await press(page, 'ببند و تمرکز')
  await see(page, 'tab studyCrowd focus #/focus')
  await back(page)
  await see(page, 'tab studyCrowd #/study/crowd')
  await back(page)
  await see(page, 'tab #/home')
})

test('a fragment link opens its screen over any stack, and Back walks down from there', async () => {
  const page = await openRoot()
  await press(page, 'تمرکز')
  await press(page, 'اتاق مطالعه')
  await page.getByRole('link', { name: 'دوئل‌ها' }).click()
  await see(page, 'tab duels #/study/duels')
  await back(page)
  await see(page, 'tab #/study')
  await press(page, 'برگه')
  await page.getByRole('link', { name: 'دوئل از برگه' }).click()
  await see(page, 'tab duels #/study/duels')
  await back(page)
  await see(page, 'tab #/study')
})

test('after another page the screens are there again, each one Back away', async () => {
  const page = await openRoot()
  await press(page, 'تمرکز')
  await press(page, 'برگه')
  await press(page, 'قوانین از برگه')
  await see(page, '/legal/terms /legal/terms')
  await press(page, 'برگشت')
  await see(page, 'tab focus #/focus')
  await back(page)
  await see(page, 'tab #/study')
})

test('a sheet that refuses to close can still be swiped away, or closed with Back, later', async () => {
  const page = await world.open('/dev/sheets', { viewport: phone, hasTouch: true, isMobile: true })
  const ways = [() => back(page), () => flick(page)]
  for (const [refusals, close] of ways.entries()) {
    await press(page, 'برگه‌ای که نمی‌بندد')
    await press(page, 'شروع کار')
    await close()
    await page.locator(`[data-refusals="${refusals + 1}"]`).waitFor()
    await press(page, 'کار تموم شد')
    expect(await sheets(page).count()).toBe(1)
    await close()
    await expect.poll(() => sheets(page).count()).toBe(0)
    await expect.poll(() => page.evaluate(() => history.state)).toBe(null)
  }
})

test('a sheet whose script is still on its way answers Back, and rises when it has come', async () => {
  const page = await openRoot()
  let arrive = () => {}
  const arrived = new Promise<void>(resolve => {
    arrive = resolve
  })
  await page.route('**/assets/DrawerSheet-*.js', async route => {
    await arrived
    await route.continue()
  })
  const depth = () => page.evaluate(() => history.state.studyDrawer ?? 0)
  for (const expected of [1, 0, 1]) {
    if (expected) await press(page, 'برگه')
    else await back(page)
    await expect.poll(depth).toBe(expected)
  }
  expect(await sheets(page).count()).toBe(0)
  arrive()
  await see(page, 'tab sheet #/home')
  await back(page)
  await see(page, 'tab #/home')
})

/** A quick finger on the sheet's handle. The events carry their times, so a slow machine plays no part. */
async function flick(page: Page) {
  const box = (await page.locator('[data-slot=drawer-swipe-handle]').boundingBox())!
  const session = await page.context().newCDPSession(page)
  const start = Date.now() / 1000 - 0.1
  for (let step = 0; step <= 5; step++) {
    await session.send('Input.dispatchTouchEvent', {
      type: step === 0 ? 'touchStart' : 'touchMove',
      timestamp: start + step * 0.012,
      touchPoints: [{ x: 100, y: box.y + 10 + step * 18 }],
    })
  }
  await session.send('Input.dispatchTouchEvent', { type: 'touchEnd', timestamp: start + 0.064, touchPoints: [] })
}
