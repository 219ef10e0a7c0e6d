import { signInPage } from '../../e2e/support/signInPage'
import { type Bench, framesAfterPress, openWeakPage, slowDown } from './measuring'

/** Moving between long screens: how late the screen answers a press, and how evenly it then moves. */
export async function measureFrames({ browser, context, control }: Bench) {
  const page = await openWeakPage(context)
  await signInPage(page, control, '09120000001')
  await page.goto('/dev/root?keep=home')
  // The tabs are built one by one while the page rests.
  for (const tab of ['study', 'library', 'profile']) {
    await page.getByRole('heading', { name: tab, includeHidden: true }).waitFor({ state: 'attached' })
  }
  await slowDown(page)
  const press = async (name: string, button: string) => {
    await browser.startTracing(page, {
      categories: ['disabled-by-default-devtools.timeline.frame', 'blink.user_timing'],
    })
    await page.evaluate(selector => {
      performance.mark('pressed')
      document.querySelector<HTMLElement>(selector)!.click()
    }, button)
    await page.waitForTimeout(1500)
    const [first, ...frames] = framesAfterPress(await browser.stopTracing())
    const moving = [first!, ...frames.filter(at => at < first! + 400)]
    const waitsMs = moving.slice(1).map((at, index) => at - moving[index]!)
    return {
      [`${name}: first frame`]: first!,
      [`${name}: a frame every`]: (moving.at(-1)! - first!) / waitsMs.length,
      [`${name}: longest wait for a frame`]: Math.max(...waitsMs),
    }
  }
  return {
    ...(await press('next tab', '[data-coach="nav.study"]')),
    ...(await press('far tab', '[data-coach="nav.profile"]')),
    ...(await press('a page opens', 'section:not([inert]) [data-open="book"]')),
    ...(await press('a page closes', '[data-page-key]:not([data-paused]) [data-open="back"]')),
  }
}
