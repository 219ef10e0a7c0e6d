/*
 * Opens the app at hash routes and checks that Back, the route and the sheets on screen agree. The
 * tests share one world; before each of them the same account is set up again with the same
 * balance and book. A test goes to a route through open, brings something up or follows a link,
 * goes back, and then looks at the hash or at the dialogs that are left.
 */
import type { Page } from 'playwright-core'
import { beforeEach, expect, test } from 'vitest'
import { catalog } from '../server/library/catalog'
import { beginQuietly } from './support/beginQuietly'
import { openWorld, waitForApp } from './support/world'

const world = await openWorld({ reducedMotion: 'reduce' })
const mobile = '09120000012'
/**
 * Looked up by slug, so that the test holds no id of its own. A catalog without this slug makes
 * the file fail here, before a test runs.
 */
const book_id = catalog.find(({ slug }) => slug === 'bio-11')!.id

beforeEach(() => beginQuietly(world.control, mobile, { economy: { free: 300, reserve: 0 }, zerivu: { book_id } }))

async function open(address: string) {
  const page = await world.open(address, { mobile })
  await waitForApp(page)
  return page
}

const route = (page: Page) => page.evaluate(() => location.hash)
const button = (page: Page, name: string | RegExp) =>
  page.getByRole('button', { name }).filter({ visible: true }).first()

test('Back leads from the cited page to the answer that cites it', async () => {
  const page = await open('/#/ai')
  await page.getByRole('textbox', { name: 'سؤالت' }).fill('میتوز چیه؟')
  await page.getByRole('button', { name: 'فرستادن', exact: true }).click()
  const sources = page.getByRole('dialog', { name: 'dazo' }).getByRole('button', { name: /^صفحهٔ/ })
  const source = sources.first()
  await source.click()
  await expect.poll(() => route(page)).toContain('/read?')
  // The hash can change while the old view is still leaving. Without this wait, the one after
  // goBack could be met by a button that had never gone.
  await source.waitFor({ state: 'hidden' })
  await page.goBack()
  await source.waitFor()
  expect(await route(page)).toBe('#/ai')
})

test('a link that is followed over an open sheet closes it, so that Back closes what is seen', async () => {
  const page = await open('/#/home')
  await button(page, /ولمور$/).click()
  await page.getByRole('dialog').waitFor()
  await page.evaluate(() => {
    // Dispatched on the page's own service worker container, so that no push has to be delivered
    // and no worker has to send it.
    const data = { type: 'play-notice', kind: 'news', title: 'خبر تازه', body: 'ببین', url: '/#/ai', tag: null }
    navigator.serviceWorker.dispatchEvent(new MessageEvent('message', { data }))
  })
  await page.getByText('خبر تازه').click()
  const tutor = page.getByRole('dialog', { name: 'dazo' })
  await tutor.waitFor()
  await page.goBack()
  // Back must take the tutor away without showing the first sheet again, hence the count of zero
  // visible dialogs below.
  await tutor.waitFor({ state: 'hidden' })
  // The notice that was tapped is a dialog too, and may still be leaving.
  await expect.poll(() => page.getByRole('dialog').filter({ visible: true }).count()).toBe(0)
})

test('the address of a new note asks for one only until that is closed', async () => {
  const page = await open('/#/book/bio-11/mine/note')
  await page.getByRole('dialog').waitFor()
  expect(await route(page)).toBe('#/book/bio-11/mine/note')
  await page.goBack()
  await expect.poll(() => route(page)).toBe('#/book/bio-11/mine')
})
