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
const firstStart = { timeout: 30_000 }
const started = (page: Page) => page.locator('.study-splash').waitFor({ state: 'detached', ...firstStart })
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
  await page.getByText('شعله‌ت رو روشن کن').waitFor(firstStart)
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

test('the cards lead to the tutor with a text to send, and to the plan', async () => {
  await beginQuietly(control, student, { flags: { zerivu_modes: true } })
  const page = await world.open(wholeHome, { mobile: student })
  const press = (name: string) => page.getByRole('button', { name }).first().click()
  await page.getByRole('button', { name: 'پادکست بساز' }).first().waitFor(firstStart)
  const tutor = page.getByRole('status', { name: 'tutor' })
  const handedToTutor = async (button: string) => {
    await press(button)
    const handed = JSON.parse(await tutor.innerText())
    await page.goBack()
    await tutor.waitFor({ state: 'detached' })
    return handed
  }
  expect(await handedToTutor('پادکست بساز')).toMatchObject({ studentName: 'سارا', draft: 'برام پادکست بساز از فصل ' })
  expect(await handedToTutor('سؤالت رو از dazo بپرس')).toMatchObject({ draft: '', ask: null })
  expect(await handedToTutor('با مشاور حرف بزن')).toMatchObject({ ask: { mode: 'counsel', draft: true } })

  await press('کار بعدی، عقب‌افتاده')
  await heading(page, 'study').waitFor()

  await page.goto('/dev/root?keep=home#/book/bio-11/ai')
  await expect.poll(async () => JSON.parse(await tutor.innerText()).topics, { timeout: 10_000 }).toBeGreaterThan(0)
})

test('a locked handout leads to its sheet', async () => {
  await beginQuietly(control, student, { flags: { zerivu_modes: true } })
  const page = await world.open('/', { mobile: student })
  await started(page)
  await page.getByRole('region', { name: 'امروز', exact: true }).waitFor()

  await page.getByRole('region', { name: 'جزوه‌های پایهٔ یازدهم' }).getByRole('button').last().click()
  await page.getByRole('dialog').getByRole('button', { name: 'باز کردن با' }).waitFor()
})
