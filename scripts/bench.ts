import path from 'node:path'
import { type BrowserContext, chromium } from 'playwright-core'
import { createControl } from '../e2e/support/control'
import { signInPage } from '../e2e/support/signInPage'
import { startServer } from '../server/startServer'
import { bin, ensureChromium, root, run } from './prepare.mjs'

const runs = 5
const slowdown = 4

/** Each gives its times in milliseconds by name. A new measure is a new function in this list. */
const measures = [measureStart, measureFrame, measureTimer, measureStudyData]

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

/** Moving between long screens: how late the screen answers a press, and the longest wait for a frame after it. */
async function measureFrame(context: BrowserContext) {
  const mobile = '09120000012'
  const page = await context.newPage()
  await signInPage(page, createControl(server.port), mobile)
  await page.goto('/dev/root')
  // The tabs are built one by one while the page rests.
  for (const tab of ['home', 'study', 'library', 'profile']) {
    await page.getByRole('heading', { name: tab, includeHidden: true }).waitFor({ state: 'attached' })
  }
  const session = await context.newCDPSession(page)
  await session.send('Emulation.setCPUThrottlingRate', { rate: slowdown })
  const press = async (name: string, button: string) => {
    const [answer, longest] = await page.evaluate(watchFrames, button)
    await page.waitForTimeout(1500)
    return { [`${name}: first frame`]: answer!, [`${name}: longest wait for a frame`]: longest! }
  }
  return {
    ...(await press('next tab', '[data-coach="nav.study"]')),
    ...(await press('far tab', '[data-coach="nav.profile"]')),
    ...(await press('a page opens', 'section:not([inert]) [data-open="book"]')),
    ...(await press('a page closes', '[data-page-key]:not([data-paused]) [data-open="back"]')),
  }
}

/** Runs in the page: presses the button, and times the frames of the half second after it. */
async function watchFrames(button: string) {
  const waits: number[] = []
  let last = performance.now()
  const end = last + 500
  document.querySelector<HTMLElement>(button)!.click()
  while (last < end) {
    await new Promise(requestAnimationFrame)
    waits.push(performance.now() - last)
    last = performance.now()
  }
  return [waits[0]!, Math.max(...waits.slice(1))]
}

/** The page's work in each second of a focus round; 10 ms are 1 % of a core. */
async function measureTimer(context: BrowserContext) {
  const mobile = '09120000012'
  const control = createControl(server.port)
  // The round of the run before.
  await control.reset()
  const mark = { version: 1, state: 'done', at: Date.now(), reached: 99, total: 99 }
  await control.changeAccount(mobile, { shell: { announcement: null }, guide: { marks: { 'tour:focus': mark } } })
  await context.grantPermissions(['notifications'])
  const page = await openSlowPage(context)
  await signInPage(page, control, mobile)
  await page.goto('/#/study')
  await page.locator('.study-splash').waitFor({ state: 'detached' })

  const session = await context.newCDPSession(page)
  // Leaves out what other programs take from the processor.
  await session.send('Performance.enable', { timeDomain: 'threadTicks' })
  const workSoFar = async () => {
    const { metrics } = await session.send('Performance.getMetrics')
    return 1000 * metrics.find(({ name }) => name === 'TaskDuration')!.value
  }
  const workPerSecond = async (seconds: number) => {
    // What the page threw away before is not the timer's.
    await session.send('HeapProfiler.collectGarbage')
    const before = await workSoFar()
    await page.waitForTimeout(1000 * seconds)
    return ((await workSoFar()) - before) / seconds
  }

  await page.waitForTimeout(8000)
  const idle = await workPerSecond(5)
  await page.getByRole('button', { name: 'شروع', exact: true }).click()
  await page.getByRole('dialog').getByRole('button', { name: 'مطالعهٔ آزاد' }).click()
  await page.getByRole('button', { name: 'توقف', exact: true }).waitFor()
  await page.waitForTimeout(2000)
  const watched = await workPerSecond(8)
  // After a while without a touch the dial only tells the time.
  await page.waitForTimeout(10_000)
  const running = await workPerSecond(10)
  await page.evaluate(() => {
    Object.defineProperty(document, 'hidden', { value: true })
    document.dispatchEvent(new Event('visibilitychange'))
  })
  await page.waitForTimeout(1000)
  const hidden = await workPerSecond(10)
  return {
    'timer screen, no round: work per second': idle,
    'focus round, just started: work per second': watched,
    'focus round: work per second': running,
    'focus round, page hidden: work per second': hidden,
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

  const session = await context.newCDPSession(page)
  await session.send('Emulation.setCPUThrottlingRate', { rate: slowdown })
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
