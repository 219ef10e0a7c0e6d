import type { Page } from 'playwright-core'
import { beginQuietly } from '../../e2e/support/beginQuietly'
import type { Control } from '../../e2e/support/control'
import { signInPage } from '../../e2e/support/signInPage'
import { type Bench, openWeakPage, slowDown } from './measuring'

/** The work of the page's own thread in each second of a round; 10 ms are 1 % of a core. */
export async function measureTimer({ context, control }: Bench) {
  return measureRound(await context.newPage(), control, 'timer')
}

export async function measureWeakTimer({ context, control }: Bench) {
  return measureRound(await openWeakPage(context), control, 'timer, low effects')
}

async function measureRound(page: Page, control: Control, name: string) {
  const mobile = '09120000012'
  await beginQuietly(control, mobile)
  await page.context().grantPermissions(['notifications'])
  await signInPage(page, control, mobile)
  await page.goto('/#/study')
  await page.locator('[data-coach="study.timer"]').tap()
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
    Object.defineProperty(document, 'visibilityState', { value: 'hidden' })
    document.dispatchEvent(new Event('visibilitychange', { bubbles: true }))
  })
  const hidden = await workPerSecond(10)
  return {
    [`${name}, focus round: work per second`]: focus,
    [`${name}, break: work per second`]: rest,
    [`${name}, page hidden: work per second`]: hidden,
  }
}
