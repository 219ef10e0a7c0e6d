/*
 * Follows the home-screen widget from the pictures that the app hands over to the taps that come
 * back, and then two ways in which a browser is led to install the app. The first three tests run
 * on a phone whose `shell` records plugin calls and can be given answers; the last two use browser
 * pages. `beforeEach` prepares the same student again for each test, while the calls of a phone
 * add up over its whole test, reloads included.
 */
import type { Page } from 'playwright-core'
import { beforeEach, expect, test } from 'vitest'
import type { WidgetPlan } from '../src/widget/plan/widgetPlan'
import type { Shell } from './android/shell'
import { beginQuietly } from './support/beginQuietly'
import { readFirst } from './support/readFirst'
import { reload } from './support/reload'
import { openWorld, waitForApp } from './support/world'

const world = await openWorld()
const { control } = world
const mobile = '09120000012'
const nextMobile = '09120000013'
/**
 * This has to be longer than the longest single wait inside a test, which is 120 seconds.
 */
const patience = { timeout: 180_000 }

// The four tours are marked as finished, under keys such as `tour:home`, so that no guide opens
// over the buttons.
beforeEach(async () => {
  const mark = { version: 1, state: 'done', at: Date.now(), reached: 99, total: 99 }
  const marks = Object.fromEntries(['home', 'focus', 'profile', 'room'].map(name => [`tour:${name}`, mark]))
  await beginQuietly(control, mobile, { guide: { marks } })
})

const press = (page: Page, name: string | RegExp) => page.getByRole('button', { name }).click()

/**
 * The default timeout covers actions and waits of the page, but not `expect.poll`, which is why
 * the polls below bring their own.
 */
async function openPhone(options = {}) {
  const { shell, page } = await world.openPhone(mobile, options)
  page.setDefaultTimeout(60_000)
  return { shell, page }
}

/**
 * Returns a new list each time, so a poll has to call it again rather than keep the result.
 */
const calls = ({ calls }: Shell, method: string) =>
  calls.filter(call => call.plugin === 'HomeWidget' && call.method === method)

/** The offer of the widget would otherwise open over what the test looks at. */
const declineOffers = (page: Page) =>
  page.addInitScript(() => localStorage.setItem('velmor.widgetOffer', JSON.stringify({ done: true })))

test('the widget gets its pictures once, and after a sign-out those of the next student', patience, async () => {
  const { shell, page } = await openPhone()
  // An init script runs from the next load on, so this has to come before `goto`. It runs again at
  // each reload.
  await declineOffers(page)
  await page.goto('/')
  await expect.poll(() => calls(shell, 'setPlan').length, { timeout: 120_000 }).toBe(1)
  const plan = calls(shell, 'setPlan')[0]!.options as WidgetPlan
  expect(plan.key).toMatch(/^\d+-\w+$/)
  // In a PNG the width stands at byte 16 and the height at byte 20, after 8 bytes of signature and
  // 8 of chunk length and type. Both are big-endian.
  const picture = Buffer.from(plan.entries.find(({ statuses }) => statuses.includes('new'))!.png, 'base64')
  expect([picture.readUInt32BE(16), picture.readUInt32BE(20)]).toEqual([384, 384])
  const timer = plan.entries.find(({ statuses }) => statuses.includes('focus'))!
  expect(timer.slots!.find(({ kind }) => kind === 'clock')).toMatchObject({ x: 20, w: 240, anchor: 'center' })

  // Counted before the reload, so that the poll can tell a new question from the earlier ones.
  // Once the key has been asked for again, `setPlan` must still have been called just once, which
  // is checked after the sign-out.
  const asked = calls(shell, 'getPlanKey').length
  await page.reload()
  await expect.poll(() => calls(shell, 'getPlanKey').length, { timeout: 60_000 }).toBeGreaterThan(asked)
  await page.goto('/#/profile')
  await press(page, /^تنظیمات/)
  await press(page, /^خروج از حساب/)
  await readFirst(page)
  await press(page, /^مطمئنی؟/)
  await page.getByLabel('شمارهٔ موبایل').fill(nextMobile)
  // The number field has been filled by now, so the sign-out is over and the counts can be trusted
  // to include it.
  expect(calls(shell, 'clear')).toHaveLength(1)
  expect(calls(shell, 'setPlan')).toHaveLength(1)

  await press(page, 'ادامه')
  await page.getByLabel('کد شش رقمی').waitFor()
  // The keys go to whatever has the focus, so the code field has to be there first.
  await page.keyboard.type(await control.readCode(nextMobile))
  // The count includes the first student's plan, so 2 means one new plan for the next student.
  await expect.poll(() => calls(shell, 'setPlan').length, { timeout: 120_000 }).toBe(2)
})

test('a student adds the widget from the offer, and its gift comes once', patience, async () => {
  const { shell, page } = await openPhone()
  await page.goto('/')
  const offer = page.locator('[data-widget-offer]')
  await offer.getByText('۵۰ آفرین هدیه می‌گیری').waitFor()
  await press(page, 'اضافه کردن به صفحهٔ اصلی')
  await offer.getByText('آفرین برات اومد').waitFor()
  await press(page, 'عالیه')
  await offer.waitFor({ state: 'detached' })

  // After the reload the profile must still show the widget as added, and opening its entry must
  // neither pin it nor report it again.
  await reload(page)
  await waitForApp(page)
  await press(page, 'پروفایل')
  await press(page, /^ویجت صفحهٔ اصلی.*اضافه شده/)
  await page.getByRole('dialog', { name: 'ویجت اومد رو صفحهٔ اصلی!' }).waitFor()
  expect(calls(shell, 'requestPin')).toHaveLength(1)
  expect(await control.readLog({ path: '/api/v1/me/home-widget/added' })).toHaveLength(1)
})

test('a tap on the widget shows the picture for a moment, and a live one leads straight on', patience, async () => {
  const { shell, page } = await openPhone({ reducedMotion: 'reduce' })
  await declineOffers(page)
  // Works as a queue that is emptied by asking: the first question takes the tap, and later ones
  // get null, so one tap can't lead anywhere twice.
  const taps = ['flame-ash:new']
  shell.answer('HomeWidget', 'consumeTap', () => ({ id: taps.pop() ?? null }))
  await page.goto('/')
  // The picture is there only for a moment, so it has to be awaited before the address changes.
  await page.getByRole('button', { name: 'ادامه' }).locator('iframe').waitFor()
  await page.waitForURL(/#\/focus$/)

  // The tap has to be waiting before `resume` makes the app ask again, or the answer would be
  // null.
  taps.push('flame-cheer:live:cheer:fire')
  await shell.send(page, 'App', 'resume')
  await page.waitForURL(/#\/study\/crowd$/)
})

test('a link installs the web app with the prompt of the browser', patience, async () => {
  const page = await world.open('/?install=pwa#/study', { mobile })
  const screen = page.locator('[data-pwa-install-state]')
  await screen.waitFor()
  await waitForApp(page)
  // The test makes the browser's install event itself, with a choice that is already accepted, so
  // no real dialog is needed. It comes after `waitForApp`, when the app is listening.
  await page.evaluate(() => {
    const prompt = { prompt: async () => {}, userChoice: Promise.resolve({ outcome: 'accepted' }) }
    window.dispatchEvent(Object.assign(new Event('beforeinstallprompt', { cancelable: true }), prompt))
  })
  await press(page, 'نصب ولمور')
  await press(page, 'ورود به ولمور')
  await screen.waitFor({ state: 'detached' })
  // The install parameter must be gone, while the hash keeps the screen that the link was meant
  // for.
  expect(new URL(page.url()).search).toBe('')
  expect(new URL(page.url()).hash).toBe('#/study')
})

test('an Android browser is told of the app once', patience, async () => {
  const userAgent = 'Mozilla/5.0 (Linux; Android 14) AppleWebKit/537.36 (KHTML, like Gecko) Chrome/138.0 Mobile'
  const context = await world.newContext({ userAgent })
  const page = await context.newPage()
  await world.signIn(page, mobile)
  // Local storage belongs to an origin, so this waits until the sign-in has brought the page to
  // the app.
  await page.evaluate(() => localStorage.setItem('velmor.installNudge', 'due'))
  await page.goto('/')
  await page.locator('[data-install-nudge="android"]').waitFor({ timeout: 60_000 })
  // Checked before the button is pressed: being shown is enough to use the hint up.
  expect(await page.evaluate(() => localStorage.getItem('velmor.installNudge'))).toBe('done')
  await press(page, 'فعلاً توی مرورگر می‌مونم')
  await page.locator('[data-install-nudge]').waitFor({ state: 'detached' })
})
