import path from 'node:path'
import { type BrowserContext, chromium } from 'playwright-core'
import { startServer } from '../server/startServer'
import { bin, ensureChromium, root, run } from './prepare.mjs'

const runs = 5
const slowdown = 4

/** Each gives its times in milliseconds by name. A new measure is a new function in this list. */
const measures = [measureStart]

const dist = path.join(root, 'build/bench')
run(bin('vite'), ['build', '--outDir', dist, '--emptyOutDir', '--logLevel', 'error'])
const server = await startServer({ port: 0, staticDir: dist, dataFile: null })
const browser = await chromium.launch({ executablePath: ensureChromium() })

console.log(`
Milliseconds with the processor slowed ${slowdown} times: the middle of ${runs} runs, and the slowest. Compare runs of one quiet
machine only. "ready" is when the app could show; the splash then fills its bar, which takes about a second more.
`)

try {
  for (const measure of measures) {
    const times = new Map<string, number[]>()
    for (let count = 0; count < runs; count++) {
      const context = await browser.newContext({
        baseURL: `http://app.localhost:${server.port}`,
        locale: 'fa-IR',
        timezoneId: 'Asia/Tehran',
        viewport: { width: 390, height: 844 },
      })
      for (const [name, time] of Object.entries(await measure(context))) {
        times.set(name, [...(times.get(name) ?? []), time])
      }
      await context.close()
    }
    for (const [name, all] of times) {
      all.sort((one, other) => one - other)
      const [middle, slowest] = [all[runs >> 1]!, all.at(-1)!].map(time => time.toFixed(0).padStart(6))
      console.log(`${middle} ${slowest}  ${name}`)
    }
  }
} finally {
  await browser.close()
  await server.close()
}

/** A page in the context whose processor is slow. */
async function openSlowPage(context: BrowserContext) {
  const page = await context.newPage()
  const session = await context.newCDPSession(page)
  await session.send('Emulation.setCPUThrottlingRate', { rate: slowdown })
  return page
}

async function measureStart(context: BrowserContext) {
  const page = await openSlowPage(context)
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
    return { [`${start}: first paint`]: paint, [`${start}: ready`]: ready, [`${start}: first usable screen`]: usable }
  }
  await page.goto('/')
  const first = await times('first start')
  await page.evaluate(() => navigator.serviceWorker.ready)
  await page.reload()
  return { ...first, ...(await times('next start')) }
}
