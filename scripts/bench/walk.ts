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

/**
 * Walks through every area ten times, and returns what the page holds after the second and the last time. The two
 * should hardly differ.
 */
export async function measureWalk({ context, control }: Bench) {
  await beginQuietly(control, mobile)
  const page = await context.newPage()
  await page.addInitScript(countIntervals)
  await signInPage(page, control, mobile)
  await page.goto('/#/home')
  await page.locator('.study-splash').waitFor({ state: 'detached' })
  // What is loaded while the page rests would otherwise count as growth.
  await page.waitForTimeout(10_000)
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
  const objects = await weighObjects(session)
  const { metrics } = await session.send('Performance.getMetrics')
  const read = (name: string) => metrics.find(metric => metric.name === name)!.value
  return {
    [`${when}: objects in kB, not ms`]: objects,
    [`${when}: elements`]: read('Nodes'),
    [`${when}: listeners`]: read('JSEventListeners'),
    [`${when}: intervals`]: await page.evaluate(() => (window as unknown as { intervals: Set<number> }).intervals.size),
  }
}

const objectTypes = ['object', 'closure', 'array', 'string', 'concatenated string', 'sliced string', 'number', 'regexp']

/**
 * Returns how many kB the app's own objects take. The size of the whole heap says little about leaks: most of what it
 * gains is compiled code, as the engine compiles a function again once it is called often.
 */
async function weighObjects(session: CDPSession) {
  const chunks: string[] = []
  const keep = ({ chunk }: { chunk: string }) => void chunks.push(chunk)
  session.on('HeapProfiler.addHeapSnapshotChunk', keep)
  // Each collection can free what the one before was still holding.
  for (let count = 0; count < 3; count++) await session.send('HeapProfiler.collectGarbage')
  await session.send('HeapProfiler.takeHeapSnapshot')
  session.off('HeapProfiler.addHeapSnapshotChunk', keep)

  const { snapshot, nodes } = JSON.parse(chunks.join(''))
  const { node_fields: fields, node_types: types } = snapshot.meta
  const [type, size] = [fields.indexOf('type'), fields.indexOf('self_size')]
  let bytes = 0
  for (let node = 0; node < nodes.length; node += fields.length) {
    if (objectTypes.includes(types[type][nodes[node + type]])) bytes += nodes[node + size]
  }
  return bytes / 1000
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
