/*
 * Follows the library from an empty shelf to a very long one, with lists that fail and lines that
 * are dead. `open` fills the shelf on the server, signs in, lets the test prepare the page and
 * only then goes to the address, so faults and routes are in place for the first request. Changes
 * are made on the screen and checked against serverShelf, which asks the server itself.
 */
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { beginQuietly } from './support/beginQuietly'
import { fillCatalogue } from './support/fillCatalogue'
import { reload } from './support/reload'
import { openWorld } from './support/world'

const world = await openWorld()
const { control } = world
const mobile = '09120000012'
const patience = { timeout: 10_000 }

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })
const reads = (page: Page, text: string) => page.getByText(text, { exact: true }).first().waitFor()
/**
 * Picks the scroll frame that contains the library's tabs, so that buttons of the same name in a
 * dialog or another view don't match.
 */
const library = (page: Page) =>
  page.locator('[data-scroll-frame]', { has: page.locator('[data-coach="library.tabs"]') })
/**
 * Fetched in the page so that the session goes along. It gives what the server has, which may come
 * later than what the screen shows, so the callers poll it.
 */
const serverShelf = (page: Page) =>
  page.evaluate(async () => (await (await fetch('/api/v1/library/shelf')).json()).book_refs)

/** For a tile that is still coming in: a click that has to wait would otherwise scroll the tabs sideways. */
const inPlace = { scroll: 'none' } as const

async function open(address: string, shelf: string[], prepare?: (page: Page) => Promise<unknown>) {
  await beginQuietly(control, mobile, { library: { shelf } })
  const page = await (await world.newContext({ hasTouch: true })).newPage()
  await world.signIn(page, mobile)
  // Runs after the sign-in and before the first visit, the last moment at which a fault, a route
  // or a permission affects the app's start.
  await prepare?.(page)
  await page.goto(address)
  await page.locator('.study-splash').waitFor({ state: 'detached', timeout: 30_000 })
  return page
}

test('a student with an empty shelf explores, previews, shelves, takes a change back and opens the book', async () => {
  const page = await open('/#/library', [])
  await reads(page, 'قفسه‌ات هنوز خالیه')
  await library(page).getByRole('button', { name: 'افزودن کتاب' }).last().click()

  await button(page, 'افزودن ریاضی یازدهم به قفسه').click(inPlace)
  await reads(page, 'به قفسه‌ات اضافه شد')
  expect(await page.getByRole('dialog', { name: 'ریاضی یازدهم' }).count()).toBe(0)

  // The escapes are the Arabic yeh and kaf, which look like the Persian letters but are other
  // characters. The search must find the book all the same.
  await library(page).getByRole('searchbox').fill('ف\u064aز\u064a\u0643 یازدهم')
  await button(page, 'دیدن فیزیک یازدهم').click(inPlace)
  await button(page, 'افزودن به قفسه').click()
  await button(page, 'برداشتن').click()
  // Three changes leave one toast, and it takes back the last of them.
  await reads(page, 'از قفسه‌ات برداشته شد')
  await page.getByText('برگردان').click()
  // The shelf goes from mathematics to both books, back to mathematics alone, and the undo adds
  // physics again at the end.
  await expect.poll(() => serverShelf(page), patience).toEqual(['math-11', 'phys-11'])

  await button(page, 'باز کردن کتاب').click()
  await page.waitForURL(/#\/book\/phys-11$/)
  await page.goBack()
  await page.getByRole('tab', { name: 'قفسهٔ من' }).click()
  // The book that was put back is the newest on the shelf, but only the other one still counts as fresh.
  await expect
    .poll(() => library(page).getByRole('button', { name: 'یازدهم' }).allInnerTexts(), patience)
    .toEqual(['ریاضی یازدهم\nتازه', 'فیزیک یازدهم\nشروع نشده'])
})

test('a failed list is no empty shelf, and a link to a book opens it once the list has come', async () => {
  // Both lists answer 503, so the app knows neither the books nor the shelf.
  const lists = ['books', 'shelf'].map(name => ({ path: `/api/v1/library/${name}`, status: 503 }))
  const page = await open('/#/book/bio-11', ['bio-11', 'chem-11'], () => Promise.all(lists.map(control.addFault)))
  await reads(page, 'فهرست کتاب‌ها نرسید')
  // Checked after the message has come, since a count doesn't wait and would also be 0 on a blank
  // page.
  expect(await page.getByText('قفسه‌ات هنوز خالیه').count()).toBe(0)
  await control.clearFaults()
  // The wait starts before the faults' effect can wear off, so a page that opens early isn't
  // missed.
  const opening = page.waitForURL(/#\/book\/bio-11$/)
  // The app also asks again by itself, and may be quicker.
  await Promise.race([library(page).getByRole('button', { name: 'دوباره' }).click(), opening])
  await opening
  await page.goBack()
  await library(page).getByRole('button', { name: 'شیمی یازدهم' }).waitFor()
})

test('another grade stays in view, and without a network the shelf works from the device', async () => {
  const page = await open('/#/library', ['math-11'])
  await page.getByRole('tab', { name: 'کاوش' }).click()
  const primary = page.getByRole('button', { name: 'دبستان' })
  await primary.scrollIntoViewIfNeeded()
  await primary.click(inPlace)
  await page.getByRole('dialog').getByRole('button', { name: 'پنجم' }).click()
  await page.getByRole('tab', { name: 'قفسهٔ من' }).click()
  await page.getByRole('tab', { name: 'کاوش' }).click()
  // The fifth grade is still chosen after a visit to the other tab.
  await button(page, 'دیدن فارسی پنجم').waitFor()

  // Playwright asks the route added last first. The handouts therefore hang on the second route,
  // while the other library calls are aborted by this one.
  await page.route('**/api/v1/library/**', route => route.abort())
  // On a dead line an answer neither comes nor fails, and the books don't wait for the handouts.
  await page.route('**/api/v1/library/handouts', () => {})
  await reload(page)
  await library(page).getByRole('status').filter({ hasText: 'آخرین به‌روزرسانی فهرست' }).waitFor({ timeout: 30_000 })
  const tile = library(page).getByRole('button', { name: 'ریاضی یازدهم' })
  // The tile has to follow the connection by itself, as nothing is reloaded between the two
  // changes.
  await page.context().setOffline(true)
  await tile.getByText('نیاز به اینترنت').waitFor()
  await page.context().setOffline(false)
  await tile.getByText('شروع نشده').waitFor()
})

test('a long shelf renders only its beginning, and scrolling reaches its last book', async () => {
  const page = await open('/#/library', [], page => fillCatalogue(page, 90))
  await page.getByRole('button', { name: 'همه ۹۰' }).waitFor()
  const tiles = library(page).getByRole('button', { name: 'شروع نشده' })
  // Fewer than half of the 90 books may be in the page before anyone scrolls.
  expect(await tiles.count()).toBeLessThan(45)
  // Each poll scrolls 700 pixels further and then counts, so the polling itself drives the list to
  // its end. Reaching 90 also needs the tiles from the beginning to stay in the page.
  const scrollOn = async () => {
    await library(page).evaluate(frame => frame.scrollBy(0, 700))
    return tiles.count()
  }
  await expect.poll(scrollOn, { timeout: 20_000, interval: 50 }).toBe(90)
})

test('a book picked for the timer from the catalogue also goes on the shelf', async () => {
  const page = await open('/#/study', ['math-11'], page => page.context().grantPermissions(['notifications']))
  await page.locator('[data-coach="study.timer"]').click()
  await button(page, 'شروع').click()
  await page.getByRole('dialog').getByRole('button', { name: 'یه کتاب دیگه' }).click()
  const picker = page.getByRole('dialog', { name: 'مطالعه روی کتاب' })
  await picker.getByRole('searchbox').fill('تاریخ')
  // The shelf has no history book, so the search offers the one match from the catalogue behind
  // this button.
  await picker.getByRole('button', { name: '۱ کتاب تو «کاوش» هست' }).click()
  await picker.getByRole('button', { name: 'تاریخ یازدهم' }).click()
  await picker.waitFor({ state: 'detached' })
  await page.getByRole('button', { name: 'تاریخ یازدهم' }).first().waitFor()
  // The picked book goes behind the one that was there, and the server has it too.
  await expect.poll(() => serverShelf(page), patience).toEqual(['math-11', 'history-11'])
})
