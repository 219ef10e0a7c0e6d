import type { BrowserContextOptions, Locator, Page } from 'playwright-core'
import { beforeEach, expect, test } from 'vitest'
import type { StudyEvent } from '../server/study/studyEvent'
import { beginQuietly } from './support/beginQuietly'
import { fingersOn } from './support/fingers'
import { desktop, openWorld, waitForApp } from './support/world'

const world = await openWorld()
const { control } = world
const mobile = '09120000012'
const patience = { timeout: 30_000 }
const byTouch = { hasTouch: true, isMobile: true }

// In this book, page 7 of the file is printed page 3.
const thirdPage = '/#/book/bio-11/read?p=7'

beforeEach(() => beginQuietly(control, mobile))

async function openReader(address: string, options: BrowserContextOptions = byTouch) {
  const page = await world.open(address, { mobile, ...options })
  await waitForPages(page)
  return page
}

async function waitForPages(page: Page) {
  page.setDefaultTimeout(patience.timeout)
  await waitForApp(page)
  await page.locator('[data-page] canvas:not([width="0"])').first().waitFor()
}

const press = (page: Page, name: string | RegExp) => page.getByRole('button', { name, exact: true }).last().click()
const sheetCloses = (page: Page) => page.getByRole('dialog').waitFor({ state: 'hidden' })
const pageField = (page: Page) => page.getByRole('textbox', { name: 'شمارهٔ صفحه' })
const isOnPage = (page: Page, printed: string) =>
  expect.poll(() => pageField(page).inputValue(), patience).toBe(printed)
const sheetOf = (page: Page, filePage: number) => page.locator(`[data-page="${filePage}"]`)
const marksOn = (page: Page) => sheetOf(page, 7).locator('[data-marks] > [data-no-interaction]')

async function chooseTool(page: Page, name: string) {
  const more = page.locator('[data-coach="reader.more"]')
  if (await more.getAttribute('aria-pressed')) await more.click()
  await more.click()
  await press(page, name)
  await sheetCloses(page)
}

/** Turns shares of a page's width and height into a spot on the screen. */
async function spotsOn(sheet: Locator) {
  const box = (await sheet.boundingBox())!
  return (x: number, y: number) => ({ x: box.x + x * box.width, y: box.y + y * box.height })
}

/** Where each mark of the page lies, in percent of the page. */
const markPlaces = (page: Page) =>
  marksOn(page).evaluateAll(marks =>
    marks.map(mark => {
      const sheet = mark.closest('[data-page]')!.getBoundingClientRect()
      const { x, y, width } = mark.firstElementChild!.getBoundingClientRect()
      return [x - sheet.x, y - sheet.y, width].map(length => Math.round((100 * length) / sheet.width))
    }),
  )

async function sentMarks() {
  const calls = await control.readLog({ path: '/api/v1/study/sync' })
  const events = calls.flatMap(call => (call.body as { events: StudyEvent[] }).events)
  return events.filter(event => event.type === 'annotation.upsert').map(event => event.payload)
}

test('marks made by touch survive a killed page, lie on the same words on another device, and can be erased', async () => {
  const phone = await openReader(thirdPage)
  const fingers = await fingersOn(phone)
  await chooseTool(phone, 'هایلایت')
  const at = await spotsOn(sheetOf(phone, 7))
  // The page's text arrives a moment after its picture, and until then a drag marks nothing.
  await expect
    .poll(async () => {
      await fingers.drag(at(0.91, 0.17), at(0.3, 0.17))
      return marksOn(phone)
        .first()
        .waitFor({ state: 'attached', timeout: 3000 })
        .then(
          () => true,
          () => false,
        )
    }, patience)
    .toBe(true)
  await chooseTool(phone, 'قلم')
  await fingers.drag(at(0.2, 0.55), at(0.4, 0.6), at(0.6, 0.55))
  await marksOn(phone).nth(1).waitFor({ state: 'attached' })
  const places = await markPlaces(phone)

  const context = phone.context()
  await phone.close()
  const reopened = await context.newPage()
  await reopened.goto(thirdPage)
  await waitForPages(reopened)
  await expect.poll(() => markPlaces(reopened), patience).toEqual(places)
  await expect.poll(sentMarks, patience).toMatchObject([
    { kind: 'highlight', page: 7, color: 'amber', quote: expect.stringMatching(/^غشای نورون مثل دیواری است/) },
    { kind: 'ink', page: 7 },
  ])

  const laptop = await openReader(thirdPage, { viewport: desktop })
  await expect.poll(() => markPlaces(laptop), patience).toEqual(places)
  await chooseTool(laptop, 'پاک‌کن')
  const { x, y } = (await spotsOn(sheetOf(laptop, 7)))(0.6, 0.17)
  await laptop.mouse.click(x, y)
  await expect.poll(() => markPlaces(laptop), patience).toEqual(places.slice(1))
  await laptop.keyboard.press('Control+z')
  await expect.poll(() => marksOn(laptop).count(), patience).toBe(2)
}, 120_000)

test('text that is still being typed into a box is kept when its page scrolls away, and when the reader is left', async () => {
  const page = await openReader(thirdPage)
  await chooseTool(page, 'متن روی صفحه')
  await (await fingersOn(page)).tap((await spotsOn(sheetOf(page, 7)))(0.5, 0.5))
  await page.locator('[contenteditable="true"]:focus').waitFor()
  // With the keyboard open, a phone has no room for it beside the text.
  await page.getByRole('group', { name: 'تنظیمات متن روی صفحه' }).waitFor({ state: 'hidden' })
  await page.keyboard.insertText('مهم')
  const scrollBy = (top: number) => page.locator('[data-pages]').evaluate((pages, top) => pages.scrollBy({ top }), top)
  await scrollBy(6000)
  await sheetOf(page, 7).waitFor({ state: 'detached' })
  await scrollBy(-6000)
  await sheetOf(page, 7).getByText('مهم').waitFor()

  await chooseTool(page, 'متن روی صفحه')
  await (await fingersOn(page)).tap((await spotsOn(sheetOf(page, 7)))(0.5, 0.2))
  await page.locator('[contenteditable="true"]:focus').waitFor()
  await page.keyboard.insertText('دوباره بخوان')
  await press(page, 'بازگشت به صفحهٔ کتاب')
  await expect
    .poll(async () => (await sentMarks()).at(-1), patience)
    .toMatchObject({ kind: 'freetext', contents: 'دوباره بخوان' })
})

test('a half-drawn shape keeps its corners when two fingers zoom the page, and when the reader is left', async () => {
  const page = await openReader(thirdPage)
  const fingers = await fingersOn(page)
  await chooseTool(page, 'چندضلعی')
  const at = await spotsOn(sheetOf(page, 7))
  for (const corner of [at(0.2, 0.2), at(0.7, 0.2), at(0.7, 0.4)]) {
    await fingers.tap(corner)
    // Two taps that follow quickly would end the shape.
    await page.waitForTimeout(400)
  }
  const width = async () => (await sheetOf(page, 7).boundingBox())!.width
  const before = await width()
  await fingers.pinch(at(0.4, 0.3), 80, 140)
  await expect.poll(width, patience).toBeGreaterThan(1.2 * before)
  await press(page, 'بازگشت به صفحهٔ کتاب')
  await expect.poll(sentMarks, patience).toMatchObject([{ kind: 'polygon', page: 7 }])
})

test('a stroke that a call breaks off is kept, and so is a shape that is half drawn when the phone ends the app', async () => {
  const page = await openReader(thirdPage)
  const at = await spotsOn(sheetOf(page, 7))
  await chooseTool(page, 'قلم')
  const session = await page.context().newCDPSession(page)
  const touch = (type: 'touchStart' | 'touchMove' | 'touchCancel', ...touchPoints: { x: number; y: number }[]) =>
    session.send('Input.dispatchTouchEvent', { type, touchPoints })
  await touch('touchStart', at(0.2, 0.5))
  await touch('touchMove', at(0.6, 0.55))
  await touch('touchCancel')
  await expect.poll(() => marksOn(page).count(), patience).toBe(1)

  await chooseTool(page, 'چندضلعی')
  for (const corner of [at(0.2, 0.2), at(0.7, 0.2), at(0.7, 0.4)]) {
    await page.touchscreen.tap(corner.x, corner.y)
    await page.waitForTimeout(400)
  }
  const context = page.context()
  await page.close()
  const reopened = await context.newPage()
  await reopened.goto(thirdPage)
  await waitForPages(reopened)
  await expect.poll(() => marksOn(reopened).count(), patience).toBe(2)
})

test('a hand on the page draws nothing while a pen writes, and a thumb on a bar keeps no finger from writing', async () => {
  const page = await openReader(thirdPage)
  const at = await spotsOn(sheetOf(page, 7))
  await chooseTool(page, 'قلم')
  const session = await page.context().newCDPSession(page)
  const touch = (
    type: 'touchStart' | 'touchMove' | 'touchEnd',
    ...touchPoints: { x: number; y: number; id: number }[]
  ) => session.send('Input.dispatchTouchEvent', { type, touchPoints })
  const pen = (type: 'mousePressed' | 'mouseMoved' | 'mouseReleased', spot: { x: number; y: number }) =>
    session.send('Input.dispatchMouseEvent', { type, ...spot, button: 'left', buttons: 1, pointerType: 'pen' })
  const hand = { ...at(0.9, 0.6), id: 1 }
  await touch('touchStart', hand)
  await pen('mousePressed', at(0.6, 0.3))
  await pen('mouseMoved', at(0.5, 0.3))
  await touch('touchMove', { ...hand, y: hand.y + 3 })
  await pen('mouseMoved', at(0.3, 0.3))
  await pen('mouseReleased', at(0.3, 0.3))
  await touch('touchEnd')
  const widths = async () => (await markPlaces(page)).map(([, , width]) => width)
  await expect.poll(widths, patience).toEqual([31])

  // Later strokes belong to another word.
  await page.waitForTimeout(1100)
  const thumb = { x: 180, y: 20, id: 1 }
  const finger = { ...at(0.6, 0.5), id: 2 }
  await touch('touchStart', thumb)
  await touch('touchStart', thumb, finger)
  await touch('touchMove', thumb, { ...finger, ...at(0.3, 0.5) })
  await touch('touchEnd')
  await expect.poll(widths, patience).toEqual([31, 31])
})

test('without a tool, a thumb on a bar keeps no finger from scrolling, nor a pen two fingers from zooming', async () => {
  const page = await openReader(thirdPage)
  const at = await spotsOn(sheetOf(page, 7))
  const session = await page.context().newCDPSession(page)
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...touchPoints: { x: number; y: number }[]) =>
    session.send('Input.dispatchTouchEvent', { type, touchPoints })
  const place = async () => (await sheetOf(page, 7).boundingBox())!
  const before = await place()
  const thumb = { x: 180, y: 20 }
  await touch('touchStart', thumb)
  await touch('touchStart', thumb, at(0.5, 0.7))
  for (const y of [0.6, 0.5, 0.4]) await touch('touchMove', thumb, at(0.5, y))
  await touch('touchEnd')
  await expect.poll(async () => before.y - (await place()).y, patience).toBeGreaterThan(0.2 * before.height)

  const fingers = await fingersOn(page)
  await session.send('Input.dispatchMouseEvent', { type: 'mouseMoved', ...at(0.5, 0.5), pointerType: 'pen' })
  await fingers.pinch(at(0.5, 0.5), 80, 140)
  await expect.poll(async () => (await place()).width, patience).toBeGreaterThan(1.2 * before.width)
})

test('the student moves by printed numbers, search and bookmarks, stays there over a reload, and is offered the place later', async () => {
  const page = await openReader(thirdPage)
  await isOnPage(page, '۳')
  await press(page, 'نشانک‌گذاری صفحهٔ ۳')
  await pageField(page).fill('۲۰')
  await page.keyboard.press('Enter')
  await sheetOf(page, 24).waitFor()

  await press(page, 'جست‌وجو در کتاب')
  // The query has the Arabic yeh and kaf.
  await page.getByRole('searchbox').fill('\u0643اف\u0626\u064aن چه م\u064a \u0643ند')
  await press(page, /^صفحهٔ ۹ /)
  await sheetCloses(page)
  await isOnPage(page, '۹')

  // The address follows as soon as the student pauses.
  await page.waitForURL(/p=13$/)
  await page.reload()
  await waitForPages(page)
  await isOnPage(page, '۹')

  await press(page, 'فهرست و صفحه‌ها')
  await page.getByRole('tab', { name: 'صفحه‌ها' }).click()
  const farPage = page.getByRole('button', { name: 'صفحهٔ ۸۰' })
  await farPage.scrollIntoViewIfNeeded()
  await farPage.locator('canvas:not([width="0"])').waitFor()
  await page.getByRole('tab', { name: 'نشانک‌ها ۱' }).click()
  await press(page, /^گفتار ۱ .* صفحهٔ ۳$/)
  await sheetCloses(page)
  await isOnPage(page, '۳')

  // Opening the book on its first page twice must not have overwritten the place.
  for (const _ of [1, 2]) {
    await page.goto('about:blank')
    await page.goto('/#/book/bio-11/read')
    await page.getByText('ادامه از صفحهٔ ۳').waitFor({ state: 'attached' })
  }
}, 120_000)

test('a page under a sheet isn’t read, and one that has just marked itself isn’t counted again by the student’s tap', async () => {
  const page = await openReader('/#/book/bio-11/read?p=80')
  const mark = page.locator('[data-coach="reader.read"]')
  const { x, y, width, height } = (await mark.boundingBox())!
  await press(page, 'فهرست و صفحه‌ها')
  await page.waitForTimeout(5000)
  expect(await mark.textContent()).toBe('خوندم')
  await page.goBack()
  await sheetCloses(page)

  await mark.evaluate(
    (mark, [x, y]) =>
      new Promise<void>(resolve => {
        const changes = new MutationObserver(() => {
          changes.disconnect()
          const target = document.elementFromPoint(x, y)!
          const tap = { bubbles: true, detail: 1, clientX: x, clientY: y }
          target.dispatchEvent(new PointerEvent('pointerdown', tap))
          target.dispatchEvent(new MouseEvent('click', tap))
          resolve()
        })
        changes.observe(mark, { attributeFilter: ['aria-pressed'] })
      }),
    [x + width / 2, y + height / 2] as const,
  )
  await page.waitForTimeout(1000)
  await press(page, 'یک بار دیگه خوندم')
  await expect.poll(() => mark.textContent(), patience).toBe('۲')
})

test('on a wide window, pages pair from the right and the place is kept', async () => {
  const page = await openReader('/#/book/bio-11/read?p=47', { viewport: desktop })
  await press(page, 'بیشتر')
  await page.getByRole('menu').waitFor()
  await page.goBack()
  await page.getByRole('menu').waitFor({ state: 'detached' })
  await press(page, 'بیشتر')
  await page.getByRole('menuitem', { name: 'دو صفحه کنار هم، مثل کتاب' }).click()
  await expect
    .poll(async () => {
      const [right, left] = await Promise.all([46, 47].map(number => sheetOf(page, number).boundingBox()))
      return right!.x > left!.x && right!.y === left!.y && right!.y > 0 && right!.y < 200
    }, patience)
    .toBe(true)
  await page.keyboard.press('ArrowLeft')
  await isOnPage(page, '۴۴')
  const readPosition = () => JSON.parse(localStorage.getItem('study.reader.position.bio-11')!)
  await expect.poll(() => page.evaluate(readPosition), patience).toMatchObject({ page: 48, furthest: 48 })
})

test('Back ends the focus mode and puts the tool away before it leaves the book', async () => {
  const page = await openReader(thirdPage)
  const reader = page.locator('[data-tool]')
  const toolInHand = () => reader.getAttribute('data-tool')
  await chooseTool(page, 'قلم')
  const at = await spotsOn(sheetOf(page, 7))
  const [start, end] = [at(0.2, 0.3), at(0.6, 0.35)]
  await page.mouse.move(start.x, start.y)
  await page.mouse.down()
  await page.mouse.move(end.x, end.y, { steps: 8 })
  await page.goBack()
  await expect.poll(toolInHand, patience).toBe('read')
  await page.mouse.up()
  // The stroke that was being drawn is kept.
  await expect.poll(() => marksOn(page).count(), patience).toBe(1)

  await press(page, 'انتخاب')
  await press(page, 'بیشتر')
  await page.getByRole('menuitem', { name: 'مطالعهٔ بدون حواس‌پرتی' }).click()
  const exit = page.getByRole('button', { name: 'خروج از حالت متمرکز' })
  await exit.waitFor()
  await page.goBack()
  await exit.waitFor({ state: 'detached' })
  expect(await toolInHand()).toBe('select')
  await page.goBack()
  await expect.poll(toolInHand, patience).toBe('read')
  await page.goBack()
  await reader.waitFor({ state: 'detached' })
})

test('where several pages fit on the screen, turning skips none of them', async () => {
  const page = await openReader('/#/book/bio-11/read?p=24', { ...byTouch, viewport: { width: 360, height: 1800 } })
  for (const printed of ['۲۱', '۲۲', '۲۳', '۲۴']) {
    await press(page, 'صفحهٔ بعد')
    await isOnPage(page, printed)
  }
})

test('a part of a page is cut out at twice its size, and a note is pinned where the student taps', async () => {
  const page = await openReader(thirdPage)
  const fingers = await fingersOn(page)
  await press(page, 'برش')
  const at = await spotsOn(sheetOf(page, 7))
  await fingers.drag(at(0.25, 0.25), at(0.75, 0.5))
  const preview = page.getByRole('dialog', { name: 'برش صفحهٔ ۳' }).getByRole('img')
  // The page is 397 units wide.
  await expect
    .poll(() => preview.evaluate((image: HTMLImageElement) => image.naturalWidth), patience)
    .toBeCloseTo(397, -1)
  await press(page, 'بستن')
  await sheetCloses(page)

  await press(page, 'یادداشت')
  await fingers.tap(at(0.3, 0.4))
  await page.getByRole('textbox', { name: 'عنوان یادداشت' }).fill('پمپ')
  await press(page, 'بستن یادداشت')
  await sheetCloses(page)
  const pin = (await page.getByRole('button', { name: 'یادداشت ۱: پمپ' }).boundingBox())!
  expect(pin.x + pin.width / 2).toBeCloseTo(at(0.3, 0.4).x, -1)
})

/** Its check values fit no password. */
const lockedFile = `%PDF-1.4
1 0 obj << /Type /Catalog /Pages 2 0 R >> endobj
2 0 obj << /Type /Pages /Kids [3 0 R] /Count 1 >> endobj
3 0 obj << /Type /Page /Parent 2 0 R /MediaBox [0 0 200 100] >> endobj
4 0 obj << /Filter /Standard /V 1 /R 2 /P -4 /O <${'41'.repeat(32)}> /U <${'42'.repeat(32)}> >> endobj
trailer << /Root 1 0 R /Encrypt 4 0 R /ID [<00> <00>] >>`

const anyFile = '**/library/resources/*/file*'

test.each([
  ['a broken file', anyFile, 200, '%PDF-1.7 and nothing more', 'فایل PDF در دسترس نیست یا سالم نیست.'],
  ['a file with a password', anyFile, 200, lockedFile, /^این فایل رمز دارد/],
  ['a missing engine', '**/pdfium/pdfium.bin', 404, '', 'این صفحه باز نشد؛ دوباره امتحان کن.'],
])('%s ends in a failure that the student can read', async (_, address, status, body, message) => {
  const context = await world.newContext()
  await context.route(address, route => route.fulfill({ status, body }))
  const page = await context.newPage()
  await world.signIn(page, mobile)
  await page.goto(thirdPage)
  await page.getByText(message).waitFor(patience)
})
