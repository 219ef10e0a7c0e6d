/*
 * Counts how often the focus page draws its aurora while it runs, is hidden, is paused, and lies
 * under a sheet or a video. A script added before the page loads wraps WebGL's draw call with a
 * counter on the window, which is read twice, some seconds apart, in each state. The states are
 * entered in a fixed order, as each builds on the one before.
 */
import type { Page } from 'playwright-core'
import { beginQuietly } from '../../e2e/support/beginQuietly'
import { signInPage } from '../../e2e/support/signInPage'
import type { Bench } from './measuring'

const mobile = '09120000012'
const passesOfFrame = 2
const countedSeconds = 3

/**
 * How many pictures of the aurora are drawn in a second: at most 30, and none that nobody sees. Here the processor draws
 * them, so what one costs says nothing of a phone.
 */
export async function measureScene({ context, control }: Bench) {
  await beginQuietly(control, mobile)
  await context.grantPermissions(['notifications'])
  // It runs before the page's own scripts, so the counter and the wrapped method are in place when
  // the first picture is drawn.
  await context.addInitScript(() => {
    // On a weak phone the aurora stands still.
    Object.defineProperties(navigator, { hardwareConcurrency: { value: 8 }, deviceMemory: { value: 8 } })
    localStorage.setItem('velmor.focus-video:v1', '{"asked":true}')
    const { drawArrays } = WebGL2RenderingContext.prototype
    Object.assign(window, { passes: 0 })
    WebGL2RenderingContext.prototype.drawArrays = function (...shape) {
      ;(window as unknown as SceneWindow).passes++
      // The original method needs the context as its `this`, so drawing goes on as before.
      drawArrays.apply(this, shape)
    }
  })
  const page = await context.newPage()
  await signInPage(page, control, mobile)
  await page.goto('/#/focus')
  await page.locator('.study-splash').waitFor({ state: 'detached', timeout: 60_000 })
  const press = (name: string | RegExp) => page.getByRole('button', { name, exact: true }).first().click()

  await press('شروع')
  // It fades in first, also while paused.
  await page.waitForFunction(passes => (window as unknown as SceneWindow).passes > passes, 60 * passesOfFrame, {
    timeout: 60_000,
  })
  const running = await picturesInSecond(page)
  await setHidden(page, true)
  const hidden = await picturesInSecond(page)
  await setHidden(page, false)
  await press('مکث')
  const paused = await picturesInSecond(page)
  // The scene must run again here, or the next counts would only show the pause.
  await press('ادامه')
  await press(/^پس‌زمینهٔ تمرکز/)
  await page.getByRole('dialog').waitFor()
  const underSheet = await picturesInSecond(page)
  await press('پس‌زمینه: ماه و دریاچه')
  await page.locator('canvas').waitFor({ state: 'detached', timeout: 60_000 })
  const underVideo = await picturesInSecond(page)
  return {
    'scene: pictures of the aurora in a second': running,
    'scene: the same in a hidden page': hidden,
    'scene: the same while paused': paused,
    'scene: the same under a sheet': underSheet,
    'scene: the same under a video': underVideo,
  }
}

interface SceneWindow {
  passes: number
}

async function picturesInSecond(page: Page) {
  // What has just changed is still drawn once.
  await page.waitForTimeout(1000)
  // The counter and the clock are read in one call, so the delay of the call itself doesn't
  // distort the rate.
  const count = () => page.evaluate(() => [(window as unknown as SceneWindow).passes, performance.now()] as const)
  const [passes, from] = await count()
  await page.waitForTimeout(1000 * countedSeconds)
  const [allPasses, to] = await count()
  // With two passes to a picture, 180 passes in 3,000 ms are 90 pictures, or 30 a second. The
  // measured time is used, as the wait may last longer than asked.
  return (1000 * (allPasses - passes)) / passesOfFrame / (to - from)
}

const setHidden = (page: Page, hidden: boolean) =>
  page.evaluate(hidden => {
    // Without `configurable`, the second call could not set the value back. The page isn't really
    // hidden, so the event has to be sent by hand.
    Object.defineProperty(document, 'hidden', { value: hidden, configurable: true })
    document.dispatchEvent(new Event('visibilitychange'))
  }, hidden)
