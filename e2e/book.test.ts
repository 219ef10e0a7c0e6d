/*
 * Tests a book's page in a browser: downloading its volumes, opening the reader, logging pages,
 * uploading handouts, writing notes and handing files over in the Android app. The tests share one
 * world and one student, and prepare the account before the page opens. They steer the server
 * through `control`, with faults and library settings, and single requests through Playwright
 * routes. What the page says is checked against the server's log or its stored reading where the
 * text alone would not prove the result.
 */
import path from 'node:path'
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { beginQuietly } from './support/beginQuietly'
import { readFirst } from './support/readFirst'
import { reload } from './support/reload'
import { openWorld } from './support/world'

const world = await openWorld()
const { control } = world
const mobile = '09120000012'
const patience = { timeout: 10_000 }

/**
 * The path starts from this file's folder, so the tests find the pictures from whichever directory
 * they are run.
 */
const picture = (name: string) => path.resolve(import.meta.dirname, '../server/library/files', name)
const filePath = (resourceId: string) => `/api/v1/library/resources/${resourceId}/file`

const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name, exact: true })
const press = (page: Page, name: string | RegExp) => button(page, name).click()
/**
 * The same text can also stand in hidden elements, so the wait is for the first visible match.
 */
const reads = (page: Page, text: string | RegExp) =>
  page.getByText(text, { exact: true }).filter({ visible: true }).first().waitFor()
const sheetCloses = (page: Page) => page.getByRole('dialog').waitFor({ state: 'detached' })
const started = (page: Page) => page.locator('.study-splash').waitFor({ state: 'detached', timeout: 30_000 })

/** The server can be made to leave the calls of one path without an answer. */
async function openBook(route: string, unanswered?: string) {
  await beginQuietly(control, mobile)
  // A minute is longer than any wait in these tests, so to them the call stays unanswered. The
  // fault must be set before the page opens, or the first request would escape it.
  if (unanswered) await control.addFault({ path: unanswered, delay: 60_000 })
  const page = await world.open(`/#/book/${route}`, { mobile })
  await started(page)
  return page
}

test('a book of two volumes shows its download, goes on after a cut line, and then opens without a network', async () => {
  const page = await openBook('phys-11')
  // The stalled download leaves time to see the progress and to cancel it.
  await control.changeAccount(mobile, { library: { stall_after: 40_000 } })
  await press(page, /^شروع خواندن/)
  // The pattern takes 1 to 99 percent but not 0, so a part of the book must already have arrived.
  await reads(page, /^آماده‌سازی کتاب، ٪[۱-۹][۰-۹]?$/)
  await press(page, 'لغو دانلود')

  await control.changeAccount(mobile, { library: { stall_after: null } })
  // Only the second volume fails. The first one arrives whole and must be kept, which the sheet
  // confirms with one of two volumes on the device.
  await control.addFault({ path: filePath('phys-11-2-pdf'), cut: 'before' })
  await press(page, /^شروع خواندن/)
  await reads(page, 'دریافت فایل کامل نشد؛ دوباره امتحان کن.')
  expect(page.url()).not.toContain('/read')

  await control.clearFaults()
  await press(page, 'فایل کتاب')
  await reads(page, '۱ از ۲ جلد روی این دستگاه')
  await press(page, /^دانلود جلدهای باقی‌مانده/)
  await reads(page, 'روی این دستگاه ذخیره است')
  // One request was cancelled and one arrived. Going on did not fetch the first volume again.
  expect(await control.readLog({ path: filePath('phys-11-1-pdf') })).toHaveLength(2)
  await press(page, 'بستن')
  await sheetCloses(page)
  // The message about the failed download must not outlive the repaired one.
  expect(await page.getByRole('alert').count()).toBe(0)

  // Only API calls are refused. The app itself can still load, but its data and the volume have to
  // come from the device.
  await page.route('**/api/**', route => route.abort())
  await reload(page)
  await started(page)
  await reads(page, 'آفلاین')
  await press(page, /جلد دو/)
  await page.waitForURL(/\/read\?r=phys-11-2-pdf/)
  // A canvas of width 0 has nothing drawn on it yet, so the wait is for a page that has been given
  // a size.
  await page.locator('[data-page] canvas:not([width="0"])').first().waitFor({ timeout: 30_000 })
})

test('a chapter opens the reader on its own volume, once all volumes are there', async () => {
  const page = await openBook('sky-9/chapters')
  await press(page, /^مهمان‌های گذری/)
  await press(page, 'خواندن فصل از صفحهٔ ۳')
  // The button names printed page 3, while the address holds PDF page 5, two further on.
  await page.waitForURL(/\/read\?r=sky-9-2-pdf&p=5$/)
  // The third volume is not the one being opened, yet it has been fetched: the reader waits for
  // the whole book.
  expect(await control.readLog({ path: filePath('sky-9-3-pdf') })).toHaveLength(1)
})

test('a reading is logged in printed pages, reaches the server, and can be taken back', async () => {
  const page = await openBook('sky-9/progress')
  const firstChapter = button(page, /زمین می‌چرخد/)
  // Gives the volume's pages with their number of rounds, or undefined as long as the server has
  // no reading for this book.
  const readOnServer = () =>
    page.evaluate(async () => {
      const { books } = await (await fetch('/api/v1/study/reading')).json()
      return books.find((book: { book_ref: string }) => book.book_ref === 'sky-9')?.volumes['sky-9-1-pdf']
    })

  await press(page, 'ثبت خواندن')
  await page.getByRole('checkbox', { name: 'کل جلد یک، فصل ۱' }).click()
  await reads(page, '۳ گفتار، ۳ صفحه')
  await press(page, 'خوندم')
  await reads(page, '۱ فصل کامل دوره شده')
  await sheetCloses(page)

  // The second goftar shares its first page with the first, which stays read.
  await firstChapter.click()
  // Choosing a goftar in round 1 and saving takes its reading back, which leaves two of the
  // chapter's three.
  await press(page, 'دور ۱')
  await press(page, /طلوع از شرق/)
  await press(page, 'ثبت')
  await reads(page, '۲/۳')
  await sheetCloses(page)

  // Printed page 5 is PDF page 7.
  await press(page, /فصل ۲ — ماه/)
  await page.getByRole('tab', { name: 'بازهٔ صفحه' }).click()
  // Both ends get the same page, so the range is a single page. Enter follows each value to
  // confirm it.
  for (const name of ['تا صفحهٔ', 'از صفحهٔ']) {
    await page.getByRole('textbox', { name }).fill('۵')
    await page.keyboard.press('Enter')
  }
  await reads(page, 'صفحهٔ ۵، جلد یک، فصل ۲، دور ۱')
  await press(page, 'خوندم')
  // The keys are PDF pages and the values are rounds. Chapter one brought pages 3, 4 and 5. Taking
  // back the second goftar removed 4 but not 3, which the first one shares, and the range added 7.
  await expect.poll(readOnServer, patience).toEqual({ 3: 1, 5: 1, 7: 1 })
})

test('two photos become one PDF, which is filed under its chapter although its sheet was closed', async () => {
  const page = await openBook('bio-11')
  await press(page, 'آپلود کن')
  await page.getByLabel('از گالری').setInputFiles([picture('bio-11-eye.webp'), picture('bio-11-720.webp')])
  await reads(page, '۲ عکس، یک PDF می‌شود')
  await press(page, 'فصل ۲')

  const upload = '/api/v1/library/books/bio-11/notes'
  // The sheet must show the server's own `detail`. The fault applies once, so the second try can
  // succeed.
  await control.addFault({ path: upload, status: 413, body: { detail: 'جا نیست.' }, times: 1 })
  await press(page, 'افزودن')
  await reads(page, 'جا نیست.')

  // A promise runs its function at once, so `letThrough` already resolves `held` when it is
  // called. Until then the route keeps the upload waiting, and the sheet can be closed in the
  // middle of it.
  let letThrough = () => {}
  const held = new Promise<void>(resolve => {
    letThrough = resolve
  })
  await page.route(`**${upload}`, route => held.then(() => route.continue()))
  await press(page, 'افزودن')
  await reads(page, /در حال آپلود$/)
  await press(page, 'بستن')
  await sheetCloses(page)
  letThrough()
  // Two photos have become two pages, under the chapter that was chosen before the first, refused
  // try.
  await reads(page, 'فصل ۲، ۲ صفحه')

  await press(page, 'حذف جزوه')
  // The deletion fails first. The sheet has to say so and stay open, because the same button is
  // pressed again once the route is gone.
  await page.route('**/library/resources/own-*', route => route.fulfill({ status: 500 }))
  await readFirst(page)
  await press(page, 'حذف شود')
  await reads(page, 'حذف نشد')
  await page.unroute('**/library/resources/own-*')
  await press(page, 'حذف شود')
  await reads(page, 'هنوز جزوه‌ای نگذاشته‌ای')

  // The page of a section is kept for a while, but the same action must still open the sheet again.
  await press(page, 'برگشت')
  await press(page, 'آپلود کن')
  // A file input is often hidden behind its label, so being in the document is enough here.
  await page.getByLabel('از گالری').waitFor({ state: 'attached' })
})

test("a chapter's shelf starts on that chapter, and a saved picture is shown from the device and released", async () => {
  // The catalogue has the files too, so nothing here waits for the book's own record.
  const page = await openBook('bio-11/chapters', '/api/v1/library/books/bio-11')
  await press(page, /^پنجره‌های حس/)
  await press(page, /^ویدیو/)
  await reads(page, '۰ از ۲ دیده شده')

  // A sound that never played doesn't count as seen.
  await control.addFault({ path: '/api/v1/library/resources/bio-11-tones/link', status: 503 })
  await press(page, 'پخش')
  await page.getByText(/^باز نشد/).waitFor()
  await press(page, 'بستن')
  await sheetCloses(page)

  const row = page.getByRole('article', { name: 'نقشهٔ چشم' })
  await row.getByRole('button', { name: 'دانلود برای آفلاین' }).click()
  await row.getByRole('button', { name: 'حذف نسخهٔ آفلاین' }).waitFor()
  await row.getByRole('button', { name: 'دیدن' }).click()
  const address = await page.getByRole('img', { name: 'نقشهٔ چشم' }).getAttribute('src')
  // Decoding fails once the blob address has been released. The random fragment makes each try a
  // new address, so that an image loaded before can't answer for it, and it still points to the
  // same blob.
  const isAlive = () =>
    page.evaluate(
      src =>
        Object.assign(new Image(), { src: `${src}#${Math.random()}` })
          .decode()
          .then(
            () => true,
            () => false,
          ),
      address,
    )
  expect([address?.startsWith('blob:'), await isAlive()]).toEqual([true, true])
  await press(page, 'بستن')
  // Closing the viewer must release the picture's memory, which may happen a moment later, hence
  // the poll.
  await expect.poll(isAlive, patience).toBe(false)

  await press(page, 'مانده‌ها')
  // Opening the picture counted as seeing it and the failed sound did not, so one of two is seen.
  // The list of what remains then leaves the picture out.
  await reads(page, '۱ از ۲ دیده شده')
  expect(await row.count()).toBe(0)
})

test('a note written from the book page is listed, and a locked handout leads to its sheet', async () => {
  const page = await openBook('bio-11')
  await press(page, 'بنویس')
  await page.getByPlaceholder('عنوان یادداشت').fill('سیناپس')
  await press(page, 'بستن یادداشت')
  await button(page, /^سیناپس\s*کل کتاب/).waitFor()
  await sheetCloses(page)

  await press(page, 'برگشت')
  await press(page, /^جزوه و خلاصه/)
  await press(page, 'زبان یاخته‌ها در یک نشست، ببین و باز کن')
  await page.getByRole('dialog').getByText('زبان یاخته‌ها در یک نشست').first().waitFor({ state: 'attached' })
})

test('the Android app uploads with its token and hands other files to the in-app browser', async () => {
  await beginQuietly(control, mobile)
  const { shell: android, page } = await world.openPhone(mobile)
  await page.goto('/#/book/bio-11')
  await started(page)

  await press(page, 'آپلود کن')
  // The file is made in memory, with a Persian name and text, so nothing has to lie on the disk.
  const file = { name: 'درس.html', mimeType: 'text/html', buffer: Buffer.from('<p>سلام</p>') }
  await page.getByLabel('PDF یا HTML').setInputFiles(file)
  await press(page, 'افزودن')
  await reads(page, 'صفحهٔ وب (HTML)')
  await sheetCloses(page)

  await press(page, 'برگشت')
  await press(page, /^جزوه و خلاصه/)
  await press(page, 'دریافت')
  // The shell records its calls in the test's process, so no page access is needed. Before the
  // first call to the browser this gives the string "null", which `toContain` can search, unlike
  // undefined.
  const opened = () => JSON.stringify(android.calls.find(call => call.plugin === 'Browser')?.options ?? null)
  await expect.poll(opened, patience).toContain('bio-11-sleep/content')
})
