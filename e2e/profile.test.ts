import type { Page } from 'playwright-core'
import { beforeEach, expect, test } from 'vitest'
import { beginQuietly } from './support/beginQuietly'
import { readFirst } from './support/readFirst'
import { reload } from './support/reload'
import { storedRecords } from './support/storedRecords'
import { openWorld, waitForApp } from './support/world'

const world = await openWorld()
const { control } = world
const mobile = '09120000012'
const otherMobile = '09120000013'
const patience = { timeout: 90_000 }

const quiet = { version: 1, state: 'done', at: Date.now(), reached: 99, total: 99 }
const withoutTours = { guide: { marks: { 'tour:home': quiet, 'tour:focus': quiet, 'tour:profile': quiet } } }

beforeEach(() => beginQuietly(control, mobile, withoutTours))

const press = (page: Page, name: string | RegExp) => page.getByRole('button', { name }).click()
const sheet = (page: Page, name: string) => page.getByRole('dialog', { name })
const reads = (page: Page, text: string) => page.getByText(text, { exact: true }).first().waitFor()

async function openProfile(page: Page) {
  page.setDefaultTimeout(patience.timeout)
  await waitForApp(page)
  await page.getByRole('button', { name: /^تنظیمات/ }).waitFor()
}

test('a student changes the name and the theme, and both are there after a reload', patience, async () => {
  const page = await world.open('/#/profile', { mobile })
  await openProfile(page)
  await press(page, /^تنظیمات/)
  await page.getByRole('switch', { name: 'تغییر به حالت روشن' }).click()
  await page.locator('html.light').waitFor()

  await press(page, /^نام و نام خانوادگی/)
  const editor = sheet(page, 'ویرایش پروفایل')
  const save = editor.getByRole('button', { name: 'ذخیرهٔ اسم' })
  expect(await save.isDisabled()).toBe(true)
  await editor.getByLabel('اسم', { exact: true }).fill('  رها ')
  await editor.getByLabel('فامیلی').fill(' ')
  await save.click()
  await editor.getByRole('alert').getByText('فامیلی‌ات رو بنویس.').waitFor()
  await editor.getByLabel('فامیلی').fill('کاظمی')
  await save.click()
  await editor.waitFor({ state: 'detached' })

  // Another device has changed the first name, of which this one hasn't heard.
  await control.changeAccount(mobile, { profile: { first_name: 'نگار' } })
  await press(page, /^تنظیمات/)
  await press(page, /^نام و نام خانوادگی/)
  await editor.getByLabel('فامیلی').fill('کریمی')
  await save.click()
  await editor.waitFor({ state: 'detached' })

  await reload(page)
  await openProfile(page)
  await page.getByRole('heading', { name: 'نگار کریمی' }).waitFor()
  expect(await page.locator('html').getAttribute('class')).toContain('light')
})

test('a password made with an SMS code signs the student in, and can be switched off', {
  timeout: 180_000,
}, async () => {
  const page = await world.open('/#/profile', { mobile })
  await openProfile(page)
  await press(page, /^تنظیمات/)
  // The sheet's step back has to land before the page opens, or it would take the page away again. A double tap must not
  // open the page twice, or Back would seem dead.
  await page.getByRole('button', { name: /^امنیت و رمز ثابت/ }).dblclick()
  await page.getByLabel('رمز ثابت').fill('abi-darya-42')
  await page.getByLabel('تکرار رمز').fill('abi-darya-42')
  await press(page, 'ساختن رمز ثابت')
  const code = page.getByLabel('کد شش رقمی')
  await code.waitFor()
  await code.fill(await control.readCode(mobile))
  await reads(page, 'رمز ساخته شد')
  await press(page, 'بازگشت')

  await press(page, /^تنظیمات/)
  await press(page, /^خروج از حساب/)
  await readFirst(page)
  await press(page, /^مطمئنی؟/)
  await page.getByLabel('شمارهٔ موبایل').fill(mobile)
  await press(page, 'ادامه')
  await page.getByLabel('رمز ثابت').fill('abi-darya-42')
  await page.getByRole('button', { name: 'ورود', exact: true }).click()
  await page.waitForURL('**/#/**')

  // For some minutes after the code, the server asks for no password.
  await control.advanceClock(601)
  await page.goto('/profile/security')
  // The answer is lost. Another try would be refused, since the current password is the new one by then.
  await control.addFault({ path: '/api/v1/me/security/password', method: 'PUT', cut: 'after', times: 1 })
  await page.getByLabel('رمز فعلی').fill('abi-darya-42')
  await page.getByLabel('رمز جدید').fill('abi-darya-44')
  await page.getByLabel('تکرار رمز').fill('abi-darya-44')
  await press(page, 'عوض کردن رمز')
  await reads(page, 'رمزت عوض شد')

  await page.getByLabel('رمز فعلی').fill('abi-darya-43')
  await press(page, 'خاموش کردن رمز ثابت')
  await readFirst(page)
  await press(page, /^مطمئنی؟/)
  await page.getByRole('alert').getByText('رمز درست نیست.').waitFor()
  await page.getByLabel('رمز فعلی').fill('abi-darya-44')
  await press(page, /^مطمئنی؟/)
  await reads(page, 'رمز خاموش شد')
  await reads(page, 'هنوز رمزی نساختی')
})

test('who leaves while a change is being saved stays where they went, and a change taken back is not made', {
  timeout: 180_000,
}, async () => {
  const page = await world.open('/#/profile', { mobile })
  await openProfile(page)
  await press(page, /^یازدهم/)
  await page.getByText('دهم', { exact: true }).first().click()
  await control.addFault({ path: '/api/v1/me', method: 'PATCH', delay: 4000 })
  await press(page, 'ذخیرهٔ مسیر')
  await page.goBack()
  await press(page, /^قوانین و شرایط/)
  await reads(page, 'مسیر تحصیلیت ذخیره شد')
  await page.getByRole('link', { name: /ارتباط با پشتیبانی/ }).click()
  await page.waitForURL('/legal/terms#contact')

  await page.goto('/profile/security')
  await page.getByLabel('رمز ثابت').fill('abi-darya-42')
  await page.getByLabel('تکرار رمز').fill('abi-darya-42')
  await press(page, 'ساختن رمز ثابت')
  const code = page.getByLabel('کد شش رقمی')
  await code.waitFor()
  await control.addFault({ path: '/api/v1/auth/reauth/otp/verify', delay: 2000 })
  await code.fill(await control.readCode(mobile))
  await page.goBack()
  const statuses = async (path: string) => (await control.readLog({ path })).map(call => call.status)
  await expect.poll(() => statuses('/api/v1/auth/reauth/otp/verify')).toEqual([200])
  await press(page, 'ساختن رمز ثابت')
  await reads(page, 'رمز ساخته شد')
  expect((await statuses('/api/v1/me/security/password')).filter(status => status === 403)).toHaveLength(1)
})

test('a sign-out names the study that would be lost, and the next student finds none of it', {
  timeout: 180_000,
}, async () => {
  const page = await world.open('/#/study', { mobile, permissions: ['notifications'] })
  page.setDefaultTimeout(patience.timeout)
  await waitForApp(page)
  await control.addFault({ path: '/api/v1/study/sync', status: 503, times: 1000 })
  await page.locator('[data-coach="study.timer"]').click()
  await page.getByRole('button', { name: 'شروع', exact: true }).click()
  await page.getByRole('dialog').getByRole('button', { name: 'مطالعهٔ آزاد' }).click()
  await page.getByRole('button', { name: 'توقف', exact: true }).waitFor()

  await page.getByRole('button', { name: 'پروفایل' }).click()
  await press(page, /^تنظیمات/)
  await press(page, /^خروج از حساب/)
  await readFirst(page)
  await press(page, /^مطمئنی؟/)
  await page.getByRole('alert').getByText('هنوز به سرور نرسیده').waitFor()
  await readFirst(page)
  await press(page, /^با این حال خارج شو/)
  await page.getByLabel('شمارهٔ موبایل').waitFor()

  await world.signIn(page, otherMobile)
  await page.goto('/#/profile')
  await openProfile(page)
  await page.getByRole('heading', { name: 'پارسا احمدی' }).waitFor()
  const left = await page.evaluate(() => JSON.stringify(Object.entries({ ...localStorage })))
  expect(left).not.toContain('رضایی')
  const timers = await storedRecords(page, 'orvane-study', 'timer')
  expect(timers.map(({ status }) => status)).not.toContain('running')
})

test('in the Android app the notification row follows the settings of the phone', patience, async () => {
  const { shell, page } = await world.openPhone(mobile)
  shell.answer('StudyTimer', 'checkPermissions', { notifications: 'denied' })
  shell.answer('AppUpdate', 'getInstallSource', { store: 'bazaar', installer: 'com.farsitel.bazaar' })
  await page.goto('/#/profile')
  await openProfile(page)
  await page.getByText(/ · بازار$/).waitFor()
  expect(await page.getByText('دوستات رو دعوت کن').count()).toBe(0)

  await press(page, /^تنظیمات/)
  await press(page, /^اعلان‌ها/)
  await expect.poll(() => shell.calls.map(call => call.method)).toContain('openNotificationSettings')
  shell.answer('StudyTimer', 'checkPermissions', { notifications: 'granted' })
  await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')))
  await reads(page, 'پایان دور تمرکز، یادآورها و نوبتت توی دوئل می‌رسه')
})
