/*
 * Follows an occasion's gift from the draw to the claim, for a guest, for a signed-in student and
 * in the Android app. begin sets up the account and an occasion that gives a known amount; what a
 * guest has drawn waits in local storage until it is claimed. The tests then change the occasion,
 * make server paths fail or hold an answer back, and compare the page with the claims in the
 * server's log. The body of a claim shows which token and which source it was sent with.
 */
import type { Locator, Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { triedMobile } from '../server/auth/students'
import { hourMs } from '../src/core/time/durations'
import { beginQuietly } from './support/beginQuietly'
import { hold } from './support/hold'
import { watchPills } from './support/watchPills'
import { openWorld, waitForApp } from './support/world'

const world = await openWorld()
const { control } = world

const claimPath = '/api/v1/me/occasion/study-fest/claim'
/**
 * With the same lower and upper bound the draw has one possible result, so the tests can name the
 * amount.
 */
const always = (amount: number) => ({ min_velmor: amount, max_velmor: amount })
const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name, exact: true })
const claims = () => control.readLog({ path: claimPath })
/**
 * Gives the stored text as it is, or null when no gift is waiting.
 */
const pendingGift = (page: Page) => page.evaluate(() => localStorage.getItem('velmor-pending-occasion:v1'))

/** The student holds 100 velmor, and the occasion's draw gives 40. */
async function begin() {
  await beginQuietly(control, triedMobile, { economy: { free: 60, reserve: 40, gifts: [] } })
  await control.setOccasion(always(40))
}

async function openApp(...start: Parameters<typeof world.open>) {
  const page = await world.open(...start)
  page.setDefaultTimeout(30_000)
  await waitForApp(page)
  return page
}

async function drawAsGuest(address: string) {
  const page = await openApp(address, { reducedMotion: 'reduce' })
  await button(page, 'دریافت هدیه').click()
  await page.getByText('مال توئه، منتظرته').waitFor()
  return page
}

test('a guest opens the gift, signs up and finds the same amount on home', async () => {
  const mobile = '09351112233'
  await begin()
  const page = await drawAsGuest('/gift?src=Share')
  // Only the guest's token can give 40 from now on.
  await control.setOccasion(always(7))
  // The page has to find the drawn gift again in local storage, while a new draw would now give 7.
  await page.reload()
  await button(page, 'ورود و گرفتن هدیه').click()
  await page.getByText('+۴۰ ولمور هدیهٔ جشن منتظرته').waitFor()

  await page.getByLabel('شمارهٔ موبایل').fill(mobile)
  await button(page, 'ادامه').click()
  await page.locator('[autocomplete="one-time-code"]').waitFor()
  await page.keyboard.type(await control.readCode(mobile))
  await page.getByLabel('اسمت چیه؟').fill('رها')
  await page.keyboard.press('Enter')
  await page.keyboard.type('یوسفی')
  await page.keyboard.press('Enter')
  await control.changeAccount(mobile, { notices: { announcement: null } })
  // The questions come one after another, so the order matters: each click waits for a button that
  // the one before brings up.
  for (const name of [/دختر/, /همینه/, /متوسطه اول/, /هفتم/, /بریم سراغ/, /کتاب بره توی/]) {
    await button(page, name).click()
  }

  const sheet = page.getByRole('dialog', { name: 'جشن درس‌خون‌ها' })
  await sheet.getByText('همون ۴۰ ولموری').waitFor()
  await button(page, 'دمت گرم').click()
  await page.getByText('+۴۰ ولمور، هدیهٔ جشن').waitFor({ state: 'attached' })
  await page.locator('[aria-label="جشن درس‌خون‌ها: ۴۰ ولمور گرفتی"]').waitFor()
  // The address said `Share` and the claim says `share`: the source reaches the server in lower
  // case. There is also just one claim, in spite of the reload.
  expect((await claims()).map(call => call.body)).toMatchObject([{ src: 'share' }])
  expect(await pendingGift(page)).toBe(null)
})

test('a student opens the gift from home after a failure, and no pill counts it twice', async () => {
  await begin()
  const page = await openApp('/#/home', { mobile: triedMobile })
  await button(page, '۱۰۰ ولمور').waitFor()
  // Starts watching before the gift is claimed, so that a wrong amount is caught even if it shows
  // only for a moment.
  const pills = await watchPills(page)
  await button(page, 'جشن درس‌خون‌ها').click()
  // Fails one claim only. The gift has to stay on offer, and the next press gets through.
  await control.addFault({ path: claimPath, status: 503, times: 1 })
  await button(page, 'دریافت هدیه').click()
  await page.getByRole('alert').getByText('سرور الان مشکل داره').waitFor()

  // A double click must send one claim. The log then holds two in all, the failed one and this
  // one.
  await button(page, 'دریافت هدیه').dblclick()
  await page.getByText('رفت تو کپسول ولمور').waitFor()
  // 100 and 40 make 140. A pill that counted the gift both from the claim and from a fresh balance
  // would reach 180.
  expect((await pills.after('+۴۰ ولمور، هدیهٔ جشن')).highest).toBe(140)
  expect((await claims()).map(call => call.body)).toEqual(Array(2).fill({ token: null, src: 'app' }))

  await button(page, 'بریم درس بخونیم').click()
  await button(page, 'جشن درس‌خون‌ها: ۴۰ ولمور گرفتی').click()
  await page.getByText('اینو قبلاً گرفتی').waitFor()
})

test('a gift that comes late moves no other card of home, and is at the top the next time', async () => {
  await begin()
  const context = await world.newContext()
  const page = await context.newPage()
  await world.signIn(page, triedMobile)
  // Holds the answer about the occasion back until sendGift is called, so that home is drawn
  // without the gift first.
  const sendGift = await hold(page, '**/api/v1/me/occasion')
  await page.goto('/#/home')
  await waitForApp(page)
  const gift = button(page, 'جشن درس‌خون‌ها')
  const today = page.getByRole('region', { name: 'امروز', exact: true })
  const topOf = async (card: Locator) => (await card.boundingBox())!.y
  await page.getByRole('button', { name: 'سؤالت رو از dazo بپرس' }).waitFor()
  const before = await topOf(today)
  sendGift()
  await gift.waitFor()
  // The late gift goes below the card for today, which must not move by a single pixel under the
  // student's finger.
  expect(await topOf(today)).toBe(before)
  expect(await topOf(gift)).toBeGreaterThan(before)

  await button(page, 'کتابخانه').click()
  // Home has to be gone before the way back, or the next wait could be met by the view that is
  // just leaving.
  await today.waitFor({ state: 'hidden' })
  await button(page, 'خانه').click()
  await today.waitFor()
  expect(await topOf(gift)).toBeLessThan(await topOf(today))
})

// The source has to be found both in the query of the address itself and in the one inside the
// hash.
test.each(['/gift?src=promo1', '/#/gift?src=promo1'])('%s keeps its source for a signed-in claim', async address => {
  await begin()
  const page = await openApp(address, { mobile: triedMobile })
  await button(page, 'دریافت هدیه').click()
  await button(page, 'بریم درس بخونیم').waitFor()
  expect((await claims()).map(call => call.body)).toEqual([{ token: null, src: 'promo1' }])
})

test('in the Android app a link opens the gift, and the phone shares it with the invite code', async () => {
  await begin()
  const { shell, page } = await world.openPhone(triedMobile)
  page.setDefaultTimeout(30_000)
  await page.goto('/#/home')
  await waitForApp(page)
  // The event stands for a link that was opened on the phone. The app is already on home and has
  // to take both the route and the source from it.
  await shell.send(page, 'App', 'appUrlOpen', { url: 'https://app.velmor.example/gift?src=promo1' })
  await button(page, 'دریافت هدیه').click()
  await page.getByText('رفت تو کپسول ولمور').waitFor()
  expect((await claims()).map(call => call.body)).toEqual([{ token: null, src: 'promo1' }])

  await button(page, 'به دوستت هدیه بده').click()
  // The link carries the student's code of eight characters, and `src=share` in place of the
  // `promo1` that the student came with.
  await expect
    .poll(() => shell.calls.find(call => call.method === 'share')?.options)
    .toMatchObject({ url: expect.stringMatching(/\/gift\?ref=\w{8}&src=share$/) })
})

test('a pending gift outlives a failed claim, and is dropped only when the occasion is over', async () => {
  await begin()
  const page = await drawAsGuest('/gift')
  const gift = await pendingGift(page)
  await control.addFault({ path: claimPath, status: 503, times: 1 })
  await world.signIn(page, triedMobile)
  // Listening starts before the navigation, because the app sends the claim by itself and the
  // answer could come before a later wait.
  await Promise.all([page.waitForResponse(`**${claimPath}`), page.goto('/#/home')])

  // The occasion ended a second ago, so the claim that the reload sends gets 410 and not 503.
  // After that answer the gift is dropped.
  await control.setOccasion({ ends_at: Date.now() - 1000 })
  await page.reload()
  await expect.poll(() => pendingGift(page), { timeout: 30_000 }).toBe(null)
  // Both claims have to carry the token of the guest's draw. The source is null because the
  // address had none.
  const sent = { token: JSON.parse(gift!).token, src: null }
  expect(await claims()).toMatchObject([
    { status: 503, body: sent },
    { status: 410, body: sent },
  ])
})

test('the gift page tells a gift that is not open yet, one that is over, a failing server and a lost connection apart', async () => {
  await begin()
  // Two and a half hours are shown as 3: the time left is rounded up, so that the gift isn't
  // promised too early.
  await control.setOccasion({ starts_at: Date.now() + 2.5 * hourMs })
  expect(await button(await openApp('/gift'), '۳ ساعت دیگه باز می‌شه').isDisabled()).toBe(true)

  await control.setOccasion(null)
  await (await openApp('/gift')).getByText('این هدیه تموم شد').waitFor()

  // Without `times` the failure lasts until clearFaults, so tries that the app makes by itself
  // fail as well.
  await control.addFault({ path: '/api/v1/occasions/current', status: 503 })
  const page = await openApp('/gift')
  await page.getByText('هدیه الان باز نشد').waitFor()
  await control.clearFaults()
  // Now the connection is cut instead of answering with a status, and the page has to blame the
  // line and not the server.
  await control.addFault({ path: '/api/v1/occasions/current', cut: 'before' })
  await button(page, 'دوباره').click()
  await page.getByText('به اینترنت وصل نیستی').waitFor()
  await control.clearFaults()
  await button(page, 'دوباره').click()
  await page.getByText('این هدیه تموم شد').waitFor()
  // The page was opened directly by a guest, so there is no earlier view of the app to return to,
  // and the button leads to the sign-in.
  await button(page, 'برگشت').click()
  await page.waitForURL('/auth/mobile')
})
