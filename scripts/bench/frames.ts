/*
 * Times four moves between screens from the frames in a browser trace. After everything has loaded
 * and the processor is slowed, each move is pressed inside a trace of its own, and the frames that
 * follow become three figures. The moves depend on their order, since each starts from the screen
 * the one before has left.
 */
import type { Locator } from 'playwright-core'
import { beginQuietly } from '../../e2e/support/beginQuietly'
import { signInPage } from '../../e2e/support/signInPage'
import { type Bench, framesAfterPress, openWeakPage, slowDown } from './measuring'

const mobile = '09120000001'

/** Moving between long screens: how late the screen answers a press, and how evenly it then moves. */
export async function measureFrames({ browser, context, control }: Bench) {
  await beginQuietly(control, mobile)
  const page = await openWeakPage(context)
  await signInPage(page, control, mobile)
  await page.goto('/#/home')
  // The tabs are built one by one while the page rests, and then the other screens are loaded.
  for (const name of ['مطالعه', 'کتابخانه', 'سارا محمدی']) {
    await page.getByRole('heading', { name, exact: true, includeHidden: true }).first().waitFor({ state: 'attached' })
  }
  await page.waitForTimeout(6000)
  await slowDown(page)

  const press = async (name: string, button: Locator) => {
    await button.waitFor()
    await browser.startTracing(page, {
      categories: ['disabled-by-default-devtools.timeline.frame', 'blink.user_timing'],
    })
    // The mark and the click share one call into the page, so no round trip to the browser falls
    // between them. The trace is later read from this mark on.
    await button.evaluate((element: HTMLElement) => {
      performance.mark('pressed')
      element.click()
    })
    await page.waitForTimeout(1500)
    const [first, ...frames] = framesAfterPress(await browser.stopTracing())
    // Only frames within 400 ms of the first one count as the movement. Later ones would add long
    // pauses in a screen at rest.
    const moving = [first!, ...frames.filter(at => at < first! + 400)]
    // Frames at 50, 66 and 84 ms give waits of 16 and 18: a frame every 17 ms, and a longest wait
    // of 18.
    const waitsMs = moving.slice(1).map((at, index) => at - moving[index]!)
    return {
      [`${name}: first frame`]: first!,
      [`${name}: a frame every`]: (moving.at(-1)! - first!) / waitsMs.length,
      [`${name}: longest wait for a frame`]: Math.max(...waitsMs),
    }
  }
  const tab = (name: string) => page.locator(`[data-coach="nav.${name}"]`)
  const tabs = { ...(await press('next tab', tab('study'))), ...(await press('far tab', tab('profile'))) }
  await tab('library').click()
  await page.waitForTimeout(1500)
  return {
    ...tabs,
    ...(await press('a page opens', page.getByRole('button', { name: /^زیست یازدهم/ }))),
    ...(await press('a page closes', page.getByRole('button', { name: 'برگشت', exact: true }))),
  }
}
