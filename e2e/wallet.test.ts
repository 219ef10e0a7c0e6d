/*
 * Plays out how a student gets velmor by invites, conversions and codes, and compares what the
 * page shows with what the server answers. The tests share one world and its `control`, which sets
 * up accounts, plants faults and reads the server's log, so each begins with `beginQuietly`,
 * through `openHome` or directly. A fault with `cut: 'after'` lets the server do its work and
 * loses only the answer, so the totals prove that a second try changes nothing. Pills are watched
 * from before a change, because `highest` has to cover the moments in between.
 */
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { triedMobile } from '../server/auth/students'
import { beginQuietly } from './support/beginQuietly'
import { watchPills } from './support/watchPills'
import { openWorld, waitForApp } from './support/world'

const world = await openWorld()
const { control } = world

/**
 * Gives back a matcher that has to be awaited. Without a timeout of its own, `expect.poll` would
 * give up after a second.
 */
const eventually = <Value>(read: () => Value) => expect.poll(read, { timeout: 30_000 })
/**
 * `exact` counts for strings only; Playwright ignores it when the name is a regular expression.
 */
const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name, exact: true })
const sheet = (page: Page, name: string) => page.getByRole('dialog', { name, exact: true })
/**
 * The request is made inside the page, so it carries that page's cookies and answers for the
 * student who is signed in there. The path goes in as an argument because the function can't see
 * variables of the test.
 */
const answerOf = (page: Page, path: string) =>
  page.evaluate(async path => (await fetch(`/api/v1/${path}`)).json(), path)

/** Home of a student with 100 velmor and 80 afarin. */
async function openHome(options: Parameters<typeof world.newContext>[0] = {}) {
  // The 100 velmor are the sum of 60 free and 40 in reserve. This has to come before the page
  // opens, as the wait below looks for that sum.
  await beginQuietly(control, triedMobile, { economy: { free: 60, reserve: 40, gifts: [], afarin: 80 } })
  const page = await world.open('/#/home', { mobile: triedMobile, ...options })
  await button(page, '۱۰۰ ولمور').waitFor({ timeout: 30_000 })
  await waitForApp(page)
  return page
}

test('two friends get what the invite promised, once, and no pill shows more than the server holds', async () => {
  const friendMobile = '09351112233'
  const page = await openHome({ permissions: ['clipboard-read', 'clipboard-write'] })
  const pills = await watchPills(page)
  await button(page, '۱۰۰ ولمور').click()
  await button(page, 'دعوت').click()
  // Without `share` the app falls back to the clipboard, which the test can read with the
  // permissions given above.
  await page.evaluate(() => Object.assign(navigator, { share: undefined }))
  await button(page, 'فرستادن لینک دعوت').click()
  await page.getByText('پیام دعوت کپی شد').first().waitFor()
  // The first line of the copied text is the message and the second is the link, which the friend
  // opens below.
  const [message, link] = (await page.evaluate(() => navigator.clipboard.readText())).split('\n')
  expect(message).toContain('هر دومون ۵۰ ولمور')
  // The sheets lie on top of each other, so they are listed from the top down. Each Back must
  // close just one, and waiting for it to go keeps the next Back from coming too early.
  for (const name of ['دعوت دوستان', 'ولمور']) {
    await sheet(page, name).waitFor()
    await page.goBack()
    await sheet(page, name).waitFor({ state: 'hidden' })
  }

  // The friend's first answer is lost, so the wallet has the gift before the second try announces it.
  await control.addFault({ path: '/api/v1/invite/redeem', cut: 'after', times: 1 })
  const friend = await world.open(link, { reducedMotion: 'reduce' })
  await friend.waitForURL('**/auth/**')
  await world.signIn(friend, friendMobile)
  // The guide and the announcement are settled before the friend gets into the app, so that they
  // don't cover what is tapped.
  const mark = { version: 1, state: 'done', at: Date.now() }
  await control.changeAccount(friendMobile, {
    notices: { announcement: null },
    guide: { marks: { 'tour:home': mark } },
  })
  const answers = {
    firstName: 'رها',
    lastName: 'یوسفی',
    gender: 'girl',
    levelId: 3,
    branchId: 1,
    majorId: 302,
    gradeId: 111,
  }
  // The answers are put where the onboarding keeps them, so the friend can go straight to the
  // review. Session storage belongs to one tab and one origin, so this has to run in the friend's
  // page and before the load.
  await friend.evaluate(state => sessionStorage.setItem('velmor-onboarding', JSON.stringify({ state })), {
    ...answers,
    returnTo: '/',
  })
  await friend.goto('/onboarding/review')
  await waitForApp(friend)
  const friendPills = await watchPills(friend)
  await button(friend, /کتاب بره توی/).click()
  const { first_name } = await answerOf(page, 'auth/session').then(session => session.user)
  // The 160 includes the gift of 50 once; adding it again on the second try would show 210.
  expect((await friendPills.after(`+۵۰ ولمور، هدیهٔ ${first_name}`)).highest).toBe(160)
  expect((await answerOf(friend, 'velmor/wallet')).total).toBe(160)

  // Four questions still bring one gift: the inviter goes from 100 to 150 and stays there.
  for (let question = 0; question < 4; question++) await control.askTutor(friendMobile)
  // A network that comes back makes the app ask for changes, which saves waiting for the next pulse.
  await page.evaluate(() => window.dispatchEvent(new Event('online')))
  await sheet(page, 'هدیهٔ دعوت').getByText('رها اولین سؤالش رو پرسید').waitFor({ timeout: 30_000 })
  // It only has to be in the document, because the sheet still lies over it.
  await page.locator('[aria-label="۱۵۰ ولمور"]').first().waitFor({ state: 'attached' })
  await button(page, 'دمت گرم').click()
  const gift = '+۵۰ ولمور، هدیهٔ دعوت'
  // `spoken` is compared as a whole list, so a second announcement of the gift would fail here
  // too.
  expect(await pills.after(gift)).toEqual({ highest: 150, spoken: [gift] })
  expect((await answerOf(page, 'velmor/wallet')).total).toBe(150)
  expect((await answerOf(page, 'invite/news')).items).toEqual([])
}, 120_000)

test('a conversion whose answer is lost and which is sent again costs and gives once', async () => {
  const page = await openHome()
  const pills = await watchPills(page)
  await button(page, '۸۰ آفرین').click()
  await button(page, 'تبدیل').click()
  // Three steps down lead to the offer of 5 velmor, which costs 50 of the 80 afarin.
  for (let step = 0; step < 3; step++) await page.getByRole('slider').press('ArrowDown')
  await control.addFault({ path: '/api/v1/velmor/convert', cut: 'after', times: 1 })
  await button(page, '۵ ولمور بگیر').click()
  await page.getByText('به سرور وصل نشدیم').first().waitFor()
  // The page reports a failure, yet the 30 afarin show that the server has already converted. The
  // next click sends the same conversion again, and must leave 105 velmor and 30 afarin.
  await page.locator('[aria-label="۳۰ آفرین"]').first().waitFor({ state: 'attached' })
  await button(page, '۵ ولمور بگیر').click()
  await sheet(page, 'تبدیل آفرین به ولمور').waitFor({ state: 'hidden' })
  expect(await answerOf(page, 'velmor/wallet')).toMatchObject({ total: 105, afarin: 30 })

  await button(page, 'تبدیل').click()
  // The slider isn't touched this time: the remaining 30 afarin give 3 velmor, and 105 becomes
  // 108.
  await button(page, '۳ ولمور بگیر').click()
  await page.getByText('آفرین دیگه تا').waitFor()
  await sheet(page, 'تبدیل آفرین به ولمور').waitFor({ state: 'hidden' })
  // A Back that comes sooner would still be meant for that sheet.
  await page.waitForTimeout(600)
  await page.goBack()
  expect((await pills.after('+۳ ولمور، از آفرین')).highest).toBe(108)
})

test('a code whose answer is lost gives once and shows in the wallet, and another opens a handout', async () => {
  const page = await openHome()
  await button(page, '۱۰۰ ولمور').click()
  await button(page, 'وارد کن').click()
  await control.addFault({ path: '/api/v1/velmor/redeem', cut: 'after', times: 1 })
  // A locator looks its element up at each use, so this one also finds the field of the form that
  // is opened again below.
  const field = page.getByLabel('کد شارژ')
  await field.fill('velmor۱۴۰۵')
  await field.press('Enter')
  await field.waitFor({ state: 'detached' })
  await sheet(page, 'ولمور').getByText('۲۰۰', { exact: true }).waitFor()
  // The code is worth 100, so 200 means that it counted once.
  expect((await answerOf(page, 'velmor/wallet')).total).toBe(200)

  await button(page, 'وارد کن').click()
  await field.fill('asab-7k2m')
  await button(page, 'ثبت').click()
  await page.getByText('برای همیشه مال تو شد').waitFor()
  // The log still holds the requests for the first code, so the last entry is read. What was typed
  // in small letters must arrive in capitals.
  expect((await control.readLog({ path: '/api/v1/velmor/redeem' })).at(-1)!.body).toEqual({ code: 'ASAB-7K2M' })
})

test('the history shows the recent lines while it fails, and then pages to its beginning', async () => {
  const page = await openHome()
  // With no `times`, the fault lasts until `clearFaults`, so the retry can't succeed before that.
  await control.addFault({ path: '/api/v1/afarin/history', status: 503 })
  await button(page, '۸۰ آفرین').click()
  const retry = button(page, 'تاریخچه نیومد؛ دوباره')
  await retry.waitFor()
  const days = page.getByText('جمع روز')
  const recentDays = await days.count()
  expect(recentDays).toBeGreaterThan(0)
  await control.clearFaults()
  await retry.click()
  // Each round scrolls the last day into view, which brings the next page, until the line that
  // marks the beginning appears.
  await eventually(async () => {
    await days.last().evaluate(day => day.scrollIntoView())
    return page.getByText('تاریخچه از اینجا شروع شد').count()
  }).toBe(1)
  expect(await days.count()).toBeGreaterThan(recentDays)

  await page.getByRole('tab', { name: 'خرج کردم' }).click()
  // `every` is true for an empty list, so the length is checked as well. The sign is a true minus,
  // not a hyphen.
  await eventually(() => days.allTextContents()).toSatisfy(
    (sums: string[]) => sums.length > 0 && sums.every(sum => sum.includes('−')),
  )
})

test("an app from a store invites with the code and the store's page", async () => {
  await beginQuietly(control, triedMobile)
  const { shell, page } = await world.openPhone(triedMobile)
  // The answer has to be in place before the page loads and asks where it was installed from.
  shell.answer('AppUpdate', 'getInstallSource', { store: 'myket', installer: null })
  await page.goto('/#/home')
  await waitForApp(page)
  // No balance was set here, so any number in Persian digits will do.
  await button(page, /^[۰-۹]+ آفرین$/).click()
  await button(page, /دعوت دوست/).click()
  await button(page, 'فرستادن کد دعوت').waitFor()
  await page.getByText(/^myket/).waitFor()
  await page.getByText('کدت رو بفرست').waitFor()
})
