import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import type { Page, Request } from 'playwright-core'
import { expect, onTestFinished, test } from 'vitest'
import { beginQuietly } from './support/beginQuietly'
import { openWorld } from './support/world'

const world = await openWorld()
const { control } = world
const mobile = '09120000012'
const patience = { timeout: 10_000 }

const locked = 'bio-11-handout-1'
const resourcePath = (action: string) => `/api/v1/library/resources/${locked}/${action}`
const inReader = /#\/book\/bio-11\/read\?r=bio-11-handout-1/
const tokensPath = '/api/v1/me/handout-ai/tokens'

const press = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).click()
const reads = (page: Page, text: string) => page.getByText(text, { exact: true }).first().waitFor()
const sheetOf = (page: Page) => page.getByRole('dialog').filter({ hasText: 'جزوهٔ تعاملی' })
const started = (page: Page) => page.locator('.study-splash').waitFor({ state: 'detached', timeout: 30_000 })

async function open(address: string, state: Parameters<typeof beginQuietly>[2] = {}) {
  await beginQuietly(control, mobile, { economy: { free: 12, reserve: 0, gifts: [] }, ...state })
  const page = await world.open(address, { mobile })
  await started(page)
  return page
}

test('with too little the student is led to the wallet; with enough the handout is theirs and opens', async () => {
  const page = await open(`/#/handout/${locked}`)
  await press(page, 'باز کردن با ۳۰ ولمور')
  await reads(page, 'این جزوه ۳۰ ولمور می‌خواد؛ الان ۱۲ داری.')
  await press(page, 'گرفتن ولمور')
  const wallet = page.locator('[data-coach="wallet.velmor.sheet"]')
  await wallet.waitFor()
  await page.goBack()
  await wallet.waitFor({ state: 'hidden' })

  await control.changeAccount(mobile, { economy: { reserve: 100 } })
  await press(page, 'جزوه‌های بیشتر')
  // A click on a tile that is still entering is retried with scrolls that move the pager to another tab.
  await page.getByRole('button', { name: 'زبان یاخته‌ها' }).press('Enter')
  await press(page, 'باز کردن با ۳۰ ولمور')
  await reads(page, 'مال تو شد، برای همیشه.')

  await control.addFault({ path: resourcePath('file'), status: 503 })
  await press(page, 'باز کن و بخون')
  await sheetOf(page).getByRole('alert').waitFor()
  await control.clearFaults()
  await press(page, 'باز کن و بخون')
  await page.waitForURL(inReader)

  // From now on it opens from the device without its sheet, also out of its book's preview.
  await page.goBack()
  await page.locator('[data-page-key*="reader:"]').waitFor({ state: 'hidden' })
  await page.getByRole('searchbox').fill('زیست یازدهم')
  await page.getByRole('button', { name: 'دیدن زیست‌شناسی یازدهم' }).press('Enter')
  await page.getByRole('dialog').getByRole('button', { name: 'زبان یاخته‌ها' }).press('Enter')
  await page.getByRole('dialog', { name: 'زیست‌شناسی یازدهم' }).waitFor({ state: 'detached' })
  await page.waitForURL(inReader)
  await page.goBack()
  await page.waitForURL(/#\/library$/)
  expect((await control.readLog({ path: resourcePath('file') })).length).toBe(2)
})

test('a code opens a handout only when the server says so', async () => {
  const page = await open(`/#/handout/${locked}?code=asab-0000`)
  await press(page, 'دریافت رایگان جزوه')
  await sheetOf(page).getByRole('alert').waitFor()

  await control.addFault({
    path: resourcePath('redeem'),
    status: 200,
    body: { status: 'velmor_out', needed: 30 },
    times: 1,
  })
  await page.getByRole('textbox', { name: 'کد هدیه' }).fill('asab-۷k۲m')
  await page.keyboard.press('Enter')
  await reads(page, 'ولمور کمه')
  expect(await page.getByText('زبان یاخته‌ها در یک نشست').and(page.locator('button *')).count()).toBe(0)

  await press(page, 'دریافت رایگان جزوه')
  await reads(page, 'مال تو شد، برای همیشه.')
  await press(page, 'بستن')
  await page.getByRole('button', { name: 'زبان یاخته‌ها' }).waitFor()
})

test('a handout waits in its sheet for its download, which ends when the sheet is closed', async () => {
  const page = await open('/#/library', { library: { unlocked: [locked], stall_after: 100 } })
  const isDownload = (request: Request) => request.url().endsWith(resourcePath('file'))
  const begun = page.waitForRequest(isDownload)
  await page.getByRole('button', { name: 'زبان یاخته‌ها' }).click()
  await page.getByRole('button', { name: 'در حال دریافت، ٪' }).waitFor()
  // The button says so a moment before the request is on its way.
  await begun
  const cancelled = page.waitForEvent('requestfailed', isDownload)
  await page.goBack()
  await cancelled
  await sheetOf(page).waitFor({ state: 'detached' })
  expect(page.url()).toMatch(/#\/library$/)
})

test('a link that failed is tried again with its code, and one to nowhere leads to the other handouts', async () => {
  const page = await open('/#/handout/gone')
  await press(page, 'دیدن جزوه‌ها')
  await reads(page, 'جزوهٔ تعاملی چیه؟')
  // Followed in a book, the link closes the book's screens. They must not take its sheet with them.
  await page.goto('/#/book/bio-11/chapters')
  await page.getByRole('heading', { name: 'فصل‌ها و گفتارها' }).waitFor()
  await page.goto('/#/handout/gone')
  await press(page, 'دیدن جزوه‌ها')

  await page.route('**/api/v1/library/handouts', route => route.abort())
  await page.goto('about:blank')
  await page.goto(`/#/handout/${locked}?code=asab-7k2m`)
  await page.getByText('جزوه بالا نیومد').waitFor({ timeout: 30_000 })
  await page.unrouteAll()
  await press(page, 'دوباره امتحان کن')
  await reads(page, 'ASAB-7K2M')
})

/** Plays an editor: it opens the connect page from `page`, and keeps the messages that it gets. */
async function connectFrom(page: Page, label: string) {
  const opened = page.waitForEvent('popup')
  await page.evaluate(
    address => {
      const received: unknown[] = []
      Object.assign(window, { received })
      window.addEventListener('message', event => received.push(event.data))
      window.open(address)
    },
    `${world.origin}/jozve/connect?jozve&label=${encodeURIComponent(label)}`,
  )
  const popup = await opened
  await started(popup)
  return {
    popup,
    received: () => page.evaluate(() => (window as unknown as { received: { token: string }[] }).received),
  }
}

async function connect(popup: Page) {
  const closed = popup.waitForEvent('close')
  await press(popup, 'وصل کن')
  await closed
}

test('the key goes to the editor’s origin and to no other, and is stored nowhere', async () => {
  const page = await open('/manifest.json')
  const editor = await connectFrom(page, 'nerves')
  await connect(editor.popup)
  await expect
    .poll(editor.received, patience)
    .toEqual([{ type: 'velmor:jozve-key', token: expect.any(String), name: 'نگار', expiresAt: expect.any(String) }])
  const [message] = await editor.received()
  expect(JSON.stringify(await page.context().storageState({ indexedDB: true }))).not.toContain(message!.token)

  const site = createServer((_, response) => response.end('another site'))
  await new Promise<void>(listening => site.listen(0, listening))
  onTestFinished(() => void site.close())
  await page.goto(`http://app.localhost:${(site.address() as AddressInfo).port}`)
  const stranger = await connectFrom(page, 'bait')
  await connect(stranger.popup)
  expect(await stranger.received()).toEqual([])
})

test('the label survives sign-in, a key without an editor shows once, and a failed disconnect is not hidden', async () => {
  await beginQuietly(control, mobile)
  const page = await world.open('/jozve/connect?label=%20nerve%0A%20cells')
  await page.waitForURL(/\/auth\/mobile/, { timeout: 30_000 })
  await world.signIn(page, mobile)
  await page.goto('/jozve/connect')
  await started(page)
  await press(page, 'وصل کن')
  await reads(page, 'این کلید را در جزوه بچسبان')
  await page.reload()
  await started(page)
  const row = page.getByRole('listitem').filter({ hasText: 'nerve cells' })
  await row.waitFor()
  expect(await page.locator('code').count()).toBe(0)

  let failures = 0
  await page.route(`**${tokensPath}{,/*}`, route => route.abort().then(() => failures++))
  await press(page, 'قطع')
  await reads(page, 'قطع نشد')
  // The revocation, the reload and its retry have all failed.
  await expect.poll(() => failures, patience).toBeGreaterThanOrEqual(3)
  expect(await row.count()).toBe(1)
  await page.unrouteAll()
  await press(page, 'قطع')
  await row.waitFor({ state: 'detached' })
})
