import type { Page } from 'playwright-core'

/** Reloads the page, but not while a closed sheet still leaves the history, which would break the reload off. */
export async function reload(page: Page) {
  await page.waitForFunction(() => !history.state?.studyDrawer)
  await page.reload()
}
