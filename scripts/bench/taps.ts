/*
 * Times taps on a weak, slowed page, in two runs. The first visits the main screens after a long
 * rest, so that loading doesn't disturb the taps; the second taps soon after a start on a slow
 * line, where loading is part of what is measured. Each run collects its figures in one record
 * through a local `tap`, which also rests after each tap. The taps form one path through the app:
 * each relies on the screen that the one before it left open.
 */
import type { Locator, Page } from 'playwright-core'
import { beginQuietly } from '../../e2e/support/beginQuietly'
import { signInPage } from '../../e2e/support/signInPage'
import { type Bench, openWeakPage, slowDown, timeTap } from './measuring'
import { openSlowLine } from './slowLine'

const mobile = '09120000001'
const sheet = '[role="dialog"]'
const tab = (name: string) => `[data-screen-label="${name}"]`
/**
 * Matches part of the key, so whatever else the key holds doesn't matter.
 */
const pageOf = (kind: string) => `[data-page-key*="${kind}"]`

/** The taps that students make most, each for the first time since the start. */
export async function measureTaps({ context, control }: Bench) {
  await beginQuietly(control, mobile)
  // Granted beforehand, so that no permission prompt can stand in the way of a tap.
  await context.grantPermissions(['notifications'])
  const page = await openWeakPage(context)
  await signInPage(page, control, mobile)
  await page.goto('/#/home')
  await page.locator('.study-splash').waitFor({ state: 'detached' })
  // The other screens are loaded while the page rests.
  await page.waitForTimeout(10_000)
  await slowDown(page)

  const times: Record<string, number> = {}
  // The name is the key of the result, so it has to be unique within a run: a second tap with the
  // same name would overwrite the first. The rest afterwards keeps the end of one change out of
  // the next figure.
  async function tap(name: string, button: Locator, shown?: string, heldMs?: number) {
    times[`tap: ${name}`] = await timeTap(button, shown, heldMs)
    await page.waitForTimeout(1500)
  }
  // Going back closes the sheet or page that the tap opened, so the next tap starts from the
  // screen below it.
  async function tapAndReturn(name: string, button: Locator, shown?: string) {
    await tap(name, button, shown)
    await page.goBack()
    await page.waitForTimeout(1200)
  }
  const nav = (name: string) => page.locator(`[data-coach="nav.${name}"]`)
  const button = (name: string | RegExp) => visibleButton(page, name)

  // The page stands on home, so home comes last: this way each tap really changes the screen.
  for (const name of ['library', 'profile', 'study', 'home']) await tap(`the ${name} tab`, nav(name))
  for (const name of ['study', 'home']) await tap(`the ${name} tab, lifted at once`, nav(name), undefined, 0)
  for (const name of ['library', 'home']) {
    await tap(`the ${name} tab, until its screen is awake`, nav(name), 'section:not([data-paused])')
  }

  await tapAndReturn('the wallet', page.locator('[data-coach="wallet.velmor"]').first(), sheet)
  await tapAndReturn('the tutor', nav('ai'))
  // It has asked for a book, in a sheet of its own.
  await page.goBack()
  await page.waitForTimeout(1200)
  await tapAndReturn('the study room', button('ورود به اتاق مطالعه'), pageOf('crowd'))

  await tap('the study tab again', nav('study'))
  await tapAndReturn('a new task', button('کار تازه'), sheet)
  await tap('the timer', page.locator('[data-coach="study.timer"]'))
  // Leaves the timer again, so that the next line can open it a second time and wait for the dial
  // itself.
  await tap('the plan', page.locator('[data-coach="study.switch"]'))
  await tap('the timer, until its dial shows', page.locator('[data-coach="study.timer"]'), '[role="timer"]')
  await tap('start a round', button(/^شروع$/))
  // This leaves a round running, which the last two taps of the run need.
  await tap('… without a book', page.locator(sheet).getByRole('button', { name: 'مطالعهٔ آزاد' }))

  await tap('the library tab again', nav('library'))
  await tapAndReturn('a book', button(/^زیست یازدهم/), pageOf('book'))

  await tap('the study tab with a running round', nav('study'))
  await tap('the focus scene', button(/^حالت تمرکز/), pageOf('focus'))
  return times
}

/** The way to a round on a slow line, eight seconds after a start, while the app still fetches what it may need later. */
export async function measureEarlyTaps({ context, control, port }: Bench) {
  await beginQuietly(control, mobile)
  await context.grantPermissions(['notifications'])
  const page = await openWeakPage(context)
  await signInPage(page, control, mobile)
  await slowDown(page)
  const line = await openSlowLine(port)
  const times: Record<string, number> = {}
  // Called twice: the first time without a stored app, the second time once the service worker is
  // active.
  async function start() {
    await page.goto(`http://app.localhost:${line.port}/`)
    await page.locator('.study-splash').waitFor({ state: 'detached' })
    await page.waitForTimeout(8000)
  }
  async function tap(name: string, button: Locator, shown?: string) {
    times[`soon after the ${name}`] = await timeTap(button, shown)
    await page.waitForTimeout(1500)
  }
  const studyTab = page.locator('[data-coach="nav.study"]')
  try {
    await start()
    await tap('first start: the study tab', studyTab, tab('study'))
    await page.evaluate(() => navigator.serviceWorker.ready)
    await start()
    await tap('next start: the study tab', studyTab, tab('study'))
    await tap('next start: the timer', page.locator('[data-coach="study.timer"]'), '[role="timer"]')
    await tap('next start: start a round', visibleButton(page, /^شروع$/), sheet)
    const withoutBook = page.locator(sheet).getByRole('button', { name: 'مطالعهٔ آزاد' })
    await tap('next start: … without a book', withoutBook)
  } finally {
    // Runs after a failed tap too, so neither the page nor the slow line stays open for the next
    // measurement.
    await page.close()
    line.close()
  }
  return times
}

/**
 * Hidden buttons with the same name are passed over. The constant stands below its users, which
 * works because they run only after the module has been evaluated.
 */
const visibleButton = (page: Page, name: string | RegExp) =>
  page.getByRole('button', { name }).filter({ visible: true }).first()
