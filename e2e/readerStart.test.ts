/*
 * Checks that an engine download which breaks off is continued and not begun again. The page is
 * served through a line held to 500 kilobytes per second, which is cut once the reader reports
 * enough progress. The size of the next request that finishes for the same engine then shows how
 * much was still to be fetched.
 */
import type { Request } from 'playwright-core'
import { expect, test } from 'vitest'
import { openSlowLine } from '../scripts/bench/slowLine'
import { beginQuietly } from './support/beginQuietly'
import { openWorld } from './support/world'

const world = await openWorld()
const mobile = '09120000012'

test('on a first visit whose network breaks off, the reader says how much has come and goes on from there', async () => {
  await beginQuietly(world.control, mobile)
  const line = await openSlowLine(Number(new URL(world.origin).port), { kilobytesPerSecond: 500, roundTripMs: 50 })
  try {
    const page = await world.open('/manifest.json', { mobile })
    const isEngine = (request: Request) => request.url().includes('/pdfium/pdfium.')
    await page.goto(`http://app.localhost:${line.port}/#/book/bio-11/read?p=7`)
    await page.getByText(/^موتور نمایش کتاب: (۰٫[۶-۹]|۱).* از ۲ مگابایت رسیده$/).waitFor()
    // The failure is awaited together with the cut, because an event that fires before anyone
    // listens is missed.
    await Promise.all([page.waitForEvent('requestfailed', isEngine), line.cut()])
    const [rest] = await Promise.all([
      page.waitForEvent('requestfinished', isEngine),
      page.locator('[data-page="7"] canvas:not([width="0"])').waitFor(),
    ])
    // With 0.6 of the 2 megabytes already there, about 1.4 remain, which is under this limit. A
    // download from the start would go over it.
    expect((await rest.sizes()).responseBodySize).toBeLessThan(1_700_000)
  } finally {
    line.close()
  }
})
