import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { openWorld } from './support/world'

const world = await openWorld()
const { control } = world
const student = '09120000001'
const newcomer = '09120000020'

/** Begins anew, with nothing that comes over the home screen by itself. */
async function begin(mobile: string, more = {}) {
  await control.reset()
  const mark = { version: 1, state: 'done', at: Date.now(), reached: 99, total: 99 }
  const marks = Object.fromEntries(['home', 'focus'].map(id => [`tour:${id}`, mark]))
  await control.changeAccount(mobile, { shell: { announcement: null }, guide: { marks }, ...more })
}

const homeLineCalls = () => control.readLog({ path: '/api/v1/study/home-line' })
/** The first start is the slowest thing that a page does. */
const started = (page: Page) => page.locator('.study-splash').waitFor({ state: 'detached', timeout: 30_000 })
const heading = (page: Page, name: string) => page.getByRole('heading', { name, exact: true })

test('a newcomer is never taken for one who has books, and finds the first round', async () => {
  await begin(newcomer, { library: { shelf: [] } })
  const context = await world.newContext()
  const page = await context.newPage()
  await world.signIn(page, newcomer)
  let sendShelf = () => {}
  const wait = new Promise<void>(resolve => {
    sendShelf = resolve
  })
  await page.route('**/api/v1/library/shelf', route => wait.then(() => route.continue()))
  await page.goto('/')
  await started(page)
  await page.getByText('شعله‌ت رو روشن کن').waitFor()
  const firstBooks = page.getByRole('button', { name: 'کتاب‌های پایه‌ات منتظرتن' })
  expect(await firstBooks.count()).toBe(0)
  sendShelf()
  await firstBooks.waitFor()
  expect(await heading(page, 'قفسهٔ من').count()).toBe(0)

  await page.getByRole('button', { name: 'شروع تمرکز' }).first().click()
  await heading(page, 'مطالعه').waitFor()
})

test('the tutor writes one line a day, and the last page waits, with and without a network', async () => {
  await begin(student)
  const page = await world.open('/', { mobile: student })
  await started(page)
  await page.getByRole('button', { name: 'ادامه از صفحهٔ' }).waitFor()
  const greeting = page.getByRole('heading', { name: 'سلام، سارا' }).locator('..')
  await expect.poll(() => greeting.innerText(), { timeout: 10_000 }).toContain('یازدهم')
  const line = await greeting.innerText()

  await page.route('**/api/**', route => route.abort())
  await page.reload()
  await started(page)
  await page.getByRole('button', { name: 'ادامه از صفحهٔ' }).waitFor()
  expect(await greeting.innerText()).toBe(line)
  expect(await homeLineCalls()).toHaveLength(1)
})
