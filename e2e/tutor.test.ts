import type { BrowserContext, BrowserContextOptions, Locator, Page } from 'playwright-core'
import { beforeEach, expect, test } from 'vitest'
import type { ChatRequestBody } from '@/zerivu/chat/session/requestBody'
import { catalog } from '../server/library/catalog'
import { beginQuietly } from './support/beginQuietly'
import { hold } from './support/hold'
import { readFirst } from './support/readFirst'
import { desktop, openWorld, waitForApp } from './support/world'

const world = await openWorld({ reducedMotion: 'reduce' })
const { control } = world
const mobile = '09120000012'
const patience = { timeout: 30_000 }
const chat = '/api/v1/chat'
const biology = catalog.find(({ slug }) => slug === 'bio-11')!.id

beforeEach(() => beginQuietly(control, mobile, { zerivu: { book_id: biology }, economy: { free: 30, reserve: 0 } }))

async function openApp(address: string, options: BrowserContextOptions = {}) {
  // With the permission, closing the tutor doesn't lead to the sheet that asks for it.
  const page = await world.open(address, { mobile, permissions: ['notifications'], ...options })
  page.setDefaultTimeout(patience.timeout)
  await waitForApp(page)
  return page
}

async function openTutor(address = '/#/ai') {
  const page = await openApp(address)
  await tutorOf(page).waitFor()
  return page
}

const tutorOf = (page: Page) => page.getByRole('dialog', { name: 'dazo', exact: true })
const logOf = (page: Page) => page.getByRole('log')
const field = (page: Page) => page.getByRole('textbox', { name: 'سؤالت' })
const press = (page: Page, name: string | RegExp) => page.getByRole('button', { name, exact: true }).last().click()

async function ask(page: Page, question: string) {
  await field(page).fill(question)
  await press(page, 'فرستادن')
}

const photo = {
  name: 'tamrin.png',
  mimeType: 'image/png',
  buffer: Buffer.from(
    'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg==',
    'base64',
  ),
}

async function addPhoto(page: Page) {
  await page.locator('input[accept^="image/jpeg"]').first().setInputFiles(photo)
  await removePhoto(page).last().waitFor()
}
const removePhoto = (page: Page) => page.getByRole('button', { name: 'حذف عکس' })

/** Ends the page as a phone does that needs the memory: without a last word. */
async function kill(page: Page) {
  const gone = page.waitForEvent('crash')
  const browser = await page.context().newCDPSession(page)
  browser.send('Page.crash').catch(() => {})
  await gone
}

async function openWindow(context: BrowserContext) {
  const page = await context.newPage()
  await page.goto('/#/ai')
  await waitForApp(page)
  await tutorOf(page).waitFor()
  return page
}

/** Asks about a photo on a page that dies before the answer comes. Returns the next page. */
async function loseAnswer() {
  const page = await openTutor()
  await control.scriptAnswer({ silentAfter: 2 })
  await addPhoto(page)
  await ask(page, 'میتوز چیه؟')
  await logOf(page).getByText('دارم فکر می‌کنم').waitFor()
  await kill(page)
  return openWindow(page.context())
}

const copyButtons = (page: Page) => page.getByRole('button', { name: 'کپی جواب' })
const answers = (page: Page, count: number) => expect.poll(() => copyButtons(page).count(), patience).toBe(count)

const requests = async () => (await control.readLog({ path: chat })).map(({ body }) => body as ChatRequestBody)
const balance = (page: Page, velmor: string) =>
  tutorOf(page)
    .getByRole('button', { name: `${velmor} ولمور`, exact: true })
    .waitFor()

test('a passage of the book leads to an answer, and the answer back to its page', async () => {
  const page = await openApp('/#/book/bio-11/read?p=7', { reducedMotion: 'no-preference' })
  const sheet = page.locator('[data-page="7"]')
  await sheet.locator('canvas:not([width="0"])').first().waitFor()
  const { x, y, width, height } = (await sheet.boundingBox())!
  // The page's text arrives a moment after its picture, and until then a drag selects nothing.
  const askAboutSelection = page.getByRole('button', { name: 'از dazo بپرس' }).filter({ hasText: 'از dazo بپرس' })
  await expect
    .poll(async () => {
      await page.mouse.move(x + 0.9 * width, y + 0.17 * height)
      await page.mouse.down()
      await page.mouse.move(x + 0.3 * width, y + 0.2 * height, { steps: 8 })
      await page.mouse.up()
      return askAboutSelection.count()
    }, patience)
    .toBe(1)
  await askAboutSelection.click()
  await press(page, 'فرستادن')
  await answers(page, 1)
  const [request] = await requests()
  expect(request).toMatchObject({ context: { quotePage: 3, resourceId: 'bio-11-pdf' }, action: 'chat' })
  expect(request!.context!.quote!.length).toBeGreaterThan(10)

  // The student reads on, and comes back to the conversation.
  const pageField = page.getByRole('textbox', { name: 'شمارهٔ صفحه' })
  const isOnPage = (printed: string) => expect.poll(() => pageField.inputValue(), patience).toBe(printed)
  const movements = await page.evaluateHandle(() => {
    const names: string[] = []
    document.addEventListener('animationstart', ({ animationName }) => names.push(animationName))
    return names
  })
  await page.goBack()
  await tutorOf(page).waitFor({ state: 'hidden' })
  expect(await movements.jsonValue()).toContainEqual(expect.stringContaining('drop'))
  await pageField.fill('20')
  await pageField.press('Enter')
  await isOnPage('۲۰')
  await page.locator('[data-coach="reader.ask"]').click()
  await logOf(page).getByRole('button', { name: 'صفحهٔ ۳', exact: true }).last().click()
  await tutorOf(page).waitFor({ state: 'hidden' })
  await isOnPage('۳')
})

test('the sheets that an answer’s cards open can be used, also when the tutor is above a book', async () => {
  const page = await openApp('/#/book/bio-11/read')
  await page.locator('[data-coach="reader.ask"]').click()
  const cards = [
    { type: 'data-velmor-out', data: { needed: 40 } },
    { type: 'data-widgets', data: { items: [{ type: 'music' }] } },
  ]
  await control.scriptAnswer({ chunks: [{ type: 'start', messageId: 'answer' }, ...cards, { type: 'finish' }] })
  await ask(page, 'میتوز چیه؟')
  for (const [button, name] of [
    [/^دوستت رو دعوت کن/, 'دعوت دوستان'],
    ['پخش‌کنندهٔ موسیقی', 'صدای تمرکز'],
  ] as const) {
    await press(page, button)
    const sheet = page.getByRole('dialog', { name })
    // A trial only checks that nothing lies over the button.
    await sheet.getByRole('button').first().click({ trial: true })
    await page.goBack()
    await sheet.waitFor({ state: 'hidden' })
  }
})

test('beside the page of a wide window the tutor stays as it is when the window changes', async () => {
  const page = await openApp('/#/book/bio-11/ai', { viewport: desktop })
  const docked = page.getByRole('complementary', { name: 'dazo' })
  await docked.waitFor()
  await ask(page, 'میتوز چیه؟')
  await answers(page, 1)
  await field(page).fill('و میوز')
  await page.setViewportSize({ width: 820, height: 900 })
  await tutorOf(page).waitFor()
  expect([await field(page).inputValue(), await copyButtons(page).count()]).toEqual(['و میوز', 1])
  await page.setViewportSize(desktop)
  await logOf(page).getByRole('button', { name: /^صفحهٔ/ }).first().click()
  await page.locator('[data-page] canvas:not([width="0"])').first().waitFor()
  expect(await docked.isVisible()).toBe(true)

  // The book's outline gives its place to the tutor. As a sheet it would cover what the student has just asked for.
  const outline = page.getByRole('complementary', { name: 'فهرست کتاب' })
  await press(page, 'بستن dazo')
  await press(page, 'فهرست و صفحه‌ها')
  await outline.waitFor()
  await press(page, 'از dazo بپرس')
  await docked.waitFor()
  await outline.waitFor({ state: 'detached' })
  expect(await page.getByRole('dialog').count()).toBe(0)
})

test('a table can be enlarged over the whole app once the window has become wide', async () => {
  const page = await openTutor()
  const text = { type: 'text-delta', id: 'text', delta: '| فاز | کار |\n|---|---|\n| پروفاز | فشردن |' }
  const written = [{ type: 'text-start', id: 'text' }, text, { type: 'text-end', id: 'text' }]
  await control.scriptAnswer({ chunks: [{ type: 'start', messageId: 'answer' }, ...written, { type: 'finish' }] })
  await ask(page, 'میتوز چیه؟')
  await logOf(page).getByRole('table').waitFor()
  await page.setViewportSize(desktop)
  await page.getByRole('complementary', { name: 'dazo' }).waitFor()
  await press(page, 'نمایش تمام‌صفحه')
  expect((await page.getByRole('dialog', { name: 'جدول' }).boundingBox())!.width).toBe(desktop.width)
})

test.each([
  ['before the answer', () => control.addFault({ path: chat, cut: 'after', times: 1 })],
  ['in the middle of it', () => control.scriptAnswer({ cutAfter: 12 })],
])('a line that breaks %s costs one answer, which arrives by itself', async (_, breakLine) => {
  const page = await openTutor()
  await balance(page, '۳۰')
  await breakLine()
  await ask(page, 'میتوز چیه؟')
  // What came of a broken answer has the same button until the question is repeated.
  await expect.poll(async () => (await requests()).length, patience).toBe(2)
  await answers(page, 1)
  const asked = await requests()
  expect(asked.map(({ trigger }) => trigger)).toEqual(['submit-message', 'regenerate-message'])
  expect(new Set(asked.map(({ requestId }) => requestId)).size).toBe(1)
  await balance(page, '۲۰')
})

test('an answer stays on the screen when a slow line only then tells which book the tutor has', async () => {
  const page = await openApp('/')
  const release = await hold(page, '**/api/v1/me/study-context')
  await page.reload()
  await waitForApp(page)
  await press(page, 'بپرس از dazo')
  await ask(page, 'میتوز چیه؟')
  await answers(page, 1)
  release()
  await page.getByRole('button', { name: /^کتاب: زیست/ }).waitFor()
  expect(await copyButtons(page).count()).toBe(1)
})

test('opened from another book while an answer runs, the tutor begins anew', async () => {
  const page = await openApp('/#/book/bio-11/read')
  const openFromBook = () => page.locator('[data-coach="reader.ask"]').last().click()
  await openFromBook()
  await control.scriptAnswer({ silentAfter: 12 })
  await ask(page, 'میتوز چیه؟')
  await logOf(page).getByText('میتوز چیه؟').waitFor()
  await page.goBack()
  await tutorOf(page).waitFor({ state: 'hidden' })
  const isOpening = page.waitForRequest(/phys-11/)
  await page.evaluate(() => location.assign('#/book/phys-11/read'))
  await isOpening
  await openFromBook()
  await tutorOf(page)
    .getByRole('button', { name: /^کتاب: فیزیک/ })
    .first()
    .waitFor()
  await expect.poll(() => logOf(page).getByText('میتوز چیه؟').count(), patience).toBe(0)
})

test('what has arrived is kept when the page is closed, and the rest costs nothing', async () => {
  const page = await openTutor()
  await control.scriptAnswer({ silentAfter: 12 })
  await ask(page, 'میتوز چیه؟')
  await expect.poll(() => logOf(page).innerText(), patience).toContain('(صفحهٔ')
  const received = (await logOf(page).innerText()).match(/.*\(صفحهٔ.*/)![0]

  await page.reload()
  await waitForApp(page)
  await tutorOf(page).waitFor()
  await expect.poll(() => logOf(page).innerText(), patience).toContain(received)
  await press(page, 'دوباره جواب بده')
  await logOf(page).getByText('۱۰ ولمور', { exact: false }).first().waitFor()
  expect(new Set((await requests()).map(({ requestId }) => requestId)).size).toBe(1)
  await balance(page, '۲۰')
})

test('a photo question whose page dies is asked again with its photo, and costs once', async () => {
  const next = await loseAnswer()
  await press(next, 'تلاش دوباره')
  await answers(next, 1)
  const asked = await requests()
  const photos = asked.map(({ messages }) => messages[0]!.parts.filter(({ type }) => type === 'file').length)
  expect([photos, new Set(asked.map(({ requestId }) => requestId)).size]).toEqual([[1, 1], 1])
  await balance(next, '۱۵')
})

test('a paid answer that was lost can still be had after another question', async () => {
  const next = await loseAnswer()
  await ask(next, 'میوز چیه؟')
  await answers(next, 1)
  await next.reload()
  await waitForApp(next)
  await press(next, 'تلاش دوباره')
  await answers(next, 2)
  const [lost, other, again] = await requests()
  expect([again!.requestId, other!.requestId === lost!.requestId]).toEqual([lost!.requestId, false])
  expect(again!.messages.at(-1)!.parts).toEqual(lost!.messages.at(-1)!.parts)
  await balance(next, '۵')
  expect(await next.getByRole('button', { name: 'تلاش دوباره' }).count()).toBe(0)
})

test('what isn’t sent yet outlives its page, and no window takes it from another one', async () => {
  const page = await openTutor()
  await addPhoto(page)
  await field(page).fill('نیمه‌کاره')
  const other = await openWindow(page.context())
  await field(other).fill('در پنجرهٔ دیگر')
  await kill(page)
  const next = await openWindow(page.context())
  await removePhoto(next).waitFor()
  expect(await field(next).inputValue()).toBe('نیمه‌کاره')
  await other.reload()
  await expect.poll(() => field(other).inputValue(), patience).toBe('در پنجرهٔ دیگر')
})

test('what other screens prepare joins the question that the student has begun', async () => {
  const page = await openTutor()
  await addPhoto(page)
  await field(page).fill('نیمه‌کاره')
  await page.goto('/#/home')
  await page.getByRole('button', { name: /^پادکست بساز.*کتاب خودت/ }).click()
  await expect.poll(() => field(page).inputValue(), patience).toBe('نیمه‌کاره\nبرام پادکست بساز از فصل ')

  await page.goto('/#/book/bio-11/read?p=7')
  const sheet = page.locator('[data-page="7"]')
  await sheet.locator('canvas:not([width="0"])').first().waitFor()
  await press(page, 'برش')
  const { x, y, width } = (await sheet.boundingBox())!
  await page.mouse.move(x + 0.2 * width, y + 0.3 * width)
  await page.mouse.down()
  await page.mouse.move(x + 0.8 * width, y + 0.6 * width, { steps: 5 })
  await page.mouse.up()
  await page.locator('[data-coach="reader.capture.ask"]').click()
  await expect.poll(() => removePhoto(page).count(), patience).toBe(2)
})

test('what is written into an answer’s quiz outlives its page, and stays when the conversation grows long', async () => {
  const page = await openTutor()
  const quiz = { id: 'quiz', questions: [{ id: 'q', type: 'essay', prompt: 'چرا؟' }] }
  await page.evaluate(quiz => {
    const messages = Array.from({ length: 22 }, (_, index) => ({
      id: `m${index}`,
      role: index % 2 ? 'assistant' : 'user',
      parts: index === 21 ? [{ type: 'data-quiz', data: quiz }] : [{ type: 'text', text: `${index}` }],
    }))
    const thread = { id: 't', title: '', updatedAt: Date.now(), messages }
    localStorage.setItem('study-ai-threads:v1', JSON.stringify([thread]))
  }, quiz)
  await page.reload()
  const answer = logOf(page).getByRole('textbox')
  await answer.fill('چون')
  await page.reload()
  await expect.poll(() => answer.inputValue(), patience).toBe('چون')
  await ask(page, 'میتوز چیه؟')
  // From now on, only the messages around the view are drawn.
  await page.locator('[data-message-window]').waitFor()
  expect(await answer.inputValue()).toBe('چون')
})

test('a double tap only sends, and a question that is stopped later can still have the answer that it paid for', async () => {
  const page = await openTutor()
  await control.scriptAnswer({ silentAfter: 2 })
  await field(page).fill('میتوز چیه؟')
  await page.getByRole('button', { name: 'فرستادن', exact: true }).last().dblclick()
  await logOf(page).getByText('دارم فکر می‌کنم').waitFor()
  await readFirst(page)
  await press(page, 'توقف')
  await logOf(page).getByText('نیمه‌کاره ماند').waitFor()
  await logOf(page)
    .getByRole('button', { name: /دوباره/ })
    .click()
  await answers(page, 1)
  expect(new Set((await requests()).map(({ requestId }) => requestId)).size).toBe(1)
  await balance(page, '۲۰')
})

test('a question that waits for an answer stays in the composer when that answer can’t be paid for', async () => {
  const page = await openTutor()
  await balance(page, '۳۰')
  // Spent on another device, which this one hasn't heard of. The question must not be repeated with the old balance.
  await control.changeAccount(mobile, { economy: { free: 0 } })
  await control.addFault({ path: chat, delay: 4000, times: 1 })
  await ask(page, 'میتوز چیه؟')
  await field(page).fill('و میوز؟')
  await press(page, 'فرستادن')
  await page.getByText('ولمورِ این سؤال کافی نیست').waitFor()
  await balance(page, '۰')
  expect([await field(page).inputValue(), (await requests()).length]).toEqual(['و میوز؟', 1])
})

test('a deep answer that can’t be paid for locks nothing, and is offered as a fast one unless there is one', async () => {
  const page = await openTutor()
  await ask(page, 'میتوز چیه؟')
  await answers(page, 1)
  await control.changeAccount(mobile, { economy: { free: 12 } })
  await press(page, /^عمیق‌تر بپرس/)
  const refusal = page.getByText('ولمورِ این سؤال کافی نیست')
  await refusal.waitFor()
  const fast = logOf(page).getByRole('button', { name: /^فوری بپرس/ })
  await balance(page, '۱۲')
  expect([await field(page).isEnabled(), await fast.count()]).toEqual([true, 0])

  await field(page).focus()
  await page.getByRole('radio', { name: /^عمیق/ }).click()
  await ask(page, 'میوز چیه؟')
  await fast.click()
  await answers(page, 2)
  await balance(page, '۲')
  expect((await requests()).map(({ speed }) => speed)).toEqual(['fast', 'deep', 'deep', 'fast'])
})

test('Back closes what is open over the conversation first, and the conversation goes on', async () => {
  const page = await openTutor()
  await ask(page, 'میتوز چیه؟')
  await answers(page, 1)
  await press(page, 'گفتگوهای من')
  const history = page.getByRole('dialog', { name: 'گفتگوهای من' })
  await history.getByRole('button', { name: /^میتوز چیه؟/ }).waitFor()
  await page.goBack()
  await history.waitFor({ state: 'hidden' })
  expect(await tutorOf(page).isVisible()).toBe(true)
  await page.goBack()
  await tutorOf(page).waitFor({ state: 'hidden' })
  await press(page, 'بپرس از dazo')
  await tutorOf(page).waitFor()
  expect(await copyButtons(page).count()).toBe(1)
})

test('the button that closes the tutor stays on a small screen, with large numbers and with large letters', async () => {
  await control.changeAccount(mobile, { economy: { free: 60, reserve: 2500, afarin: 1250 } })
  const page = await openApp('/#/ai', { viewport: { width: 320, height: 568 } })
  await balance(page, '۲۵۶۰')
  const leftOfClose = async () => (await page.getByRole('button', { name: 'بستن dazo' }).boundingBox())!.x
  expect(await leftOfClose()).toBeGreaterThanOrEqual(0)
  await page.addStyleTag({ content: 'header span { font-size: 28px !important }' })
  expect(await leftOfClose()).toBeGreaterThanOrEqual(0)
})

test('above a phone’s keyboard there is room for the answer, and with photos for the button that closes the tutor', async () => {
  const page = await openApp('/#/ai', { viewport: { width: 360, height: 360 } })
  await ask(page, 'میتوز چیه؟')
  await answers(page, 1)
  const topOf = async (element: Locator) => (await element.boundingBox())!.y
  const roomAbove = async () => {
    const ends = [page.locator('[data-coach="zerivu.composer"]'), page.getByRole('button', { name: 'بستن dazo' })]
    const [composer, close] = await Promise.all(ends.map(topOf))
    return composer! - close! - 36
  }
  await field(page).focus()
  await expect.poll(roomAbove, patience).toBeGreaterThan(130)
  await addPhoto(page)
  await addPhoto(page)
  await expect.poll(roomAbove, patience).toBeGreaterThan(80)
  await press(page, 'بستن dazo')
  await tutorOf(page).waitFor({ state: 'hidden' })
})

test('a reopened conversation stays at its end when a phone’s keyboard closes', async () => {
  const viewport = { width: 360, height: 640 }
  const page = await openApp('/#/ai', { viewport })
  await ask(page, 'میتوز چیه؟')
  await answers(page, 1)
  await ask(page, 'میوز چیه؟')
  await answers(page, 2)
  await page.reload()
  await answers(page, 2)
  const heightBelow = () => logOf(page).evaluate(log => Math.round(log.scrollHeight - log.clientHeight - log.scrollTop))
  for (const height of [360, 640]) {
    await page.setViewportSize({ ...viewport, height })
    // The composer needs a moment to fit itself to the height.
    await page.waitForTimeout(500)
    expect(await heightBelow()).toBe(0)
  }
})

const lastWords = (page: Page) =>
  logOf(page)
    .getByText(/تخمک و اسپرم/)
    .last()
const areLastWordsInSight = (page: Page) =>
  lastWords(page).evaluate(words => {
    const { right, bottom } = words.getBoundingClientRect()
    return words.contains(document.elementFromPoint(right - 20, bottom - 8))
  })

test('above Android’s keyboard the last words of an answer stay in sight, on a small phone too', async () => {
  const { page } = await world.openPhone(mobile, { viewport: { width: 360, height: 640 } })
  page.setDefaultTimeout(patience.timeout)
  await page.goto('/#/ai')
  await ask(page, 'میوز چیه؟')
  await answers(page, 1)
  await field(page).focus()
  await page.evaluate(() => window.__setKeyboardInset!(280, true))
  await expect.poll(() => areLastWordsInSight(page), patience).toBe(true)
})

test('above the keyboard of a phone’s browser they stay in sight too, and are back in their place afterwards', async () => {
  const viewport = { width: 360, height: 640 }
  const page = await openApp('/#/ai', { viewport })
  await ask(page, 'میتوز چیه؟')
  await answers(page, 1)
  await ask(page, 'میوز چیه؟')
  await answers(page, 2)
  const placeOfWords = async () => Math.round((await lastWords(page).boundingBox())!.y)
  await field(page).focus()
  const place = await placeOfWords()
  await page.setViewportSize({ ...viewport, height: 360 })
  await expect.poll(() => areLastWordsInSight(page), patience).toBe(true)
  await page.setViewportSize(viewport)
  // The browser rounds half pixels either way.
  await expect.poll(async () => Math.abs((await placeOfWords()) - place), patience).toBeLessThanOrEqual(1)
})

test('above Android’s keyboard a reopened conversation shows its last words, and is back in its place afterwards', async () => {
  const { page } = await world.openPhone(mobile, { viewport: { width: 360, height: 640 } })
  page.setDefaultTimeout(patience.timeout)
  await page.goto('/#/ai')
  await ask(page, 'میتوز چیه؟')
  await answers(page, 1)
  await ask(page, 'میوز چیه؟')
  await answers(page, 2)
  await page.reload()
  await waitForApp(page)
  await answers(page, 2)

  const words = logOf(page).locator('p').last()
  const placeOf = async (part: Locator) => (await part.boundingBox())!
  const moveKeyboard = (from: number, to: number) =>
    page.evaluate(
      async ([from, to]) => {
        const duration = 200
        window.__setKeyboardAnimation!({ from, to, duration, progress: [0, 0.6, 1], startedAt: Date.now() })
        await new Promise(resolve => setTimeout(resolve, duration))
        window.__setKeyboardInset!(to, true)
      },
      [from, to] as const,
    )
  const { y } = await placeOf(words)
  await field(page).focus()
  await moveKeyboard(0, 280)
  const { y: top, height } = await placeOf(words)
  expect(top + height).toBeLessThan((await placeOf(field(page))).y)
  await moveKeyboard(280, 0)
  await expect.poll(async () => Math.round((await placeOf(words)).y - y), patience).toBe(0)
})

test('on Android the composer rises with the keyboard, and the end of the conversation with it', async () => {
  // Only a touch device takes the focus from the field after a question, so that the composer is at rest.
  const { page } = await world.openPhone(mobile, { hasTouch: true, isMobile: true })
  page.setDefaultTimeout(patience.timeout)
  await page.goto('/#/ai')
  await waitForApp(page)
  await tutorOf(page).waitFor()
  await ask(page, 'میوز چیه؟')
  await answers(page, 1)

  const places = async () => {
    const boxes = [field(page), copyButtons(page).last(), page.locator('#device-screen')].map(one => one.boundingBox())
    const [composer, answer, screen] = await Promise.all(boxes)
    return { composer: composer!.y, answer: answer!.y, height: screen!.height }
  }
  const setKeyboard = (inset: number) => page.evaluate(px => window.__setKeyboardInset!(px, true), inset)
  const resting = await places()
  await field(page).focus()
  // The box has become larger for the focus by then.
  await page.waitForTimeout(500)
  const before = await places()
  await setKeyboard(300)
  const risen = await places()
  expect(risen.height).toBe(before.height)
  expect(before.composer - risen.composer).toBe(298)
  expect(risen.answer).toBeLessThan(risen.composer)
  await setKeyboard(0)
  await expect.poll(places, patience).toEqual(resting)
})
