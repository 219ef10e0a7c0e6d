import { readFileSync } from 'node:fs'
import type { Browser, Page } from 'playwright-core'
import { beginQuietly } from '../../e2e/support/beginQuietly'
import { signInPage } from '../../e2e/support/signInPage'
import { measureFirstPage } from './firstPage'
import { type Bench, openWeakPage, slowDown } from './measuring'

const mobile = '09120000012'

/**
 * A first visit that begins in a book, and then the book of 300 pages, saved on the device: opening it, scrolling through
 * it and searching it.
 */
export async function measureReader(bench: Bench) {
  const { browser, context, control } = bench
  await beginQuietly(control, mobile)
  const firstVisit = await measureFirstPage(bench, mobile)
  await control.addLargeBook()
  const page = await openWeakPage(context)
  page.setDefaultTimeout(120_000)
  await signInPage(page, control, mobile)
  await page.goto('/#/book/large')
  await page.getByRole('button', { name: 'شروع خواندن' }).first().click()
  await page.locator('[data-page] canvas').first().waitFor()

  // Unlike the book page, the profile starts no engine ahead of time.
  await page.goto('about:blank')
  await page.goto('/#/profile')
  await page.locator('.study-splash').waitFor({ state: 'detached' })
  await slowDown(page)
  const cold = await openBook(page)
  await page.getByRole('button', { name: 'بازگشت به صفحهٔ کتاب' }).click()
  await page.locator('[data-reader-stage]').waitFor({ state: 'hidden' })
  await page.waitForTimeout(1000)
  const warm = await openBook(page)

  await page.waitForTimeout(1500)
  const { drawnPercent, blankFrames } = await scrollHundredPages(page)
  await page.waitForTimeout(2000)
  const memory = await rendererMegabytes(browser)

  await page.getByRole('button', { name: 'جست‌وجو در کتاب' }).click()
  return {
    ...firstVisit,
    'reader: first page, cold engine': cold,
    'reader: first page, warm engine': warm,
    'reader: frames drawn over 100 pages (%)': drawnPercent,
    'reader: frames with a blank page in mid-screen': blankFrames,
    'reader: memory afterwards (MB)': memory,
    'reader: first search': await search(page, 'یاخته'),
    'reader: second search': await search(page, 'هورمون'),
  }
}

const openBook = (page: Page) =>
  page.evaluate(async () => {
    const start = performance.now()
    location.hash = '#/book/large/read?p=20'
    while (!document.querySelector('[data-page="20"] canvas:not([width="0"])')) await new Promise(requestAnimationFrame)
    return performance.now() - start
  })

/** Scrolls at a steady seven pages a second, which is a hard flick kept up. */
const scrollHundredPages = (page: Page) =>
  page.evaluate(async () => {
    const durationMs = 14_000
    const scroller = document.querySelector('[data-pages]')!
    const from = scroller.scrollTop
    const distance = scroller.scrollHeight / 3
    const start = performance.now()
    let frames = 0
    let blankFrames = 0
    for (let now = start; now - start < durationMs; now = await new Promise<number>(requestAnimationFrame)) {
      const middle = document.elementFromPoint(innerWidth / 2, innerHeight / 2)?.closest('[data-page]')
      if (middle?.querySelector('canvas')?.width === 0) blankFrames++
      scroller.scrollTop = from + (distance * (now - start)) / durationMs
      frames++
    }
    return { drawnPercent: (100 * frames) / (durationMs * 0.06), blankFrames }
  })

/** The memory of the largest renderer, which holds the page and the engine's worker. It is read from Linux's /proc. */
async function rendererMegabytes(browser: Browser) {
  const session = await browser.newBrowserCDPSession()
  const { processInfo } = await session.send('SystemInfo.getProcessInfo')
  const kilobytes = processInfo
    .filter(({ type }) => type === 'renderer')
    .map(({ id }) => Number(/^Pss:\s+(\d+)/m.exec(readFileSync(`/proc/${id}/smaps_rollup`, 'utf8'))?.[1]))
  return Math.max(...kilobytes) / 1024
}

/** From the end of the pause after typing until the whole book is searched. */
async function search(page: Page, word: string) {
  const typingPauseMs = 320
  await page.evaluate(() => document.addEventListener('input', () => performance.mark('typed'), { once: true }))
  await page.getByRole('searchbox').fill(word)
  const elapsed = await page.evaluate(async () => {
    while (document.querySelector('[role="search"] .animate-spin')) await new Promise(requestAnimationFrame)
    return performance.now() - performance.getEntriesByName('typed').at(-1)!.startTime
  })
  return elapsed - typingPauseMs
}
