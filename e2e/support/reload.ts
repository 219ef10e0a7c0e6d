import type { Page } from 'playwright-core'

/** A closed sheet stays in the history while it slides away, and Back is meant for it until it has left. */
export const sheetsHaveLeft = (page: Page) => page.waitForFunction(() => !history.state?.studyDrawer)

/** Reloads the page, but not while a closed sheet still leaves the history, which would break the reload off. */
export async function reload(page: Page) {
  await sheetsHaveLeft(page)
  await page.reload()
}
