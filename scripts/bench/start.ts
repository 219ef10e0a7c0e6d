/*
 * Times how long the app takes to its first paint, to its ready mark and to its first usable
 * screen, on a first visit and again after a reload. A script in the page sets the marks while it
 * watches the splash, and `times` waits for the last mark before it reads all three as
 * milliseconds since the navigation began.
 */
import type { Page } from 'playwright-core'
import { type Bench, slowDown } from './measuring'

export async function measureStart({ context }: Bench) {
  const page = await context.newPage()
  await slowDown(page)
  return timeStart(page, '/', 'signed out')
}

/** Opens the address on a browser that doesn't know it, and once more when the service worker has stored the app. */
export async function timeStart(page: Page, address: string, who: string) {
  await page.addInitScript(() => {
    const watch = new MutationObserver(() => {
      const splash = document.querySelector('.study-splash')
      if (splash?.ariaBusy === 'false' && !performance.getEntriesByName('ready').length) performance.mark('ready')
      if (!splash?.matches('.is-leaving')) return
      performance.mark('usable')
      watch.disconnect()
    })
    watch.observe(document, { subtree: true, childList: true, attributes: true })
  })
  const times = async (start: string) => {
    await page.waitForFunction(() => performance.getEntriesByName('usable').length > 0)
    const entries = await page.evaluate(() =>
      ['first-contentful-paint', 'ready', 'usable'].map(name => performance.getEntriesByName(name)[0]!.startTime),
    )
    const [paint, ready, usable] = entries as [number, number, number]
    const name = `${who}, ${start} start`
    return { [`${name}: first paint`]: paint, [`${name}: ready`]: ready, [`${name}: first usable screen`]: usable }
  }
  await page.goto(address)
  const first = await times('first')
  // The reload has to wait for an active worker. Otherwise the second figures could describe
  // another start over the network.
  await page.evaluate(() => navigator.serviceWorker.ready)
  await page.reload()
  return { ...first, ...(await times('next')) }
}
