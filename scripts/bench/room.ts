import { beginQuietly } from '../../e2e/support/beginQuietly'
import { signInPage } from '../../e2e/support/signInPage'
import { type Bench, openWeakPage, scrollToEnd, slowDown } from './measuring'

const mobile = '09120000012'

/** The study room with 200 people: it should show within 500 ms and scroll without a task over 100 ms. */
export async function measureRoom({ context, control }: Bench) {
  await beginQuietly(control, mobile)
  await control.setCrowdSize(200)
  const page = await openWeakPage(context)
  await signInPage(page, control, mobile)
  await page.goto('/#/study')
  await page.locator('.study-splash').waitFor({ state: 'detached' })
  // The other tabs and the room's code are loaded while the page rests.
  await page.waitForTimeout(8000)
  await slowDown(page)

  const shows = await page.evaluate(async () => {
    const start = performance.now()
    window.location.hash = '#/study/crowd'
    do await new Promise(requestAnimationFrame)
    while (!document.querySelector('[data-page-key*="crowd"] [data-coach="room.me"]'))
    await new Promise(painted => setTimeout(painted))
    return performance.now() - start
  })
  await page.locator('[data-coach="room.board"] [data-presence-id]').first().waitFor()
  await page.waitForTimeout(2000)
  return {
    'room of 200: shows': shows,
    'room of 200: longest task over 50 ms while it scrolls': await scrollToEnd(page.locator('[data-coach="room.me"]')),
  }
}
