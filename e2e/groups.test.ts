import type { Page } from 'playwright-core'
import { expect, test, vi } from 'vitest'
import { beginQuietly } from './support/beginQuietly'
import { fingersOn } from './support/fingers'
import { readFirst } from './support/readFirst'
import { openWorld, waitForApp } from './support/world'

const world = await openWorld()
const { control } = world
const [owner, friend] = ['09120000012', '09120000014']

// Each test starts the app more than once, which is slow on a busy machine.
vi.setConfig({ testTimeout: 180_000 })

async function openRoom(page: Page) {
  await page.goto('/#/study/crowd')
  await waitForApp(page)
  await page.getByText('اتاق مطالعه').first().waitFor()
}

test('a student founds a group, and a friend who opens its link before signing in joins it', async () => {
  await beginQuietly(control, owner)
  const done = { version: 1, state: 'done', at: Date.now() }
  await control.changeAccount(friend, { notices: { announcement: null }, guide: { marks: { 'tour:home': done } } })
  const page = await world.open('/', { mobile: owner, permissions: ['clipboard-read', 'clipboard-write'] })
  // Without the list nobody knows whether she is in a group already.
  await control.addFault({ path: '/api/v1/study/groups', status: 503 })
  await openRoom(page)
  await page.getByRole('tab', { name: 'گروه‌های من' }).click()
  const missing = page.getByRole('status').filter({ hasText: 'گروه‌هات نرسید' })
  await missing.waitFor()
  await control.clearFaults()
  await missing.getByRole('button', { name: 'دوباره' }).click()
  await page.getByRole('button', { name: 'ساختن گروه' }).click()
  const sheet = page.getByRole('dialog', { name: 'گروه مطالعهٔ تازه' })
  await sheet.getByLabel('اسم گروه').fill('زیستی‌ها')
  await sheet.getByRole('radio', { name: '🚀' }).click()
  await sheet.getByRole('button', { name: 'بساز' }).click()
  await page.getByRole('heading', { name: 'زیستی‌ها' }).waitFor()
  await page.getByRole('button', { name: 'دعوت دوست به گروه' }).click()
  await page.getByText('لینک گروه کپی شد').waitFor()
  const shared = await page.evaluate(() => navigator.clipboard.readText())
  const link = new URL(shared.split('\n').at(-1)!)

  const other = await world.open(link.pathname + link.search)
  await other.getByRole('heading').first().waitFor()
  await world.signIn(other, friend)
  await openRoom(other)
  const invite = other.getByRole('dialog', { name: 'دعوت به گروه مطالعه' })
  await invite.getByText('نگار ساختتش').waitFor()
  await invite.getByRole('button', { name: 'بیا تو گروه' }).click()
  await invite.waitFor({ state: 'detached' })
  await other.getByText('۲ از ۲۰ نفر').waitFor()

  await page.getByText('۲ از ۲۰ نفر').waitFor({ timeout: 30_000 })
  await page.getByRole('button', { name: 'اعضا و تنظیمات گروه' }).click()
  await page.getByRole('button', { name: 'بیرون کردن هستی از گروه' }).click()
  await readFirst(page)
  await page.getByRole('button', { name: 'بیرونش کن' }).click()
  await page.getByText('اعضا (۱ از ۲۰)').waitFor()
  // The friend's room finds out by itself.
  await other.getByRole('heading', { name: 'با دوستات یه گروه مطالعه بساز' }).waitFor({ timeout: 30_000 })
})

test('a sheet that is taller than the screen scrolls to its last button, and a pull at its top still closes it', async () => {
  await beginQuietly(control, owner)
  const page = await world.open('/', { mobile: owner, hasTouch: true, viewport: { width: 360, height: 318 } })
  await openRoom(page)
  await page.getByRole('tab', { name: 'گروه‌های من' }).click()
  await page.getByRole('button', { name: 'ساختن گروه' }).click()
  const sheet = page.getByRole('dialog', { name: 'گروه مطالعهٔ تازه' })
  await sheet.getByLabel('اسم گروه').fill('زیستی‌ها')
  await readFirst(page)
  const fingers = await fingersOn(page)
  const [high, low] = [
    { x: 20, y: 90 },
    { x: 20, y: 300 },
  ]
  const canPress = () =>
    sheet.getByRole('button', { name: 'بساز' }).evaluate(button => {
      const { x, y, width, height } = button.getBoundingClientRect()
      return button.contains(document.elementFromPoint(x + width / 2, y + height / 2))
    })
  await fingers.drag(low, high)
  await expect.poll(canPress).toBe(true)
  await fingers.drag(high, low)
  await expect.poll(canPress).toBe(false)
  await readFirst(page)
  expect(await sheet.isVisible()).toBe(true)
  await fingers.drag(high, low)
  await sheet.waitFor({ state: 'detached' })
})

test("a phone sends the invitation through Android's share sheet", async () => {
  const member = '09120000013'
  await beginQuietly(control, member)
  const { shell, page } = await world.openPhone(member)
  await openRoom(page)
  await page.getByRole('tab', { name: 'گروه‌های من' }).click()
  await page.getByRole('button', { name: 'دعوت دوست به گروه' }).click()
  await expect
    .poll(() => shell.calls.find(({ method }) => method === 'share')?.options, { timeout: 15_000 })
    .toMatchObject({
      url: expect.stringMatching(/\?group=[A-Z2-9]{8}$/),
      text: expect.stringMatching(/کد گروه: [A-Z2-9]{4} [A-Z2-9]{4}$/),
    })
})

test('the challenge opens from home, and an answer whose reply is lost counts', async () => {
  await beginQuietly(control, owner)
  const page = await world.open('/', { mobile: owner })
  await waitForApp(page)
  await vi.waitFor(
    async () => expect(await control.readLog({ path: '/api/v1/study/challenge' })).not.toEqual([]),
    20_000,
  )
  await control.advanceClock(10)
  await page.getByRole('region', { name: 'امروز' }).getByText('تا ۵۰ آفرین').click({ timeout: 40_000 })
  // The clock runs from a start whose reply is lost, so the questions have to come all the same.
  await control.addFault({ path: '/api/v1/study/challenge/start', cut: 'after', times: 1 })
  await readFirst(page)
  await page.getByRole('button', { name: 'شروع چالش' }).click()

  const play = page.locator('div[aria-busy]').filter({ has: page.getByRole('timer') })
  /** The right answer is marked before the next thing takes its place. That is soon, so both are read at once. */
  const isGraded = () =>
    page.waitForFunction(
      () => document.querySelector('[aria-busy] [data-state=ok]') && !document.body.textContent!.includes('جای تو'),
    )
  for (const place of ['۱', '۲', '۳', '۴', '۵']) {
    await play.getByText(`سؤال ${place} از ۵`).waitFor()
    if (place === '۵') await control.addFault({ path: '/api/v1/study/challenge/answers', cut: 'after', times: 1 })
    await readFirst(page)
    await play.getByRole('button').first().click()
    await isGraded()
  }
  await page.getByText('جای تو').waitFor()
  await page.getByRole('region', { name: 'جدول چالش امروز' }).getByText('تو', { exact: true }).waitFor()
  const ask = page.getByRole('dialog').filter({ hasText: 'فردا یه چالش تازه هم منتظرته' })
  await ask.getByRole('button', { name: 'الان نه' }).click()
  await ask.waitFor({ state: 'detached' })
  await page.getByRole('button', { name: 'از dazo بپرس چرا' }).first().click()
  const question = page.getByLabel('سؤالت', { exact: true })
  await expect.poll(() => question.inputValue(), { timeout: 15_000 }).toContain('تو چالش امروز اتاق این سؤال بود')
})
