import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { holdTours } from './support/holdTours'
import { desktop, openWorld } from './support/world'

const world = await openWorld()
const mobile = '09120000013'
const phone = { viewport: { width: 390, height: 800 }, hasTouch: true, isMobile: true }

/** The student has not seen the tour of the home screen. */
const forgetTour = () =>
  world.control.changeAccount(mobile, { guide: { marks: { 'tour:home': { version: 0, state: 'skipped', at: 0 } } } })

const card = (page: Page) => page.locator('[data-coach-layer]').getByRole('dialog')
const seeStep = (page: Page, title: string) => card(page).getByRole('heading', { name: title }).waitFor()
const press = (page: Page, name: string) => card(page).getByRole('button', { name, exact: true }).click()

/** Nothing of the card comes to lie outside the window or over what it points at. */
async function checkPlace(page: Page, target: string) {
  const { width, height } = page.viewportSize()!
  await expect
    .poll(async () => {
      const [box, lit] = await Promise.all([
        card(page).boundingBox(),
        page.locator(`[data-coach="${target}"]`).boundingBox(),
      ])
      if (!box || !lit) return 'not there'
      const end = box.y + box.height
      if (box.x < 0 || box.y < 0 || box.x + box.width > width || end > height) return 'outside the window'
      return box.y >= lit.y + lit.height || end <= lit.y ? 'beside the target' : 'over the target'
    })
    .toBe('beside the target')
}

test.each([
  ['a phone', phone],
  ['a wide window', { viewport: desktop }],
])(
  'a new student is shown around from the first card to the last on %s',
  async (_, options) => {
    await world.control.reset()
    await forgetTour()
    const page = await world.open('/manifest.json', { mobile, ...options })
    await holdTours(page)
    await page.goto('/#/home')
    // The app has to start first.
    await card(page).waitFor({ timeout: 30_000 })
    await seeStep(page, 'سلام، به ولمور خوش اومدی!')
    await press(page, 'بزن بریم')
    await seeStep(page, 'دو تا چیز که باید بشناسی')
    await checkPlace(page, 'home.stats')
    await press(page, 'بعدی')
    await seeStep(page, 'یه ضربه روی ولمور')
    await page.locator('[data-coach="wallet.velmor"]').first().click()
    await seeStep(page, 'یه پلن رایگان همیشگی داری')
    await page.locator('[data-coach="wallet.velmor.sheet"]').waitFor()
    await press(page, 'بعدی')
    await seeStep(page, 'شعله‌ت رو روشن نگه دار')
    await checkPlace(page, 'home.today')
    await press(page, 'بعدی')
    await seeStep(page, 'برنامه‌ات اینجاست')
    await checkPlace(page, 'nav.study')
    await press(page, 'بعدی')
    await seeStep(page, 'و حالا، dazo!')
    await checkPlace(page, 'nav.ai')

    // The tap opens the tutor, as it always does, and ends the tour.
    const tutor = page.locator('[data-coach="nav.ai"]')
    if ('hasTouch' in options) await tutor.tap()
    else await tutor.click()
    await page.locator('section[aria-label="dazo"]').waitFor()
    await card(page).waitFor({ state: 'detached' })

    const isRewarded = async () =>
      (await world.control.readLog({ path: '/api/v1/me/guide/marks', method: 'PUT' })).some(({ body }) =>
        JSON.stringify(body).includes('"tour:home","version":1,"state":"done"'),
      )
    await expect.poll(isRewarded).toBe(true)
    await page.goto('/manifest.json')
    await page.goto('/#/home')
    await page.locator('.study-splash').waitFor({ state: 'detached' })
    await page.waitForTimeout(1500)
    expect(await card(page).count()).toBe(0)
  },
  120_000,
)

test('a tour goes back past a sheet that has closed, and Back ends it together with the sheet that it opened', async () => {
  await world.control.reset()
  await forgetTour()
  const page = await world.open('/manifest.json', { mobile, ...phone })
  await holdTours(page)
  await page.goto('/#/home')
  const sheet = page.locator('[data-slot="drawer-popup"]')
  async function openSheet() {
    await seeStep(page, 'یه ضربه روی ولمور')
    await page.locator('[data-coach="wallet.velmor"]').first().tap()
    await seeStep(page, 'یه پلن رایگان همیشگی داری')
    await sheet.waitFor()
  }
  await card(page).waitFor({ timeout: 30_000 })
  await press(page, 'بزن بریم')
  await press(page, 'بعدی')
  await openSheet()
  await press(page, 'بعدی')
  await seeStep(page, 'شعله‌ت رو روشن نگه دار')
  await sheet.waitFor({ state: 'hidden' })
  await press(page, 'قبلی')
  await openSheet()
  await page.evaluate(() => history.back())
  await card(page).waitFor({ state: 'detached' })
  await sheet.waitFor({ state: 'hidden' })
  await expect
    .poll(() => page.evaluate(() => [location.hash, history.state?.studyDrawer]))
    .toEqual(['#/home', undefined])
})
