/*
 * Tests the avatar studio in a browser: trying things on, buying and saving them, and its
 * behaviour on a small screen, with a mouse and in the Android shell. All tests share one world,
 * and each prepares the student's account through `beginQuietly` before it opens a page. Results
 * are checked on the page and, for purchases, also in the API's answers, because the page alone
 * could show a look or balance that was never stored.
 */
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { triedMobile } from '../server/auth/students'
import { beginQuietly } from './support/beginQuietly'
import { readFirst } from './support/readFirst'
import { openWorld, waitForApp } from './support/world'

const world = await openWorld()
const { control } = world
const slow = { timeout: 60_000 }

const studioOf = (page: Page) => page.getByRole('dialog', { name: 'آواتار و اتاق من', exact: true })
const inRoom = (page: Page, widget: string) =>
  page.getByRole('region', { name: 'حساب من' }).locator(`[data-widget="${widget}"]`)
/**
 * The fetch runs inside the page, so the relative path goes to the app's own origin with that
 * page's cookies.
 */
const answerOf = (page: Page, path: string) =>
  page.evaluate(async path => (await fetch(`/api/v1/${path}`)).json(), path)

/** The studio on the room's widgets, opened on the way of the test, by a student whose room has a clock. */
async function openStudio(address: string, way: RegExp[], afarin: number, shop_items = ['clock']) {
  await beginQuietly(control, triedMobile, { economy: { afarin, shop_items } })
  const page = await world.open(address, { mobile: triedMobile })
  await waitForApp(page)
  // The buttons are clicked in the order of `way`, each one leading to the next. `first()` is
  // needed because a click on several matches would fail.
  for (const name of way) await page.getByRole('button', { name }).first().click(slow)
  const studio = studioOf(page)
  await studio.getByRole('tab', { name: 'ویجت‌ها' }).click(slow)
  await studio.getByRole('region', { name: 'حیوون‌ها' }).waitFor(slow)
  const tap = (name: string | RegExp) => studio.getByRole('button', { name }).click(slow)
  return { page, studio, tap }
}

test('things are tried on, bought together once there is enough for them, and worn on every device', async () => {
  const { page, studio, tap } = await openStudio('/#/profile', [/^آواتار و اتاق$/], 5000)
  await tap(/^دینو کوچولو/)
  await tap(/^ریسهٔ چراغ/)
  // The balance is 5,000 and 300 are lacking, so the dinosaur and the lights cost 5,300 together.
  await studio.getByText('۳۰۰ آفرین کم داری').waitFor()
  const buy = studio.getByRole('button', { name: 'بخر و ذخیره کن' })
  expect(await buy.isDisabled()).toBe(true)

  await tap(/تا تو سبد/)
  await tap('برداشتن دینو کوچولو')
  await tap(/^ماهی قرمز/)
  // With the fish in place of the dinosaur the basket costs 2,000, and 5,000 - 2,000 = 3,000. The
  // server must report the same balance below.
  await studio.getByText('۳٬۰۰۰').waitFor()
  await readFirst(page)
  await buy.click()
  await buy.waitFor({ state: 'hidden', ...slow })
  expect(await studio.getByRole('region', { name: 'حیوون‌ها' }).getByText('۱ از ۵ مال توئه').isVisible()).toBe(true)
  expect((await answerOf(page, 'study/shop')).balance).toBe(3000)

  // A second page for the same student has to show the saved look. The dinosaur was tried on but
  // taken out of the basket, so it must not appear.
  const other = await world.open('/#/profile', { mobile: triedMobile })
  for (const widget of ['clock', 'lights', 'fish']) await inRoom(other, widget).waitFor(slow)
  expect(await inRoom(other, 'dino').count()).toBe(0)
}, 180_000)

test('a purchase whose answer is lost costs once, and a gift can be placed but not bought', async () => {
  const { page, studio, tap } = await openStudio('/#/home', [/آفرین$/, /^آواتار و میز مطالعه/], 1000, [
    'clock',
    'lantern',
  ])
  // `dispatchEvent` sends the click without Playwright's checks that the button can be clicked.
  // The torch is a gift that this student doesn't have, and it must be missing from the saved
  // widgets below.
  await studio.getByRole('button', { name: 'مشعل دیواری، هدیه‌ایه' }).dispatchEvent('click')
  await tap(/^فانوس/)
  await tap(/^چراغ گدازه/)
  // The line is cut after the server has handled the purchase, so the page sees a failure although
  // the lamp is paid for.
  await control.addFault({ path: '/api/v1/study/shop/purchase', cut: 'after', times: 1 })
  await readFirst(page)
  await tap('بخر و ذخیره کن')
  await studio.getByRole('alert').waitFor(slow)
  // The shop's answer may already list the lamp as bought. Then there is only the look to save.
  await tap(/ذخیره/)
  // The keys are places in the room and the values are widgets. The comparison is exact, so a
  // torch that slipped in would fail it.
  await expect
    .poll(async () => (await answerOf(page, 'study/bootstrap')).preferences.avatar.widgets, slow)
    .toEqual({ clock: 'clock', 'sill-right': 'lantern', corner: 'lava' })
  expect((await answerOf(page, 'study/shop')).balance).toBe(0)
}, 180_000)

test('on a small phone the figure stays in sight while its hair is chosen', async () => {
  await beginQuietly(control, triedMobile)
  const page = await world.open('/#/profile', { mobile: triedMobile, viewport: { width: 360, height: 640 } })
  await waitForApp(page)
  await page.getByRole('button', { name: 'آواتار و اتاق', exact: true }).click(slow)
  const studio = studioOf(page)
  await studio.getByRole('button', { name: /^چتری/ }).waitFor(slow)
  // The wheel scrolls whatever lies under the pointer, so the pointer must first be over the
  // studio.
  await studio.getByRole('tab', { name: 'خودم' }).hover()
  // So far the hair has come into view, and the head in the large preview has left it.
  await page.mouse.wheel(0, 80)
  await studio.getByRole('button', { name: 'دیدن پیش‌نمایش بزرگ' }).waitFor()
}, 60_000)

test('with a mouse, which cannot swipe, no hair lies beyond the edge', async () => {
  const { studio } = await openStudio('/#/profile', [/^آواتار و اتاق$/], 0)
  await studio.getByRole('tab', { name: 'خودم' }).click(slow)
  const hair = studio.getByRole('region', { name: 'مو', exact: true })
  await hair.getByRole('button', { name: /^فرفری/ }).waitFor(slow)
  // A row whose content is wider than its box hides something: a `scrollWidth` of 500 in a
  // `clientWidth` of 360 counts as one.
  const hidden = (rows: Element[]) => rows.filter(row => row.scrollWidth > row.clientWidth).length
  expect(await hair.locator('.swipe-row').evaluateAll(hidden)).toBe(0)
})

test('in the Android app Back closes the studio, but not while it buys', async () => {
  await beginQuietly(control, triedMobile, { economy: { afarin: 1000, shop_items: [] } })
  const { shell, page } = await world.openPhone(triedMobile)
  await page.goto('/#/profile')
  await waitForApp(page)
  const pressBack = () => shell.send(page, 'App', 'backButton', { canGoBack: true })
  await page.getByRole('button', { name: 'آواتار و اتاق', exact: true }).click(slow)
  const studio = studioOf(page)
  await studio.getByRole('tab', { name: 'ویجت‌ها' }).click(slow)
  const lights = studio.getByRole('button', { name: /^ریسهٔ چراغ/ })
  await lights.click(slow)

  // The delay keeps the purchase under way for four seconds, long enough for Back to be pressed in
  // the middle of it.
  await control.addFault({ path: '/api/v1/study/shop/purchase', delay: 4000, times: 1 })
  const buy = studio.getByRole('button', { name: 'بخر و ذخیره کن' })
  await readFirst(page)
  await buy.click()
  await pressBack()
  // This label is looked up inside the studio, so finding it also shows that Back left the studio
  // open.
  await lights.getByText('مال تو').waitFor(slow)
  // The look is saved after the purchase, and until then Back does nothing either.
  await studio.locator('footer').waitFor({ state: 'detached', ...slow })

  await pressBack()
  await studio.waitFor({ state: 'detached' })
  await inRoom(page, 'lights').waitFor()
  // Back has closed only the dialog: the profile page below it is still the current one.
  expect(page.url()).toContain('#/profile')
}, 180_000)
