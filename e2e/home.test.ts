import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { beginQuietly } from './support/beginQuietly'
import { openWorld } from './support/world'

const world = await openWorld()
const { control } = world
const student = '09120000001'
const newcomer = '09120000020'

const homeLineCalls = () => control.readLog({ path: '/api/v1/study/home-line' })
/** The first start is the slowest thing that a page does. */
const started = (page: Page) => page.locator('.study-splash').waitFor({ state: 'detached', timeout: 30_000 })
const heading = (page: Page, name: string) => page.getByRole('heading', { name, exact: true })

/** The home screen with all its cards, also those that lead to screens still to come. */
const wholeHome = '/dev/root?keep=home'

test('a newcomer is never taken for one who has books, and finds the first round', async () => {
  await beginQuietly(control, newcomer, { library: { shelf: [] } })
  const context = await world.newContext()
  const page = await context.newPage()
  await world.signIn(page, newcomer)
  let sendShelf = () => {}
  const wait = new Promise<void>(resolve => {
    sendShelf = resolve
  })
  await page.route('**/api/v1/library/shelf', route => wait.then(() => route.continue()))
  await page.goto(wholeHome)
  await page.getByText('شعله‌ت رو روشن کن').waitFor()
  const firstBooks = page.getByRole('button', { name: 'کتاب‌های پایه‌ات منتظرتن' })
  expect(await firstBooks.count()).toBe(0)
  sendShelf()
  await firstBooks.waitFor()
  expect(await heading(page, 'قفسهٔ من').count()).toBe(0)

  await page.getByRole('button', { name: 'شروع تمرکز' }).first().click()
  await heading(page, 'study').waitFor()
})

test('the tutor writes one line a day, and the last page waits, with and without a network', async () => {
  await beginQuietly(control, student)
  const page = await world.open('/', { mobile: student })
  await started(page)
  const greeting = page.getByRole('heading', { name: 'سلام، سارا' }).locator('..')
  await expect.poll(() => greeting.innerText(), { timeout: 10_000 }).toContain('یازدهم')
  const line = await greeting.innerText()

  await page.route('**/api/**', route => route.abort())
  await page.reload()
  await started(page)
  await expect.poll(() => greeting.innerText()).toBe(line)
  expect(await homeLineCalls()).toHaveLength(1)

  await page.goto(wholeHome)
  await page.getByRole('button', { name: 'ادامه از صفحهٔ' }).waitFor()
})
