import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { beginQuietly } from './support/beginQuietly'
import { sheetsHaveLeft } from './support/reload'
import { openWorld } from './support/world'

const world = await openWorld()
const { control } = world
const mobile = '09120000012'
const patience = { timeout: 20_000 }

const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name, exact: true })
const sheet = (page: Page) => page.getByRole('dialog', { name: 'پس‌زمینهٔ تمرکز' })
const opener = (page: Page, title: string) => button(page, `پس‌زمینهٔ تمرکز: ${title}`)

/** The video on top has moved, and has faded in. */
const plays = (page: Page, file: RegExp) =>
  expect
    .poll(
      () =>
        page.locator('[data-backdrop=front] video').evaluateAll(videos =>
          videos.map(video => {
            const { currentSrc, currentTime } = video as HTMLVideoElement
            const isUp = currentTime > 0 && getComputedStyle(video.parentElement!).opacity === '1'
            return isUp ? currentSrc : 'not yet'
          }),
        ),
      patience,
    )
    .toEqual([expect.stringMatching(file)])

/** The scene, as a student finds it who has been shown the backdrops or, with `asked` false, is about to be. */
async function openScene({ asked = true } = {}) {
  await beginQuietly(control, mobile, { economy: { afarin: 300 } })
  const context = await world.newContext({ permissions: ['notifications'] })
  await context.addInitScript(choice => localStorage.setItem('velmor.focus-video:v1', JSON.stringify(choice)), {
    asked,
  })
  const page = await context.newPage()
  await world.signIn(page, mobile)
  await page.goto('/#/focus')
  await page.locator('.study-splash').waitFor({ state: 'detached', timeout: 30_000 })
  return page
}

/** The backdrops to choose from, over a round that runs. */
async function openBackdrops() {
  const page = await openScene()
  await button(page, 'شروع').click()
  await button(page, 'مکث').waitFor()
  await opener(page, 'شفق').click()
  return page
}

test('a student chooses a backdrop, tries another one and buys it', async () => {
  const page = await openBackdrops()
  await button(page, 'پس‌زمینه: ماه و دریاچه').click()
  await plays(page, /lake\.webm/)

  await opener(page, 'ماه و دریاچه').click()
  await button(page, /^پس‌زمینه: باران پشت پنجره، قفل/).click()
  await button(page, /^تمام‌صفحه ببین/).click()
  await plays(page, /rain-preview\.webm/)
  await button(page, /^باران پشت پنجره، پیش‌نمایش؛/).click()

  // The connection is lost after the server has taken the afarin.
  await control.addFault({ path: '/api/v1/study/focus-videos/rain/unlock', method: 'POST', cut: 'after', times: 1 })
  await button(page, 'باز کن با ۱۲۰ آفرین').click()
  await page.getByRole('alert').getByText('الان نشد؛ یه کم دیگه دوباره امتحان کن.').waitFor()
  // The server's news may come before the second tap. The video is then unlocked, and stands among the others.
  await button(page, 'باز کن با ۱۲۰ آفرین').or(button(page, 'پس‌زمینه: باران پشت پنجره')).click()
  await plays(page, /rain\.webm/)
  const afarin = await page.evaluate(async () => (await fetch('/api/v1/afarin')).json())
  expect(afarin.balance).toBe(180)
})

test('a video that the phone keeps plays without a network, and the round goes on under other pages', async () => {
  const page = await openBackdrops()
  const tile = sheet(page)
    .locator('div:has(> button)', { has: button(page, 'پس‌زمینه: ماه و دریاچه') })
    .last()
  await tile.getByRole('button', { name: 'دانلود برای آفلاین' }).click()
  await tile.getByRole('button', { name: 'حذف از گوشی' }).waitFor()
  // The screen under the scene is fetched only after what was tapped.
  await page.getByLabel('توقف').waitFor({ state: 'attached' })
  await page.context().setOffline(true)
  await sheet(page).getByText('آفلاینی؛ ویدیوهای دانلودشده رو می‌تونی بذاری.').waitFor()
  await button(page, 'پس‌زمینه: ماه و دریاچه').click()
  await plays(page, /^blob:/)

  await sheetsHaveLeft(page)
  await page.goBack()
  await button(page, 'توقف').waitFor()
  expect(new URL(page.url()).hash).toBe('#/study')
})

test('the scene shows its backdrops by itself, and a trial ends with it', async () => {
  const page = await openScene({ asked: false })
  await sheet(page).getByText('یه پس‌زمینه برای تمرکزت انتخاب کن').waitFor(patience)
  await button(page, /^پس‌زمینه: برف و کاج‌ها، قفل/).click()
  await button(page, /^تمام‌صفحه ببین/).click()
  await plays(page, /snow-preview\.webm/)
  await button(page, 'خروج از حالت تمرکز').click()
  await page.locator('[data-coach="study.timer"]').click()
  await button(page, 'حالت تمرکز: فقط تو و تایمر').first().click()
  await opener(page, 'شفق').waitFor()
  expect(await page.locator('[data-backdrop=front]').count()).toBe(0)
})

test('the aurora comes back when the phone has taken its graphics memory for a while', async () => {
  await beginQuietly(control, mobile)
  const context = await world.newContext()
  await context.addInitScript(() => {
    const { drawArrays } = WebGL2RenderingContext.prototype
    // A canvas can be read only right after it was drawn.
    WebGL2RenderingContext.prototype.drawArrays = function (...shape) {
      drawArrays.apply(this, shape)
      if (this.getParameter(this.FRAMEBUFFER_BINDING)) return
      const row = new Uint8Array(4 * this.canvas.width)
      this.readPixels(0, this.canvas.height >> 1, this.canvas.width, 1, this.RGBA, this.UNSIGNED_BYTE, row)
      Object.assign(window, { brightness: Math.max(...row) })
    }
  })
  const page = await context.newPage()
  await world.signIn(page, mobile)
  await page.goto('/#/focus')
  const isLit = () => (window as unknown as { brightness: number }).brightness > 20
  await page.waitForFunction(isLit, null, { timeout: 30_000 })
  await page.locator('canvas').evaluate(async element => {
    const memory = (element as HTMLCanvasElement).getContext('webgl2')!.getExtension('WEBGL_lose_context')!
    const lost = new Promise(resolve => element.addEventListener('webglcontextlost', resolve))
    memory.loseContext()
    await lost
    Object.assign(window, { brightness: 0 })
    // The browser allows it once the event has been handled.
    setTimeout(() => memory.restoreContext())
  })
  await page.waitForFunction(isLit)
})
