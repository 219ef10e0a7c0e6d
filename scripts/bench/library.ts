import type { Page } from 'playwright-core'
import { beginQuietly } from '../../e2e/support/beginQuietly'
import { fillCatalogue } from '../../e2e/support/fillCatalogue'
import { signInPage } from '../../e2e/support/signInPage'
import { type Bench, openWeakPage, scrollToEnd, slowDown } from './measuring'

const mobile = '09120000012'
const tabs = '[data-coach="library.tabs"]'

/** A library of 300 books. Scrolling it should cause no long task, and a book's page should show within 300 ms. */
export async function measureLibrary({ context, control }: Bench) {
  await beginQuietly(control, mobile)
  // The copies' covers are redirected by the page's routes, which a service worker would bypass.
  await context.addInitScript('delete Navigator.prototype.serviceWorker')
  const page = await openWeakPage(context)
  await signInPage(page, control, mobile)
  await fillCatalogue(page, 300)
  await page.goto('/#/library')
  await page.locator('.study-splash').waitFor({ state: 'detached' })
  await page.getByRole('button', { name: 'همه ۳۰۰' }).waitFor()
  // The other tabs and the book's page are prepared while the app is idle.
  await page.waitForTimeout(6000)
  await slowDown(page)

  const bookPage = await openFirstBook(page)
  await page.goBack()
  await page.waitForTimeout(2000)
  const shelf = await scrollToEnd(page.locator(tabs))
  await page.getByRole('tab', { name: 'کاوش' }).tap()
  await page.waitForTimeout(2000)
  return {
    'library: a book page shows': bookPage,
    'library: longest task over 50 ms while the shelf scrolls': shelf,
    'library: longest task over 50 ms while explore scrolls': await scrollToEnd(page.locator(tabs)),
  }
}

/** Returns the time from the tap to the first frame that holds the page's title. */
const openFirstBook = (page: Page) =>
  page
    .getByRole('button', { name: 'شروع نشده' })
    .first()
    .evaluate(async (tile: HTMLElement) => {
      const start = performance.now()
      tile.click()
      do await new Promise(requestAnimationFrame)
      while (!document.querySelector('[data-page-key*="book"] h1'))
      await new Promise(painted => setTimeout(painted))
      const shownMs = performance.now() - start
      await new Promise(settled => setTimeout(settled, 2000))
      return shownMs
    })
