import type { CDPSession, Page } from 'playwright-core'
import { beginQuietly } from '../../e2e/support/beginQuietly'
import { signInPage } from '../../e2e/support/signInPage'
import type { Bench } from './measuring'

const mobile = '09120000001'

const places = [
  'home',
  'study',
  'study/crowd',
  'library',
  'book/bio-11',
  'book/bio-11/read?p=7',
  'ai',
  'study/duels',
  'memory',
  'profile',
]

/** Walks through every area ten times, and returns what the page holds after the second and the last time. */
export async function measureWalk({ context, control }: Bench) {
  await beginQuietly(control, mobile)
  const page = await context.newPage()
  await page.addInitScript(countIntervals)
  await signInPage(page, control, mobile)
  await page.goto('/#/home')
  await page.locator('.study-splash').waitFor({ state: 'detached' })
  const session = await context.newCDPSession(page)
  await session.send('Performance.enable')
  const figures: Record<string, number> = {}
  for (let walk = 1; walk <= 10; walk++) {
    for (const place of places) {
      await page.evaluate(place => {
        location.hash = `#/${place}`
      }, place)
      await page.waitForTimeout(1200)
    }
    await page.evaluate(() => {
      location.hash = '#/home'
    })
    await page.waitForTimeout(2000)
    if (walk === 2 || walk === 10) Object.assign(figures, await weigh(page, session, `after ${walk} walks`))
  }
  return figures
}

async function weigh(page: Page, session: CDPSession, when: string) {
  await session.send('HeapProfiler.collectGarbage')
  const { metrics } = await session.send('Performance.getMetrics')
  const read = (name: string) => metrics.find(metric => metric.name === name)!.value
  return {
    [`${when}: heap in kB, not ms`]: read('JSHeapUsedSize') / 1000,
    [`${when}: elements`]: read('Nodes'),
    [`${when}: listeners`]: read('JSEventListeners'),
    [`${when}: intervals`]: await page.evaluate(() => (window as unknown as { intervals: Set<number> }).intervals.size),
  }
}

function countIntervals() {
  const intervals = new Set<number>()
  Object.assign(window, { intervals })
  const { setInterval: start, clearInterval: end } = window
  window.setInterval = ((...parts: Parameters<typeof start>) => {
    const id = start(...parts) as unknown as number
    intervals.add(id)
    return id
  }) as typeof start
  window.clearInterval = id => {
    intervals.delete(id as unknown as number)
    end(id)
  }
}
