/*
 * Checks the home screen and the places its cards lead to, in a real browser. The tests share one
 * world, and each starts with beginQuietly to set up the account it signs in with. Server state is
 * prepared and read through `control`, while `page` sees only what a student would, so a test can
 * compare what is on the screen with the calls that reached the server.
 */
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { catalog } from '../server/library/catalog'
import { beginQuietly } from './support/beginQuietly'
import { hold } from './support/hold'
import { openWorld } from './support/world'

const world = await openWorld()
const { control } = world
const student = '09120000001'
const newcomer = '09120000020'
/**
 * A catalogue without this slug makes the line throw while the file loads, before any test runs.
 */
const biology = catalog.find(({ slug }) => slug === 'bio-11')!.id
const patience = { timeout: 15_000 }

const homeLineCalls = () => control.readLog({ path: '/api/v1/study/home-line' })
/** The first start is the slowest thing that a page does. */
const firstStart = { timeout: 30_000 }
/**
 * Waiting for "detached" also succeeds when the splash isn't in the page, so this must come after
 * the page was opened.
 */
const started = (page: Page) => page.locator('.study-splash').waitFor({ state: 'detached', ...firstStart })
const heading = (page: Page, name: string) => page.getByRole('heading', { name, exact: true })

test('a newcomer is never taken for one who has books, and finds the first round', async () => {
  await beginQuietly(control, newcomer, { library: { shelf: [] } })
  const context = await world.newContext()
  const page = await context.newPage()
  await world.signIn(page, newcomer)
  // The shelf's answer stays back until sendShelf is called. Everything up to there checks the
  // screen while the app can't know yet whether the shelf is empty.
  const sendShelf = await hold(page, '**/api/v1/library/shelf')
  await page.goto('/#/home')
  await page.getByText('شعله‌ت رو روشن کن').waitFor(firstStart)
  const firstBooks = page.getByRole('button', { name: 'کتاب‌های پایه‌ات منتظرتن' })
  expect(await firstBooks.count()).toBe(0)
  sendShelf()
  await firstBooks.waitFor()
  expect(await heading(page, 'قفسهٔ من').count()).toBe(0)

  await started(page)
  await page.getByRole('region', { name: 'امروز', exact: true }).getByRole('button', { name: 'شروع تمرکز' }).click()
  await heading(page, 'مطالعه').waitFor()
  await page.getByRole('timer').waitFor()
})

test('the tutor writes one line a day, and the last page waits, with and without a network', async () => {
  await beginQuietly(control, student)
  const page = await world.open('/', { mobile: student })
  await started(page)
  // The parent of the heading holds the greeting and the tutor's line, so `line` below has both.
  // The locator is resolved anew at each use and therefore also works after the reload.
  const greeting = page.getByRole('heading', { name: 'سلام، سارا' }).locator('..')
  // The tutor asks something else each day, but what stands there without an answer is no question.
  await expect.poll(() => greeting.innerText(), { timeout: 10_000 }).toMatch(/؟$/)
  const line = await greeting.innerText()

  await page.route('**/api/**', route => route.abort())
  await page.reload()
  await started(page)
  await expect.poll(() => greeting.innerText()).toBe(line)
  // One call covers both loads: the first one made it, and the reload's calls were aborted in the
  // browser, so they never reached the log.
  expect(await homeLineCalls()).toHaveLength(1)
  await page.getByRole('button', { name: 'ادامه از صفحهٔ' }).waitFor()
})

test('nothing is proposed of a book that can’t be opened yet', async () => {
  const mobile = '09120000014'
  await beginQuietly(control, mobile, { library: { shelf: ['health-12', 'phys-12'] } })
  const page = await world.open('/', { mobile })
  await started(page)
  await page.getByRole('button', { name: /^آمادهٔ شروع سلامت دوازدهم/ }).waitFor(patience)
  // An array in toMatchObject must have the same length, so this asks for exactly one call that
  // names exactly one book, although the shelf has two.
  await expect
    .poll(async () => (await homeLineCalls()).map(({ body }) => body), patience)
    .toMatchObject([{ books: ['سلامت دوازدهم'] }])

  // Only the hash changes, so the running app moves on without a new start.
  await page.evaluate(() => location.assign('#/study/duels'))
  await page.getByRole('button', { name: 'دوئل با یه نفر تصادفی' }).click(patience)
  const picker = page.getByRole('dialog', { name: 'دوئل با یه هم‌پایهٔ تصادفی' })
  await picker.getByRole('button', { name: /^سلامت دوازدهم/ }).waitFor()
  expect(await picker.getByRole('button', { name: /^فیزیک دوازدهم/ }).count()).toBe(0)
})

test('the cards lead to the tutor with a text to complete, and it knows the lessons of the book', async () => {
  await beginQuietly(control, student, { zerivu: { book_id: biology } })
  const page = await world.open('/#/home', { mobile: student })
  await started(page)
  const field = page.getByRole('textbox', { name: 'سؤالت' })
  for (const [card, text] of [
    ['سؤالت رو از dazo بپرس', ''],
    ['پادکست بساز', 'برام پادکست بساز از فصل '],
  ] as const) {
    await page.getByRole('main').getByRole('button', { name: card }).click()
    await expect.poll(() => field.inputValue(), patience).toBe(text)
    await page.goBack()
    // The next round must not find the field of this one, or its poll could read a text that
    // belongs to the card before.
    await field.waitFor({ state: 'hidden' })
  }

  await page.evaluate(() => location.assign('#/book/bio-11/ai'))
  await field.fill('/مغزی')
  await page.getByRole('option', { name: 'مغزی که عوض می‌شود' }).waitFor()
})

test('a locked handout leads to its sheet', async () => {
  await beginQuietly(control, student, { flags: { zerivu_modes: true } })
  const page = await world.open('/', { mobile: student })
  await started(page)
  await page.getByRole('region', { name: 'امروز', exact: true }).waitFor()

  await page.getByRole('region', { name: 'جزوه‌های پایهٔ یازدهم' }).getByRole('button').last().click()
  await page.getByRole('dialog').getByRole('button', { name: 'باز کردن با' }).waitFor()
})
