import type { BrowserContextOptions, Locator, Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { catalog } from '../server/library/catalog'
import { foldDigits } from '../src/core/format/foldDigits'
import { toPersianDigits } from '../src/core/format/persian'
import { addDays } from '../src/study/data/days/calendar'
import { beginQuietly } from './support/beginQuietly'
import { openWorld, waitForWorker } from './support/world'

const world = await openWorld()
const { control } = world
const mobile = '09120000012'
const patience = { timeout: 40_000 }

const saturday = '2027-02-06'
const morningOf = (offset: number) => new Date(`${addDays(saturday, offset)}T10:00:00+03:30`)

/** Without the tutor's counsel the student plans alone. */
const flags = { exam_prep: true, zerivu_modes: false }

const splashEnds = (page: Page) => page.locator('.study-splash').waitFor({ state: 'detached', timeout: 30_000 })

async function openPlanner(more = {}, options: BrowserContextOptions = {}) {
  await beginQuietly(control, mobile, { flags, ...more })
  await control.setClock(morningOf(0).getTime())
  const context = await world.newContext(options)
  await context.clock.install({ time: morningOf(0) })
  const page = await context.newPage()
  await world.signIn(page, mobile)
  await page.goto('/#/study/tasks')
  await splashEnds(page)
  return page
}

/** Playwright would scroll a button out from under the tab bar sideways too, and so turn the pager to another day. */
async function press(place: Page | Locator, name: string | RegExp) {
  const button = place.getByRole('button', { name, exact: true })
  await button.evaluate(element => element.scrollIntoView({ block: 'center' }))
  await button.click()
}

const sheet = (page: Page, name: string) => page.getByRole('dialog', { name, exact: true })
const reads = (place: Page | Locator, text: string) => place.getByText(text, { exact: true }).first().waitFor(patience)

/** Returns the pieces of the plan that is shown, by day. */
async function readPlan(plan: Locator) {
  const days = plan.getByRole('region')
  await days.first().waitFor()
  return days.evaluateAll(all =>
    all.map(day => [
      day.getAttribute('aria-label'),
      ...[...day.querySelectorAll('li > span:nth-child(2)')].map(piece => piece.textContent),
    ]),
  )
}

const percentOf = (pages: number) => toPersianDigits(Math.round((100 * pages) / 28))

/** The sitting's budget has 28 pages. They are counted anew each time, because the last ones may still be on their way. */
async function covers(page: Page, countPages: () => Promise<number>) {
  const exam = page.getByRole('button', { name: / درصد خوندی$/ })
  const showsCount = async () =>
    (await exam.getAttribute('aria-label'))!.endsWith(`، ${percentOf(await countPages())} درصد خوندی`)
  await expect.poll(showsCount, patience).toBe(true)
}

/** Returns the pages of the biology book's file that the server counts as read. */
const readPages = (page: Page): Promise<number[]> =>
  page.evaluate(async () => {
    const { books } = await (await fetch('/api/v1/study/reading')).json()
    const book = books.find((other: { book_ref: string }) => other.book_ref === 'bio-11')
    return Object.keys(book?.volumes['bio-11-pdf'] ?? {}).map(Number)
  })

const countExams = (page: Page): Promise<number> =>
  page.evaluate(async () => (await (await fetch('/api/v1/exams/mine')).json()).exams.length)

async function goOnTo(page: Page, offset: number) {
  await control.setClock(morningOf(offset).getTime())
  await page.context().clock.setSystemTime(morningOf(offset))
  await page.reload()
  await splashEnds(page)
}

const range = (from: number, to: number) => Array.from({ length: to - from + 1 }, (_, index) => from + index)

const pagesOf = (subject: string) => (piece: string | null) => {
  const [, from, to] = new RegExp(`^${subject}: ص (\\d+) تا (\\d+)`).exec(foldDigits(piece ?? '')) ?? []
  return from ? range(Number(from), Number(to)) : []
}

test('the pages of a followed exam are planned, ticked off and read, and two missed days are planned anew', {
  timeout: 300_000,
}, async () => {
  const page = await openPlanner()
  await press(page, /^آزمون آزمایشی داری/)
  await press(page, /^سپیدار/)
  await press(page, /پیشروی.*یازدهم تجربی/)
  await press(page, '۷۰٪')
  await press(page, 'اضافه کن به آزمون‌هام')
  await reads(page, '۲۸ صفحه مونده')

  await press(page, 'برنامهٔ این آزمون رو بچین')
  const planSheet = sheet(page, 'برنامهٔ این آزمون')
  const plan = await readPlan(planSheet)
  expect(plan.map(([day]) => day)).toEqual(['امروز', 'فردا', 'دوشنبه', 'سه‌شنبه', 'چهارشنبه'])
  await press(planSheet, 'همه رو بنویس تو برنامه (۸ کار)')
  await planSheet.waitFor({ state: 'detached' })
  await reads(page, 'برنامهٔ این آزمون آماده‌ست')

  // Today's piece has five of the 28 pages.
  await press(page, 'برگشت به برنامهٔ روز')
  await press(page.getByRole('region', { name: 'بودجهٔ آزمون سپیدار' }), 'انجام شد')
  await covers(page, async () => 5)

  // The reader counts the pages on which the student stays. The book's printed page 23 is the file's 27th.
  await page.goto('/#/book/bio-11/read?p=27')
  await page.locator('[data-page] canvas:not([width="0"])').first().waitFor({ timeout: 60_000 })
  await expect.poll(() => readPages(page), patience).toContain(27)
  await page.goBack()
  await page.goto('/#/study/tasks')
  await covers(page, async () => 5 + (await readPages(page)).length)
  expect(Math.min(...(await readPages(page)))).toBe(27)

  await goOnTo(page, 2)
  await press(page, /سپیدار، مرحلهٔ ۲/)
  await press(page, 'برنامه رو ببین و عوضش کن')
  await press(planSheet, 'از نو بچین')
  await press(planSheet, /^جایگزین کن/)
  await planSheet.waitFor({ state: 'detached' })
  await press(page, 'برنامه رو ببین و عوضش کن')
  const newPlan = await readPlan(planSheet)
  // Only what was done stays on the missed days, and no page is planned twice or after the eve of the exam.
  expect(newPlan.map(([day]) => day)).toEqual(['شنبه', 'امروز', 'فردا'])
  const planned = newPlan.flatMap(([, ...pieces]) => pieces.flatMap(pagesOf('زیست')))
  expect(planned.sort((a, b) => a - b)).toEqual(range(18, 31))
})

test('an own exam is entered and changed, and shows at once without a network', { timeout: 300_000 }, async () => {
  const page = await openPlanner({}, { serviceWorkers: 'allow' })
  await press(page, /^آزمون آزمایشی داری/)
  await press(page, /^امتحان خودم/)
  const editor = sheet(page, 'امتحان خودم')
  await editor.getByLabel('اسم امتحان').fill('امتحان زیست')
  await press(editor, 'از کتابخونه')
  await press(sheet(page, 'کتاب این امتحان'), /^زیست یازدهم/)
  await editor.getByRole('textbox', { name: 'از صفحه' }).fill('30')
  await editor.getByRole('textbox', { name: 'تا صفحه' }).fill('20')
  await press(editor, 'اضافه کن به آزمون‌هام')
  await reads(editor, 'صفحه‌ها رو درست بنویس (از کوچیک به بزرگ)')
  await editor.getByRole('textbox', { name: 'تا صفحه' }).fill('۳۹')
  await press(editor, /عوض کردن$/)
  await press(sheet(page, 'روز امتحان'), '۲۵')
  await press(editor, 'اضافه کن به آزمون‌هام')
  await reads(page, '۱۰ صفحه مونده')
  await reads(page, '۸ روز مونده')

  await press(page, 'ویرایش انتخاب‌ها و هدف، یا حذف این آزمون')
  const change = sheet(page, 'ویرایش امتحان')
  await press(change, '۹۰٪')
  await press(change, 'ذخیرهٔ تغییرات')
  await reads(page, 'هدفت ۹۰٪')

  // Two days later there is still no network, so the device itself has to count the days down.
  await waitForWorker(page)
  await page.context().setOffline(true)
  await goOnTo(page, 2)
  await page.getByRole('button', { name: /امتحان زیست، ۶ روز مونده/ }).waitFor(patience)
})

test('a half-written own exam survives Back, and is not made twice when the answer to its save is lost', async () => {
  const page = await openPlanner()
  const editor = sheet(page, 'امتحان خودم')
  const title = editor.getByLabel('اسم امتحان')
  async function openForm() {
    await press(page, /^آزمون آزمایشی داری/)
    await press(page, /^امتحان خودم/)
  }
  await openForm()
  await title.fill('نهایی‌های خرداد')
  await press(editor, 'کتاب یا درس دیگه')
  await editor.getByLabel('اسم کتاب یا درس').fill('انشا')
  await page.goBack()
  await editor.waitFor({ state: 'detached' })
  await openForm()
  expect(await title.inputValue()).toBe('نهایی‌های خرداد')
  expect(await editor.getByLabel('اسم کتاب یا درس').inputValue()).toBe('انشا')

  // The next page can't see either that the exam has been stored.
  await control.addFault({ path: '/api/v1/exams/mine', cut: 'before' })
  await control.addFault({ path: '/api/v1/exams/custom', method: 'POST', cut: 'after', times: 1 })
  await press(editor, 'اضافه کن به آزمون‌هام')
  await reads(editor, 'نشد؛ اینترنت رو چک کن و دوباره بزن.')
  await page.reload()
  await splashEnds(page)
  await openForm()
  await control.clearFaults()
  await press(editor, 'اضافه کن به آزمون‌هام')
  await editor.waitFor({ state: 'detached' })
  expect(await countExams(page)).toBe(1)
})

test('an exam that the tutor proposes is not made twice when the answer to its save is lost', async () => {
  const biology = catalog.find(({ slug }) => slug === 'bio-11')!.id
  const page = await openPlanner({ zerivu: { book_id: biology }, economy: { free: 60, reserve: 0 } })
  const sections = [{ subject: 'زیست', whole_book: true, ranges: [], units: [] }]
  const sittings = [{ day: addDays(saturday, 9), title: '', sections }]
  const data = { title: 'امتحان زیست', kind: 'school', target_percent: null, sittings }
  const chunks = [{ type: 'start', messageId: 'answer' }, { type: 'data-examDraft', data }, { type: 'finish' }]
  await control.scriptAnswer({ chunks })
  await page.goto('/#/ai')
  await page.getByRole('textbox', { name: 'سؤالت' }).fill('امتحان زیست دارم')
  await press(page, 'فرستادن')

  const proposal = page.getByRole('region', { name: 'پیشنهاد امتحان' })
  await control.addFault({ path: '/api/v1/exams/custom', method: 'POST', cut: 'after', times: 1 })
  await press(proposal, 'ذخیره')
  await reads(proposal, 'نشد؛ اینترنت رو چک کن و دوباره بزن.')
  await page.reload()
  await splashEnds(page)
  await press(proposal, 'ذخیره')
  await reads(proposal, 'تو آزمون‌هات ثبت شد')
  expect(await countExams(page)).toBe(1)
})
