import type { Page } from 'playwright-core'

/** Gives what comes next the time to appear and to be read. An earlier tap settles nothing that can't be taken back. */
export const readFirst = (page: Page) => page.waitForTimeout(1000)
