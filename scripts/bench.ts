import path from 'node:path'
import { type BrowserContext, chromium, type Page } from 'playwright-core'
import { beginQuietly } from '../e2e/support/beginQuietly'
import { createControl } from '../e2e/support/control'
import { signInPage } from '../e2e/support/signInPage'
import { startServer } from '../server/startServer'
import { bin, ensureChromium, root, run } from './prepare.mjs'

const runs = 3
const slowdown = 4

/** Each gives its times in milliseconds by name. A new measure is a new function in this list; name some to run only them. */
const measures = {
  start: measureStart,
  frames: measureFrame,
  timer: measureTimer,
  weak: measureWeakTimer,
  data: measureStudyData,
}
const asked = process.argv.slice(2)

const dist = path.join(root, 'build/bench')
// In test mode it has the development pages, which some measures need.
run(bin('vite'), ['build', '--mode', 'test', '--outDir', dist, '--emptyOutDir', '--logLevel', 'error'])
const server = await startServer({ port: 0, staticDir: dist, dataFile: null, control: true })
const browser = await chromium.launch({ executablePath: ensureChromium() })

console.log(`
Milliseconds with the processor slowed ${slowdown} times: the middle of ${runs} runs, and the slowest. Compare runs of one quiet
machine only. "ready" is when the app could show; the splash then fills its bar, which takes about a second more.
`)

try {
  for (const [key, measure] of Object.entries(measures)) {
    if (asked.length && !asked.includes(key)) continue
    const times = new Map<string, number[]>()
    for (let count = 0; count < runs; count++) {
      const context = await browser.newContext({
        baseURL: `http://app.localhost:${server.port}`,
        locale: 'fa-IR',
        timezoneId: 'Asia/Tehran',
        viewport: { width: 390, height: 844 },
        hasTouch: true,
        isMobile: true,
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

async function slowDown(page: Page) {
  const session = await page.context().newCDPSession(page)
  await session.send('Emulation.setCPUThrottlingRate', { rate: slowdown })
  return session
}

/** With four cores, and so in low-effects mode, as the Android app always is. */
async function openWeakPage(context: BrowserContext) {
  await context.addInitScript(() => Object.defineProperty(navigator, 'hardwareConcurrency', { value: 4 }))
  return context.newPage()
}

async function measureStart(context: BrowserContext) {
  const page = await context.newPage()
  await slowDown(page)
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

/** Moving between long screens: how late the screen answers a press, and how evenly it then moves. */
async function measureFrame(context: BrowserContext) {
  const page = await openWeakPage(context)
  await signInPage(page, createControl(server.port), '09120000001')
  await page.goto('/dev/root?keep=home')
  // The tabs are built one by one while the page rests.
  for (const tab of ['study', 'library', 'profile']) {
    await page.getByRole('heading', { name: tab, includeHidden: true }).waitFor({ state: 'attached' })
  }
  await slowDown(page)
  const press = async (name: string, button: string) => {
    await browser.startTracing(page, {
      categories: ['disabled-by-default-devtools.timeline.frame', 'blink.user_timing'],
    })
    await page.evaluate(selector => {
      performance.mark('pressed')
      document.querySelector<HTMLElement>(selector)!.click()
    }, button)
    await page.waitForTimeout(1500)
    const [first, ...frames] = framesAfterPress(await browser.stopTracing())
    const moving = [first!, ...frames.filter(at => at < first! + 400)]
    const waitsMs = moving.slice(1).map((at, index) => at - moving[index]!)
    return {
      [`${name}: first frame`]: first!,
      [`${name}: a frame every`]: (moving.at(-1)! - first!) / waitsMs.length,
      [`${name}: longest wait for a frame`]: Math.max(...waitsMs),
    }
  }
  return {
    ...(await press('next tab', '[data-coach="nav.study"]')),
    ...(await press('far tab', '[data-coach="nav.profile"]')),
    ...(await press('a page opens', 'section:not([inert]) [data-open="book"]')),
    ...(await press('a page closes', '[data-page-key]:not([data-paused]) [data-open="back"]')),
  }
}

/** When the frames were drawn, from the press on. Slides are the compositor's work: the page's own frames don't tell. */
function framesAfterPress(trace: Buffer) {
  const events: { name: string; ts: number }[] = JSON.parse(String(trace)).traceEvents
  const pressed = events.find(({ name }) => name === 'pressed')!.ts
  return events
    .filter(({ name, ts }) => name === 'DrawFrame' && ts > pressed)
    .map(({ ts }) => (ts - pressed) / 1000)
    .sort((one, other) => one - other)
}

/** The work of the page's own thread in each second of a round; 10 ms are 1 % of a core. */
async function measureTimer(context: BrowserContext) {
  return measureRound(await context.newPage(), 'timer')
}

async function measureWeakTimer(context: BrowserContext) {
  return measureRound(await openWeakPage(context), 'timer, low effects')
}

async function measureRound(page: Page, name: string) {
  const mobile = '09120000012'
  const control = createControl(server.port)
  await beginQuietly(control, mobile)
  await page.context().grantPermissions(['notifications'])
  await signInPage(page, control, mobile)
  await page.goto('/#/study')
  const press = (name: string) => page.getByRole('button', { name, exact: true }).tap()

  const session = await slowDown(page)
  // Leaves out what other programs take from the processor.
  await session.send('Performance.enable', { timeDomain: 'threadTicks' })
  const workSoFar = async () => {
    const { metrics } = await session.send('Performance.getMetrics')
    return 1000 * metrics.find(({ name }) => name === 'TaskDuration')!.value
  }
  /** From when the last press has died away. */
  const workPerSecond = async (seconds: number) => {
    await page.waitForTimeout(11_000)
    // What the page threw away before is not the timer's.
    await session.send('HeapProfiler.collectGarbage')
    const before = await workSoFar()
    await page.waitForTimeout(1000 * seconds)
    return ((await workSoFar()) - before) / seconds
  }

  await page.waitForTimeout(8000)
  await press('شروع')
  await page.getByRole('dialog').getByRole('button', { name: 'مطالعهٔ آزاد' }).tap()
  // A whole minute has all that a round does.
  const focus = await workPerSecond(60)
  await press('پایان دور')
  await press('شروع')
  const rest = await workPerSecond(20)
  await page.evaluate(() => {
    Object.defineProperty(document, 'hidden', { value: true })
    document.dispatchEvent(new Event('visibilitychange'))
  })
  const hidden = await workPerSecond(10)
  return {
    [`${name}, focus round: work per second`]: focus,
    [`${name}, break: work per second`]: rest,
    [`${name}, page hidden: work per second`]: hidden,
  }
}

/** A student of several years: what reading the device's data and one change of a task cost. */
async function measureStudyData(context: BrowserContext) {
  const mobile = '09120000012'
  const control = createControl(server.port)
  const tasks = Array.from({ length: 5000 }, (_, index) => [
    `task-${index}`,
    {
      ...{ title: `کار ${index}`, priority: 'med', estimated_pomodoros: 1, is_completed: index > 9, due_date: null },
      ...{ book_id: 1101, topic_id: null, start_time: null, remind_before_minutes: null, routine_id: null },
      ...{ metrics: [], is_skipped: false, exam_section_id: null, page_from: null, page_to: null, completed_at: null },
    },
  ])
  const changed = Object.fromEntries(tasks.map(([id]) => [id, 0]))
  await control.changeAccount(mobile, { study: { tasks: Object.fromEntries(tasks), changed } })

  const page = await context.newPage()
  await signInPage(page, control, mobile)
  const figure = (name: string, value: string | number) =>
    page.locator(`[data-figure="${name}"][data-value="${value}"]`).waitFor({ timeout: 60_000 })
  await page.goto('/dev/study')
  await figure('tasks', tasks.length)
  await page.evaluate(storeRounds, 10_000)

  await slowDown(page)
  await page.addInitScript(() => {
    const watch = new MutationObserver(() => {
      const figure = document.querySelector('[data-figure="tasks"]')
      if (!figure) return
      if (!performance.getEntriesByName('drawn').length) performance.mark('drawn')
      if (figure.getAttribute('data-value') === '0') return
      performance.mark('read')
      watch.disconnect()
    })
    watch.observe(document, { subtree: true, childList: true, attributes: true })
  })
  await page.reload()
  await figure('tasks', tasks.length)
  const [drawn, read] = await page.evaluate(() =>
    ['drawn', 'read'].map(name => performance.getEntriesByName(name)[0]!.startTime),
  )
  await page.waitForTimeout(5000)
  await page.evaluate(() => {
    new PerformanceObserver(list => {
      for (const { startTime: start, duration } of list.getEntries()) {
        performance.measure('standstill', { start, duration })
      }
    }).observe({ type: 'longtask' })
    const pending = document.querySelector('[data-figure="pending"]')!
    new MutationObserver(() => performance.mark(pending.getAttribute('data-value') === '0' ? 'sent' : 'shown')).observe(
      pending,
      { attributes: true },
    )
    performance.mark('tapped')
    document.querySelector<HTMLElement>('[role=checkbox]')!.click()
  })
  await page.waitForFunction(() => performance.getEntriesByName('sent').length > 0, null, { timeout: 60_000 })
  await page.waitForTimeout(3000)
  const [tapped, shown, sent] = await page.evaluate(() =>
    ['tapped', 'shown', 'sent'].map(name => performance.getEntriesByName(name)[0]!.startTime),
  )
  const standstills = await page.evaluate(() =>
    performance.getEntriesByName('standstill').map(({ duration }) => duration),
  )
  const student = '5,000 tasks, 10,000 rounds'
  return {
    [`${student}: read at start`]: read! - drawn!,
    [`${student}: a changed task shown`]: shown! - tapped!,
    [`${student}: … and known to the server`]: sent! - tapped!,
    [`${student}: … longest standstill of the page`]: Math.max(0, ...standstills),
  }
}

/** Runs in the page: rounds finished on this device, three a day. */
async function storeRounds(count: number) {
  const opening = indexedDB.open('orvane-study')
  await new Promise(resolve => {
    opening.onsuccess = resolve
  })
  const transaction = opening.result.transaction('sessions', 'readwrite')
  for (let index = 0; index < count; index++) {
    const completedAt = new Date(Date.now() - index * 8 * 3_600_000 - 86_400_000).toISOString()
    const round = { id: `round-${index}`, bookId: 1101, bookRef: 'bio-11', elapsedSeconds: 1500, isFullPomodoro: true }
    transaction.objectStore('sessions').put({ ...round, rounds: 1, completedAt, syncEventId: '', synced: true })
  }
  await new Promise(resolve => {
    transaction.oncomplete = resolve
  })
  opening.result.close()
}
