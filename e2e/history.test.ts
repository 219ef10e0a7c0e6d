import type { BrowserContextOptions, Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { triedMobile } from '../server/auth/students'
import { beginQuietly } from './support/beginQuietly'
import { fingersOn } from './support/fingers'
import { hold } from './support/hold'
import { openWorld, phone, waitForApp } from './support/world'

const world = await openWorld()

const press = (page: Page, name: string | RegExp) =>
  page.getByRole('button', { name }).filter({ visible: true }).first().click()
const openTab = (page: Page, tab: string) => page.locator(`[data-coach="nav.${tab}"]`).click()
const openWallet = (page: Page) => press(page, /^[۰-۹٬]+ ولمور$/)
const back = (page: Page) => page.evaluate(() => history.back())

/**
 * The page on top, the sheets over it, and the address. A sheet that still rises is told apart, because a click on it may
 * pass for the second tap of a double tap, which chooses nothing.
 */
const view = (page: Page) =>
  page.evaluate(() =>
    [
      document.querySelector<HTMLElement>('[data-page-key]:not([data-paused])')?.dataset.pageKey?.slice(2),
      ...[...document.querySelectorAll<HTMLElement>('[data-slot=drawer-popup][data-open]')].map(sheet =>
        sheet.dataset.anim ? 'rising sheet' : 'sheet',
      ),
      location.hash || location.pathname,
    ].join(' '),
  )
const see = (page: Page, expected: string) => expect.poll(() => view(page), { timeout: 15_000 }).toBe(expected)

async function openApp(address = '/#/home', { prepare = async (_: Page) => {}, ...options }: Options = {}) {
  await beginQuietly(world.control, triedMobile)
  const context = await world.newContext({ permissions: ['notifications'], ...options })
  context.setDefaultTimeout(40_000)
  const page = await context.newPage()
  await world.signIn(page, triedMobile)
  await prepare(page)
  await page.goto(address)
  await waitForApp(page)
  return page
}
type Options = BrowserContextOptions & { prepare?: (page: Page) => Promise<unknown> }

test('Back closes the upper sheet, then the lower one, and sheets that close together leave no dead press', async () => {
  const page = await openApp('/#/study')
  const depth = () => page.evaluate(() => history.state)
  const before = await depth()
  await page.locator('[data-coach="study.timer"]').click()
  async function openTwoSheets() {
    await press(page, /^شروع$/)
    await press(page, 'یه کتاب دیگه')
    await see(page, 'tabs sheet sheet #/study')
  }
  await openTwoSheets()
  for (const left of ['tabs sheet #/study', 'tabs #/study']) {
    await back(page)
    await see(page, left)
  }
  await openTwoSheets()
  await page.getByRole('dialog', { name: 'مطالعه روی کتاب' }).getByRole('button', { name: 'فیزیک یازدهم' }).click()
  await see(page, 'tabs #/study')
  await expect.poll(depth).toEqual(before)
})

test('a link opens its screen over any stack, and Back walks down from there', async () => {
  const page = await openApp('/#/library')
  await press(page, 'زیست یازدهم')
  await see(page, 'book:bio-11 #/book/bio-11')
  await page.evaluate(() => location.assign('#/study/duels'))
  await see(page, 'duels #/study/duels')
  await back(page)
  await see(page, 'tabs #/study')
})

test('after another page the tab is there again, and so is the way back to it', async () => {
  const page = await openApp()
  await openTab(page, 'profile')
  await see(page, 'tabs #/profile')
  await press(page, 'قوانین و شرایط استفاده')
  await see(page, ' /legal/terms')
  await press(page, 'بازگشت')
  await see(page, 'tabs #/profile')
  await press(page, /^حافظهٔ dazo/)
  await see(page, 'memory #/memory')
  await back(page)
  await see(page, 'tabs #/profile')
})

test('a sheet is flicked away, and what it leaves in the history is no press of Back', async () => {
  const page = await openApp('/#/home', { viewport: phone, hasTouch: true, isMobile: true })
  await openTab(page, 'library')
  await openTab(page, 'home')
  await see(page, 'tabs #/home')
  const depth = () => page.evaluate(() => history.state)
  const before = await depth()
  await openWallet(page)
  await see(page, 'tabs sheet #/home')
  await flick(page)
  await see(page, 'tabs #/home')
  await expect.poll(depth).toEqual(before)
})

test('a sheet keeps a double tap and an impatient Back from the page below, but not the next tap', async () => {
  const page = await openApp('/#/study', { viewport: { width: 360, height: 640 }, hasTouch: true, isMobile: true })
  const editor = page.getByRole('dialog', { name: 'کار تازه', exact: true })
  const openEditor = async () => {
    await press(page, /^کار تازه$/)
    await see(page, 'tabs sheet #/study')
  }
  await openEditor()
  // In the page, so that a busy machine can't put off the second one.
  await editor.getByRole('button', { name: 'بستن', exact: true }).evaluate(button => {
    setTimeout(() => history.back(), 300)
    ;(button as HTMLElement).click()
  })
  await page.waitForTimeout(800)
  await see(page, 'tabs #/study')

  await openEditor()
  await editor.getByLabel('عنوان کار').fill('تست حواس')
  const save = (await editor.getByRole('button', { name: 'افزودن', exact: true }).boundingBox())!
  const tutor = (await page.locator('[data-coach="nav.ai"]').boundingBox())!
  // Here the button that saves lies over the one that opens the tutor.
  const spot = { x: tutor.x + tutor.width / 2, y: (save.y + tutor.y + tutor.height) / 2 }
  const fingers = await fingersOn(page)
  await fingers.doubleTap(spot)
  await editor.waitFor({ state: 'hidden' })
  await see(page, 'tabs #/study')
  await page.waitForTimeout(400)
  await fingers.tap(spot)
  await page.waitForURL('/#/ai')
})

test('a sheet whose script is still on its way answers Back, and rises when it has come', async () => {
  let arrive = () => {}
  const page = await openApp('/#/home', {
    prepare: async page => {
      arrive = await hold(page, '**/assets/DrawerSheet-*.js')
    },
  })
  const depth = () => page.evaluate(() => history.state.studyDrawer ?? 0)
  for (const expected of [1, 0, 1]) {
    if (expected) await openWallet(page)
    else await back(page)
    await expect.poll(depth).toBe(expected)
  }
  await see(page, 'tabs #/home')
  arrive()
  await see(page, 'tabs sheet #/home')
  await back(page)
  await see(page, 'tabs #/home')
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
