/*
 * Creates duels from the hub, by chance or with a friend's code, and disturbs the step that makes
 * them. The tests share a path through the sheets: open the hub, pick an opponent, choose a book,
 * then press the button that creates the duel. Counting the creating requests in the server's log
 * shows whether a duel was made twice or not at all. The other tests watch which sheet is left
 * when one above it closes.
 */
import type { Page } from 'playwright-core'
import { beforeEach, expect, test } from 'vitest'
import { triedMobile } from '../server/auth/students'
import { beginQuietly } from './support/beginQuietly'
import { reload } from './support/reload'
import { openWorld, waitForApp } from './support/world'

const world = await openWorld()
const { control } = world
const friendMobile = '09120000012'

const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name })
const dialog = (page: Page, name: string) => page.getByRole('dialog', { name })

async function openHub(address = '/#/study/duels') {
  const page = await world.open(address, { mobile: triedMobile })
  await waitForApp(page)
  return page
}

// A fresh account for each test also keeps choices and duels of the test before out of the next
// one.
beforeEach(async () => {
  await beginQuietly(control, triedMobile)
  await control.setDuelPace({ writing: [0, 0] })
})

/** The hub's code may take a while when a link opens it right at the start. */
const patience = { timeout: 40_000 }

/** Picks a book and leaves the chapter to chance. */
async function chooseBook(page: Page, opponent: string) {
  await dialog(page, `دوئل با ${opponent}`)
    .getByRole('button', { name: /^زیست یازدهم/ })
    .click()
  await button(page, /^یه فصل تصادفی/).click()
  // The picker has given way to the duel's own sheet, from which callers press the button to
  // create it.
  await dialog(page, 'دوئل').getByText('سؤال‌ها از').waitFor()
}

/**
 * Only POST is counted, as the same path may be read as well.
 */
const countCreated = async () => (await control.readLog({ path: '/api/v1/duels', method: 'POST' })).length

test('a duel whose answer got lost is opened, and not made again', async () => {
  const page = await openHub()
  await button(page, 'دوئل با یه نفر تصادفی').click(patience)
  await chooseBook(page, 'یه هم‌پایهٔ تصادفی')
  await control.addFault({ path: '/api/v1/duels', method: 'POST', cut: 'after', times: 1 })
  await button(page, /بساز و شروع کن/).click()
  await button(page, 'شروع دور ۱').waitFor(patience)
  // The request whose answer was cut is in the log itself. A count of two would mean that the app
  // had asked for another duel.
  expect(await countCreated()).toBe(1)
  // The sheet has taken the focus with it, and the keyboard goes on here.
  await page
    .getByRole('heading', { name: /^دوئل با/ })
    .and(page.locator(':focus'))
    .waitFor()

  // Back leads to the hub, and not to the sheet that has closed.
  await page.goBack()
  // A trial click checks that the button is visible and not covered, without starting a new duel.
  // A sheet that came back would cover it.
  await button(page, 'دوئل با یه نفر تصادفی').click({ trial: true })
})

test('without a network nothing is sent, and the choices stay for the next try', async () => {
  const page = await openHub()
  await button(page, 'دوئل با یه نفر تصادفی').click(patience)
  await chooseBook(page, 'یه هم‌پایهٔ تصادفی')
  await page.context().setOffline(true)
  await button(page, /بساز و شروع کن/).click()
  await page.getByText('برای دوئل اینترنت لازمه؛ وصل که شدی دوباره بزن.').waitFor()
  await page.context().setOffline(false)
  // The book isn't chosen again, so this press works only if the sheet has kept the choices.
  await button(page, /بساز و شروع کن/).click()
  await button(page, 'شروع دور ۱').waitFor(patience)
  // The one request belongs to the second press. The press without a network has left no trace on
  // the server.
  expect(await countCreated()).toBe(1)
})

test('a student without velmor is led to the wallet, above the duel', async () => {
  const page = await openHub()
  const body = { error: { code: 'DUEL_NO_VELMOR', message: 'ولمورت برای این دوئل کافی نیست.' } }
  // Answers in place of the server, once, with the status and code that the app has to turn into
  // its own words.
  await control.addFault({ path: '/api/v1/duels', method: 'POST', status: 402, body, times: 1 })
  await button(page, 'دوئل با یه نفر تصادفی').click(patience)
  await chooseBook(page, 'یه هم‌پایهٔ تصادفی')
  await button(page, /بساز و شروع کن/).click()
  await page.getByText('برای این دوئل ۱۰ ولمور لازمه و الان کافی نداری.').waitFor()
  await button(page, 'شارژ ولمور').click()
  await dialog(page, 'ولمور').waitFor()
  await page.goBack()
  await dialog(page, 'ولمور').waitFor({ state: 'hidden' })
  // Going back closes the wallet alone. The duel's sheet is still below it, ready for another try.
  await button(page, /بساز و شروع کن/).waitFor()
})

test('an invitation link leads to a duel with the friend, once, and a code that is typed does too', async () => {
  const friend = await world.open('/#/study/duels', { mobile: friendMobile })
  await waitForApp(friend)
  const { code } = await friend.evaluate(async () => (await fetch('/api/v1/duels/code')).json())
  // The invitation is in the query, before any hash, so the app has to find its own way to the
  // hub.
  const page = await openHub(`/?duel=${code}`)

  // Leaving the first choice ends it all.
  const bookPicker = dialog(page, 'دوئل با نگار')
  await bookPicker.getByRole('button', { name: 'بستن' }).click(patience)
  await bookPicker.waitFor({ state: 'hidden' })
  await reload(page)
  await waitForApp(page)
  await page.getByText('کد دوستت رو داری؟').waitFor()
  // The code was looked up for the first opening and not after the reload, so a declined
  // invitation doesn't return. This is checked before a code is typed below, which may look it up
  // again.
  expect(await control.readLog({ path: `/api/v1/duels/code/${code}` })).toHaveLength(1)

  const field = page.getByLabel('کد دوئل دوستت')
  const submit = button(page, 'دوئل با این کد')
  await field.fill('ab۲')
  // The field turns letters into capitals and Persian digits into Latin ones while the student
  // types.
  expect(await field.inputValue()).toBe('AB2')
  await field.fill('abc-de')
  // The hyphen doesn't count: this code has five characters, and the full ones used here have six.
  expect(await submit.isDisabled()).toBe(true)
  // Long enough to be sent, but unknown, so the refusal has to come from the server.
  await field.fill('zzz-zzz')
  await submit.click()
  await page.getByRole('alert').waitFor()
  // The true code in the form a student might copy it, so ABC234 is typed as abc-234. The new
  // input also has to clear the old error.
  await field.fill(`${code.slice(0, 3)}-${code.slice(3)}`.toLowerCase())
  await page.getByRole('alert').waitFor({ state: 'hidden' })
  await field.press('Enter')
  await chooseBook(page, 'نگار')

  // Another look at the books is not the end of the duel.
  await button(page, /عوض کن/).click()
  // Closing the same picker ended everything at the start of this test. Here it was opened from
  // the duel's sheet, which must still be there with its friend and its book.
  await bookPicker.getByRole('button', { name: 'بستن' }).click()
  await button(page, /بساز و شروع کن/).click()
  await page.getByRole('heading', { name: 'دوئل با نگار' }).waitFor(patience)
})
