import type { Locator, Page } from 'playwright-core'
import { beginQuietly } from '../../e2e/support/beginQuietly'
import { signInPage } from '../../e2e/support/signInPage'
import { type Bench, openWeakPage, slowDown } from './measuring'

const mobile = '09120000001'
const sheet = '[role="dialog"]'
const tab = (name: string) => `[data-screen-label="${name}"]`
const pageOf = (kind: string) => `[data-page-key*="${kind}"]`

/** The taps that students make most, each for the first time since the start. */
export async function measureTaps({ context, control }: Bench) {
  await beginQuietly(control, mobile)
  await context.grantPermissions(['notifications'])
  const page = await openWeakPage(context)
  await signInPage(page, control, mobile)
  await page.goto('/#/home')
  await page.locator('.study-splash').waitFor({ state: 'detached' })
  // The other screens are loaded while the page rests.
  await page.waitForTimeout(10_000)
  await slowDown(page)

  const times: Record<string, number> = {}
  async function tap(name: string, button: Locator, shown?: string) {
    times[`tap: ${name}`] = await timeTap(button, shown)
    await page.waitForTimeout(1500)
  }
  async function tapAndReturn(name: string, button: Locator, shown?: string) {
    await tap(name, button, shown)
    await page.goBack()
    await page.waitForTimeout(1200)
  }
  const nav = (name: string) => page.locator(`[data-coach="nav.${name}"]`)
  const button = (name: string | RegExp) => visibleButton(page, name)

  for (const name of ['library', 'profile', 'study', 'home']) await tap(`the ${name} tab`, nav(name), tab(name))

  await tapAndReturn('the wallet', page.locator('[data-coach="wallet.velmor"]').first(), sheet)
  await tapAndReturn('the tutor', nav('ai'))
  await tapAndReturn('the study room', button('ورود به اتاق مطالعه'), pageOf('crowd'))

  await tap('the study tab again', nav('study'), tab('study'))
  await tapAndReturn('a new task', button('کار تازه'), sheet)
  await tap('the timer', page.locator('[data-coach="study.timer"]'), '[role="timer"]')
  await tap('start a round', button(/^شروع$/), sheet)
  await tap('… without a book', page.locator(sheet).getByRole('button', { name: 'مطالعهٔ آزاد' }))

  await tap('the library tab again', nav('library'), tab('library'))
  await tapAndReturn('a book', button(/^زیست یازدهم/), pageOf('book'))

  await tap('the study tab with a running round', nav('study'), tab('study'))
  await tap('the focus scene', button(/^حالت تمرکز/), pageOf('focus'))
  return times
}

const visibleButton = (page: Page, name: string | RegExp) =>
  page.getByRole('button', { name }).filter({ visible: true }).first()

/** From the tap to the next frame, or to the first one in which something new matches `shown`. */
const timeTap = (button: Locator, shown = 'nothing') =>
  button.evaluate(async (element: HTMLElement, shown) => {
    const before = new Set(document.querySelectorAll(shown))
    const start = performance.now()
    element.click()
    do await new Promise(requestAnimationFrame)
    while (
      shown !== 'nothing' &&
      [...document.querySelectorAll(shown)].every(match => before.has(match)) &&
      performance.now() < start + 10_000
    )
    await new Promise(painted => setTimeout(painted))
    return performance.now() - start
  }, shown)
