import { signInPage } from '../../e2e/support/signInPage'
import { type Bench, openWeakPage, slowDown } from './measuring'
import { openSlowLine } from './slowLine'

/** On a browser that doesn't know the app: from a link into a book to its first page, and what was fetched by then. */
export async function measureFirstPage({ context, control, port }: Bench, mobile: string) {
  const page = await openWeakPage(context)
  await signInPage(page, control, mobile)
  await slowDown(page)
  const line = await openSlowLine(port, { kilobytesPerSecond: 60, roundTripMs: 300 })
  try {
    const start = performance.now()
    await page.goto(`http://app.localhost:${line.port}/#/book/bio-11/read?p=7`, { timeout: 0 })
    await page.locator('[data-page="7"] canvas:not([width="0"])').waitFor({ timeout: 300_000 })
    return {
      'reader: first page of a first visit at 60 kB/s': performance.now() - start,
      'reader: … fetched by then (kB)': line.receivedBytes() / 1000,
    }
  } finally {
    await page.close()
    line.close()
  }
}
