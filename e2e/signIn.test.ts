/*
 * Walks through the sign-in as a student would: number, then code or password, with gift codes,
 * lost connections and the Android app as side paths. Most tests open the form with an address to
 * return to, and reaching that address is the proof of being signed in. Codes are read from the
 * server through the control instead of from a message. Faults set on single calls cut or delay
 * them, and the log of calls shows that each press sent what it should and no more.
 */
import type { Page } from 'playwright-core'
import { beforeEach, expect, test } from 'vitest'
import { hashPassword } from '../server/auth/password'
import { installShell } from './android/shell'
import { openWorld, waitForApp } from './support/world'

const world = await openWorld()
const student = '09120000001'
/**
 * The address to return to has a query of its own. It is encoded as a whole, or its question mark
 * and equals sign would be read as part of the outer address. Decoded it is
 * /legal/terms?from=sign-in, for which isSignedIn waits.
 */
const target = '/auth/mobile?returnTo=%2Flegal%2Fterms%3Ffrom%3Dsign-in'

beforeEach(() => world.control.reset())

const numberField = (page: Page) => page.getByLabel('شمارهٔ موبایل')
const codeField = (page: Page) => page.getByLabel('کد شش رقمی')
const goOn = (page: Page) => page.getByRole('button', { name: 'ادامه' }).click()
const isSignedIn = (page: Page) => page.waitForURL('**/legal/terms?from=sign-in')
const countCalls = async (path: string) => (await world.control.readLog({ path: `/api/v1/auth/login/${path}` })).length

async function openForm(address = target) {
  const page = await world.open(address)
  await waitForApp(page)
  return page
}

/**
 * The code field appears after the number has been sent, so once this is done a test can read the
 * code from the server.
 */
async function askForCode(page: Page, mobile = student) {
  await numberField(page).fill(mobile)
  await goOn(page)
  await codeField(page).waitFor()
}

test('a number mended in the middle and a code in Persian digits lead back to where the student came from', async () => {
  // No field is clicked before the typing, here or at the code. The keys go to whatever has the
  // focus, so each step has to place it by itself.
  const page = await openForm()
  // Another digit slipped in after the fifth; the caret stays while it is taken out.
  await page.keyboard.type('۰۹۱۲۰۷۰۰۰۰۰', { delay: 10 })
  // Shown in groups, the number is 0912 070 0000. Six steps to the left, over five digits and one
  // space, bring the caret right behind the 7. If formatting moved it to the end, Backspace would
  // take the wrong digit.
  await page.keyboard.press('ArrowLeft')
  for (let step = 0; step < 5; step++) await page.keyboard.press('ArrowLeft')
  await page.keyboard.press('Backspace')
  await page.keyboard.type('0')
  expect(await numberField(page).inputValue()).toBe('0912 000 0000')
  // The last 0 becomes a 1, which makes it the number of the student whose code is read below.
  await page.keyboard.press('End')
  await page.keyboard.press('Backspace')
  await page.keyboard.type('1')
  await page.keyboard.press('Enter')

  await codeField(page).waitFor()
  const code = await world.control.readCode(student)
  // Each digit is replaced by the Persian one at its place in the row, so a 3 becomes ۳.
  await page.keyboard.type(code.replace(/\d/g, digit => '۰۱۲۳۴۵۶۷۸۹'[Number(digit)]!))
  await isSignedIn(page)
  // No key was pressed after the sixth digit, so the form sent the code by itself, and once.
  expect(await countCalls('otp/verify')).toBe(1)
  // Who is signed in already has no business on this page and is led on. Without an address to
  // return to, that is the start page.
  await page.goto('/auth/mobile')
  await page.waitForURL('**/')
})

test('a wrong code is told under the boxes, and a pasted text with the right one takes its place', async () => {
  const page = await openForm()
  await askForCode(page)
  const code = await world.control.readCode(student)
  // The code is drawn by the server and could happen to be 111111. The other value is used then,
  // so what is typed is wrong in either case.
  await page.keyboard.type(code === '111111' ? '222222' : '111111')
  await page.getByRole('alert').getByText('کد واردشده صحیح نیست.').waitFor()
  // The paste is made by hand, which spares the test the system's clipboard. The text has words
  // before the code, so the field has to pick out the digits, and they replace the wrong ones
  // already there.
  await codeField(page).evaluate((field, text) => {
    const clipboardData = new DataTransfer()
    clipboardData.setData('text', text)
    field.dispatchEvent(new ClipboardEvent('paste', { clipboardData, bubbles: true, cancelable: true }))
  }, `کد ورود: ${code}`)
  await isSignedIn(page)
  expect(await countCalls('otp/verify')).toBe(2)
})

test('the wait for another code goes on while the app sleeps', async () => {
  const page = await openForm()
  // With the clock in the test's hands, the minute of waiting takes no real time. It is installed
  // before the code is asked for, so the countdown starts on it.
  await page.clock.install()
  await askForCode(page)
  const again = page.getByRole('button', { name: 'ارسال دوباره کد' })
  await page.getByRole('timer').waitFor()
  // Timers fire once at most, as after a look into the messages.
  await page.clock.fastForward(61_000)
  // A countdown that took off one second per tick would have lost very little by now, as a timer
  // fires at most once in such a jump. The button is there because the rest is worked out from the
  // time.
  await again.click()
  await page.getByText('کد تازه فرستاده شد').waitFor()
  await page.getByRole('timer').waitFor()
  // The code is read after the second sending, so it is the one that counts now.
  await page.keyboard.type(await world.control.readCode(student))
  // The page's timers get a second to run, in case the form needs one to go on.
  await page.clock.runFor(1000)
  await isSignedIn(page)
})

test('without a network the student is told, keeps the number, and one press sends one request', async () => {
  const page = await openForm()
  await world.control.addFault({ path: '/api/v1/auth/login/start', cut: 'before', times: 1 })
  await numberField(page).fill(student)
  await goOn(page)
  await page.getByRole('alert').getByText('به سرور وصل نشدیم').waitFor()
  // The answer takes half a second, so the second half of the double click falls while the request
  // is still out.
  await world.control.addFault({ path: '/api/v1/auth/login/start', delay: 500, times: 1 })
  await page.getByRole('button', { name: 'ادامه' }).dblclick()
  await codeField(page).waitFor()
  // One call was cut off and one came from the double click. A third would mean that both clicks
  // had sent one.
  expect(await countCalls('start')).toBe(2)

  await page.getByRole('button', { name: 'ویرایش شماره' }).click()
  expect(await numberField(page).inputValue()).toBe('0912 000 0001')
  await goOn(page)
  await codeField(page).waitFor()
  // The sign-in is gone with the page; where it leads is not.
  await page.reload()
  await waitForApp(page)
  await numberField(page).waitFor()
  await askForCode(page)
  await world.control.addFault({ path: '/api/v1/auth/login/otp/verify', cut: 'before', times: 1 })
  await page.keyboard.type(await world.control.readCode(student))
  await page.getByRole('alert').getByText('به سرور وصل نشدیم').waitFor()
  // The code is still in its boxes after the failure, so Enter is enough to send it again.
  await page.keyboard.press('Enter')
  await isSignedIn(page)
})

test('an account with a password asks for it, and lets the student in by code all the same', async () => {
  await world.control.changeAccount(student, { auth: { password: await hashPassword('گل‌های باغ') } })
  const page = await openForm()
  await numberField(page).fill(student)
  await page.keyboard.press('Enter')
  const password = page.getByLabel('رمز ثابت')
  await password.fill('چیز دیگر')
  await page.keyboard.press('Enter')
  await page.getByText('رمز درست نیست.').waitFor()
  // Measures by how much the content is wider than its area. After the error has been shown
  // nothing may stick out at the side, or the page could be pushed sideways.
  const sideways = await page
    .locator('main')
    .evaluate(({ parentElement: area }) => area!.scrollWidth - area!.clientWidth)
  expect(sideways).toBe(0)
  await page.getByRole('button', { name: 'ورود با کد پیامکی' }).click()
  await codeField(page).waitFor()
  // Back leads from the code to the password, which still has to work after a code was asked for.
  await page.goBack()
  await password.fill('گل‌های باغ')
  await page.keyboard.press('Enter')
  await isSignedIn(page)
})

test('Back from the app finds no page of the sign-in', async () => {
  await world.control.changeAccount(student, { auth: { password: await hashPassword('گل‌های باغ') } })
  const page = await openForm()
  await numberField(page).fill(student)
  await page.keyboard.press('Enter')
  await page.getByRole('button', { name: 'ورود با کد پیامکی' }).click()
  await codeField(page).waitFor()
  await page.keyboard.type(await world.control.readCode(student))
  await isSignedIn(page)
  // The way led over number, password and code. A single step back has to pass all of them and
  // reach the blank page with which the tab began.
  await page.goBack()
  expect(page.url()).toBe('about:blank')
})

test('in the Android app a lost answer to a refresh does not sign the student out', async () => {
  const context = await world.newContext()
  // The shell goes into the context before a page is opened, so the app finds it from its first
  // line on.
  await world.signInPhone(await installShell(context), student)
  // Cut afterwards means that the server has done its work and only the answer is lost. The app
  // does not learn the result and has to ask again with what it had before.
  await world.control.addFault({ path: '/api/v1/auth/refresh', cut: 'after', times: 1 })
  const page = await context.newPage()
  const refreshes = async () => (await world.control.readLog({ path: '/api/v1/auth/refresh' })).map(call => call.status)
  await page.goto('/')
  // A call whose answer was cut has no status in the log, so null shows that the fault has struck.
  // Reloading earlier would test nothing.
  await expect.poll(refreshes, { timeout: 15_000 }).toContain(null)
  await page.reload()
  await page.locator('[data-coach="nav.study"]').waitFor()
  // The refresh that follows the loss must not be refused, since a 401 would send the student back
  // to the sign-in.
  expect(await refreshes()).not.toContain(401)
})

test('a typed gift code is shown, and counts for the new student', async () => {
  const page = await openForm()
  await page.getByRole('button', { name: 'کد هدیه یا دعوت داری؟' }).click()
  // Capitals and Persian digits are both accepted: the server gets this as mehr_1405.
  await page.keyboard.type('Mehr_۱۴۰۵')
  await page.keyboard.press('Enter')
  await page.getByText('از طرف کتاب‌شهر').waitFor()
  await askForCode(page, '09351112233')
  const [start] = await world.control.readLog({ path: '/api/v1/auth/login/start' })
  expect(start!.body).toMatchObject({ campaign: 'mehr_1405', client_kind: 'web', platform: 'web' })
  await page.keyboard.type(await world.control.readCode('09351112233'))
  await isSignedIn(page)
  // The code is kept on the device until it has been used. Left there, it could be sent along with
  // a later sign-in too.
  expect(await page.evaluate(() => localStorage.getItem('velmor-pending-campaign:v1'))).toBe(null)
})

test('a gift code that was typed but not submitted counts too, and a wrong one stops the student once', async () => {
  const page = await openForm()
  await page.getByRole('button', { name: 'کد هدیه یا دعوت داری؟' }).click()
  const giftCode = page.getByLabel('کد هدیه یا دعوت')
  await giftCode.fill('no-such-code')
  await numberField(page).fill('09351112233')
  await goOn(page)
  await page.getByRole('alert').getByText('این کد فعال نیست').waitFor()
  // The wrong code has to be found out before the sign-in starts, so no message has been sent for
  // it.
  expect(await countCalls('start')).toBe(0)
  // A second press on the same button goes on without the code. The first start in the log
  // therefore has no campaign.
  await goOn(page)
  await codeField(page).waitFor()

  await page.goBack()
  await page.getByRole('button', { name: 'کد هدیه یا دعوت داری؟' }).click()
  await giftCode.fill('mehr_1405')
  // The first look-up fails. The code must not be lost with it.
  await world.control.addFault({ path: '/api/v1/campaign-offers/mehr_1405', status: 503, times: 1 })
  await goOn(page)
  await page.getByRole('alert').getByText('سرویس موقتاً در دسترس نیست').waitFor()
  // After a failed look-up, pressing again has to try the code once more and not drop it as with a
  // wrong one. The second start therefore carries it.
  await goOn(page)
  await codeField(page).waitFor()
  const starts = await world.control.readLog({ path: '/api/v1/auth/login/start' })
  expect(starts.map(({ body }) => (body as { campaign?: string }).campaign)).toEqual([undefined, 'mehr_1405'])
})

test('in the Android app the code of the message signs the student in by itself', async () => {
  const context = await world.newContext()
  const shell = await installShell(context)
  // The app may begin to wait for the message before any code exists. Reading fails until then, so
  // the answer tries again every 50 milliseconds and returns with the first code it gets.
  shell.answer('AndroidSmsRetriever', 'retrieveSms', async () => {
    for (;;) {
      const code = await world.control.readCode(student).catch(() => null)
      if (code) return { message: `کد ورود: ${code}` }
      await new Promise(resolve => setTimeout(resolve, 50))
    }
  })
  const page = await context.newPage()
  await page.goto(target)
  await waitForApp(page)
  await numberField(page).fill(student)
  await goOn(page)
  await isSignedIn(page)
  // Nothing was typed or pressed after the number, so this one call came from the message alone.
  expect(await countCalls('otp/verify')).toBe(1)
})
