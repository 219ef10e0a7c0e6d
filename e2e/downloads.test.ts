/*
 * Breaks off a book's download by leaving the reader, then opens the same page twice more in new
 * tabs of one context. The server's log must show one full request and one that fetches the rest.
 */
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { beginQuietly } from './support/beginQuietly'
import { openWorld, waitForApp } from './support/world'

const world = await openWorld()
const { control } = world
const mobile = '09120000012'
const patience = { timeout: 30_000 }

const cited = '/#/book/bio-11/read?r=bio-11-pdf&p=7'
const pagesAreShown = (page: Page) => page.locator('[data-page] canvas:not([width="0"])').first().waitFor(patience)

test('a file that the reader shows is downloaded once, however often it is opened, left and closed', async () => {
  await beginQuietly(control, mobile, { library: { stall_after: 200_000 } })
  const page = await world.open(cited, { mobile })
  await waitForApp(page)
  await page.getByText(/^فایل کتاب: .* رسیده$/).waitFor(patience)
  // Listens before going back, since the request may fail at once and the event would be missed.
  const stopped = page.waitForEvent('requestfailed', request => request.url().endsWith('/bio-11-pdf/file'))
  await page.goBack()
  await stopped
  await page.locator('[data-page-key*="reader:"]').waitFor({ state: 'hidden' })
  const context = page.context()
  await page.close()

  await control.changeAccount(mobile, { library: { stall_after: null } })
  for (let look = 0; look < 2; look++) {
    const next = await context.newPage()
    await next.goto(cited)
    await pagesAreShown(next)
    await next.close()
  }
  const calls = await control.readLog({ path: '/api/v1/library/resources/bio-11-pdf/file' })
  // The first 200000 bytes, numbered 0 to 199999, are kept, so the second request starts at
  // 200000. The second look adds no request.
  expect(calls.map(({ headers, status }) => [headers.range, status])).toEqual([
    [undefined, 200],
    ['bytes=200000-', 206],
  ])
}, 90_000)
