/*
 * Plays whole stories in the study planner: planning, ticking, dragging, drafts, reminders and a
 * second device. Each test first seeds the server with begin, then opens a device with openDevice,
 * whose browser clock starts on the same fixed Saturday morning. Days are counted as offsets from
 * that Saturday, and a test that moves time must move both the server's clock and the browser's.
 * Locators built by small helpers find sheets, cards and the shown day; since they are looked up
 * anew at each use, they can be made before their element exists.
 */
import type { BrowserContextOptions, Locator, Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { addDays } from '../src/study/data/days/calendar'
import { installShell } from './android/shell'
import { beginQuietly } from './support/beginQuietly'
import { fingersOn } from './support/fingers'
import { planTasks, type SeededTask } from './support/planTasks'
import { readFirst } from './support/readFirst'
import { reload } from './support/reload'
import { openWorld, waitForWorker } from './support/world'

const world = await openWorld()
const { control } = world
const mobile = '09120000012'
/**
 * For what a busy machine may take long to settle; expect.poll would give up much sooner by
 * default.
 */
const patience = { timeout: 15_000 }

/**
 * The date is a real Saturday, the first tab of the week bar. Offsets 0 to 6 are therefore the
 * tabs of one week, and day(8) is the Sunday of the next.
 */
const saturday = '2027-02-06'
const day = (offset: number) => addDays(saturday, offset)
/**
 * The offset from UTC is written out, so the moment doesn't depend on the time zone of the
 * machine: offset 0 is 06:30 UTC.
 */
const morningOf = (offset: number) => new Date(`${day(offset)}T10:00:00+03:30`)

/**
 * What is in more replaces a whole key such as library and is not merged into it. The server's
 * clock is set to the morning on which openDevice starts by default.
 */
async function begin(tasks: SeededTask[] = [], more = {}) {
  await beginQuietly(control, mobile, { study: planTasks(tasks), library: { shelf: ['bio-11', 'math-11'] }, ...more })
  await control.setClock(morningOf(0).getTime())
}

const splashEnds = (page: Page) => page.locator('.study-splash').waitFor({ state: 'detached', timeout: 30_000 })

async function openDevice(
  { address = '/#/study/tasks', now = morningOf(0), shell = false },
  options?: BrowserContextOptions,
) {
  const context = await world.newContext({ permissions: ['notifications'], ...options })
  // The clock has to be in place before the page is made, so that the app reads the fixed time
  // from its first script on. It goes on running from there until a test stops it.
  await context.clock.install({ time: now })
  const android = shell ? await installShell(context) : null
  // The shell is installed before the page exists, and the sign-in follows it: on the phone when
  // there is a shell, in the page otherwise. Read android from a device opened with shell: true;
  // for others it holds null.
  if (android) await world.signInPhone(android, mobile)
  const page = await context.newPage()
  if (!android) await world.signIn(page, mobile)
  await page.goto(address)
  await splashEnds(page)
  return { context, page, android: android! }
}

/** Playwright would scroll a button out from under the tab bar sideways too, and so turn the pager to another day. */
async function press(place: Page | Locator, name: string | RegExp) {
  // A string must match the whole name, so that a short label doesn't also find longer ones. For a
  // RegExp the exact option has no effect, which is why partial names are given as one.
  const button = place.getByRole('button', { name, exact: true })
  await button.evaluate(element => element.scrollIntoView({ block: 'center' }))
  await button.click()
}

const sheet = (page: Page, name: string) => page.getByRole('dialog', { name, exact: true })
const card = (page: Page, name: string) => page.getByRole('article', { name, exact: true })
const heading = (page: Page, name: string) => page.getByRole('heading', { name, exact: true }).waitFor()
/**
 * Neighbouring days are in the document too, but inert. Without this filter a locator could find a
 * card of a day that isn't shown.
 */
const shownDay = (page: Page) => page.locator('[data-day-pane]:not([inert])')
const showsDay = (page: Page, offset: number) =>
  expect.poll(() => shownDay(page).getAttribute('data-day-pane'), patience).toBe(day(offset))

async function addTask(page: Page, title: string, fill?: (editor: Locator) => Promise<void>) {
  await press(page, 'کار تازه')
  // Both names are allowed because a choice made in fill, such as repeating every day, turns the
  // task into a routine while the form is open. The locator would lose the dialog otherwise, and
  // the same goes for the button that saves it.
  const editor = page.getByRole('dialog', { name: /^(کار|روتین) تازه$/ })
  await editor.getByLabel('عنوان کار').fill(title)
  await fill?.(editor)
  await press(editor, /^(افزودن|ساختن روتین)$/)
  // The next step may open another sheet or go offline, so the form has to be gone first.
  await editor.waitFor({ state: 'detached' })
}

/** Returns the text of the day's only task card. */
async function readOnlyCard(page: Page, offset: number) {
  await page.getByRole('tablist', { name: 'روزهای هفته' }).getByRole('tab').nth(offset).click()
  await showsDay(page, offset)
  // The locator is strict: a second card on that day makes this throw instead of returning the
  // first one's text.
  return shownDay(page).getByRole('article').innerText()
}

test('a week is planned and studied without a network, and then a second device shows the same', {
  timeout: 180_000,
}, async () => {
  await begin()
  const { context, page } = await openDevice({}, { serviceWorkers: 'allow' })
  await page.getByText('یا یکی از این‌ها را بردار').waitFor()
  // The reloads below happen offline, so the service worker must be ready to answer them before
  // the network goes.
  await waitForWorker(page)
  // The week's review names the books of the shelf, whose answer can still be on its way on a busy machine.
  await page.waitForFunction(() => localStorage.getItem('study-shelf')?.includes('math-11'))
  await context.setOffline(true)
  async function goOnTo(offset: number) {
    // This call comes from the test and not from the page, so it works while the page is offline.
    // Setting the browser's time fires no timers; the reload makes the app start on the new day.
    await control.setClock(morningOf(offset).getTime())
    await context.clock.setSystemTime(morningOf(offset))
    await page.reload()
    await splashEnds(page)
    await showsDay(page, offset)
  }

  await addTask(page, 'تست حواس', async editor => {
    await press(editor, /بدون کتاب/)
    await press(sheet(page, 'کتاب این کار'), /زیست یازدهم/)
    const places = sheet(page, 'کجای کتاب؟')
    const topOf = async (place: Locator) => (await place.boundingBox())!.y
    // Of the editor only an edge shows, also above a sheet that opened while another one closed.
    await expect.poll(async () => (await topOf(places)) - (await topOf(editor)), patience).toBeCloseTo(16, 0)
    await places.getByRole('button').nth(2).click()
    await press(editor, /یه ساعت برای شروعش/)
    // A sheet takes the focus shortly after it is there, and with it a key that comes too early.
    await page.locator(':focus').and(sheet(page, 'ساعت شروع')).waitFor()
    await page.getByRole('spinbutton', { name: 'دقیقه' }).press('ArrowDown')
    await press(page, 'ساعت ۱۱:۵۵ باشه')
    await press(editor, 'تست')
  })
  await addTask(page, 'خلاصهٔ شیمی', async editor => {
    const rounds = editor.getByRole('textbox', { name: 'دور' })
    await rounds.fill('۴')
    // This ends the typing, and not the editing.
    await rounds.press('Enter')
  })
  // Pressing this makes it a routine, which counts among today's three tasks but not among the two
  // overdue ones later.
  await addTask(page, 'لغت', editor => press(editor, 'هر روز'))
  await heading(page, 'امروز: ۳ کار مونده')

  await press(card(page, 'تست حواس'), 'شروع تمرکز روی این کار')
  await page.getByRole('button', { name: 'توقف', exact: true }).waitFor()
  // 1,501,000 ms are 25 minutes and one second, just enough to pass the end of a 25-minute round.
  // The week's review later shows these 25 minutes for Saturday.
  await context.clock.fastForward(1_501_000)
  await press(sheet(page, 'چند تا تست زدی؟'), '+۱۰')
  await press(page, 'ثبت')
  await sheet(page, 'چند تا تست زدی؟').waitFor({ state: 'detached' })
  await page.locator('[data-coach="study.switch"]').click()
  await card(page, 'تست حواس').getByText('۱۰ از ۲۰ تست').waitFor()
  await press(card(page, 'لغت'), 'انجام شد')
  // Ten of twenty tests don't finish the first task. Only the routine has been ticked, so 3 − 1 =
  // 2 are left.
  await heading(page, 'امروز: ۲ کار مونده')

  // The routine leaves no room for the long task on any day, so it goes to the first of the lightest ones.
  await goOnTo(3)
  await press(page, /^۲ کار عقب‌افتاده/)
  await press(page, 'پخش تو روزهای بعد')
  await page.getByRole('region', { name: 'فردا' }).getByText('خلاصهٔ شیمی').waitFor()
  // The two days are today, offset 3, and tomorrow, offset 4. The test task lands on today and is
  // ticked next, and the chemistry summary is looked for on day 4 in the comparison at the end.
  await press(page, 'همینطوری بچین، تو ۲ روز')
  await press(card(page, 'تست حواس'), 'انجام شد')
  await heading(page, 'امروز: ۱ کار مونده')

  await goOnTo(6)
  await press(page, /^مرور هفته/)
  await page.getByRole('button', { name: 'ش: ۲۵ دقیقه از ۲۵ دقیقه' }).waitFor()
  await page.getByRole('progressbar', { name: 'زیست یازدهم' }).waitFor()
  await page.getByText('۲ از ۴').waitFor()
  await press(page, 'ریاضی یازدهم')
  await press(page, 'افزودن')
  await sheet(page, 'کار تازه').waitFor({ state: 'detached' })
  await press(page, 'برگشت به برنامهٔ روز')
  const days = [0, 4, 6]
  const cards: string[] = []
  for (const offset of days) cards.push(await readOnlyCard(page, offset))

  await context.setOffline(false)
  // Refused or failed calls are left out, since the second device can show no more than what the
  // server took.
  const readSent = async () => {
    const calls = await control.readLog({ path: '/api/v1/study/sync' })
    return JSON.stringify(calls.filter(({ status }) => status === 200).map(({ body }) => body))
  }
  // The task made last, from the review, stands for the whole queue. The context must not be
  // closed sooner, because its storage goes with it and unsent changes would be lost.
  await expect.poll(readSent, { timeout: 30_000 }).toContain('مرور و تست')
  await context.close()
  // A new context shares no storage with the first, so whatever it shows has come from the server.
  const second = await openDevice({ now: morningOf(6) })
  // Attached is enough here: the card may lie in a pane that isn't the shown one.
  await second.page.locator('[data-day-pane]').getByText('مرور و تست').waitFor({ state: 'attached' })
  for (const [index, offset] of days.entries()) {
    await expect.poll(() => readOnlyCard(second.page, offset), patience).toBe(cards[index])
  }
  // innerText has line breaks between the parts of a card, which a dot would not cross.
  expect(await readOnlyCard(second.page, 3)).toMatch(/۱ از ۱ دور[\s\S]*۱۰ از ۲۰ تست/)
})

test('a tick and a typed title survive a reload in the same moment, and Back leaves one layer at a time', async () => {
  await begin(['اول', 'دوم'].map(title => ({ title, due_date: day(0) })))
  const { page } = await openDevice({})
  async function reloadAfter(action: () => Promise<unknown>) {
    // With the clock stopped, the delayed write can't happen before the reload.
    await page.clock.pauseAt((await page.evaluate(() => Date.now())) + 5000)
    await action()
    await page.reload()
    // The pause outlasts the reload, so time must run again before anything waits for the splash
    // to end.
    await page.clock.resume()
    await splashEnds(page)
  }
  await card(page, 'اول').waitFor()
  // A dispatched event skips the checks for a steady and reachable button that a normal click
  // makes first, so nothing has to pass between the stop and the tick.
  await reloadAfter(() => card(page, 'اول').getByRole('button', { name: 'انجام شد' }).dispatchEvent('click'))
  await heading(page, 'امروز: ۱ کار مونده')
  await press(page, 'ویرایش دوم')
  await page.getByRole('region', { name: 'هدف' }).waitFor()
  // No button is pressed after the typing, so the new title has to be kept by the reload itself.
  await reloadAfter(() => page.getByLabel('عنوان کار').fill('سوم'))
  await card(page, 'سوم').waitFor()

  await press(page, /^مرور هفته/)
  await press(page, 'ریاضی یازدهم')
  await sheet(page, 'کار تازه').waitFor()
  await page.goBack()
  await sheet(page, 'کار تازه').waitFor({ state: 'detached' })
  await heading(page, 'مرور هفته')
  await page.goBack()
  await showsDay(page, 0)
})

test('tasks that are ticked in a row stay where they are, and a double tap archives one', async () => {
  const late = ['الف', 'ب', 'پ'].map(title => ({ title, due_date: day(-2) }))
  await begin([...late, ...['اول', 'دوم', 'سوم'].map(title => ({ title, due_date: day(0) }))])
  const { page } = await openDevice({}, { hasTouch: true })
  const fingers = await fingersOn(page)
  const buttonOf = (title: string, name: string) => card(page, title).getByRole('button', { name, exact: true })
  async function placeOf(button: Locator) {
    const { x, y, width, height } = (await button.boundingBox())!
    return { x: x + width / 2, y: y + height / 2 }
  }
  await card(page, 'اول').evaluate(element => element.scrollIntoView({ block: 'center' }))
  // Both places are measured before the first tap. If the first card left its row after the tick,
  // the second tap would miss its target, and the count below would not come down from 3 to 1.
  const places = await Promise.all(['اول', 'دوم'].map(title => placeOf(buttonOf(title, 'انجام شد'))))
  for (const place of places) {
    await fingers.tap(place)
    // Gives the list time to rearrange itself, which it must not do between two ticks.
    await page.waitForTimeout(2100)
  }
  await heading(page, 'امروز: ۱ کار مونده')
  await buttonOf('سوم', 'انجام شد').waitFor()

  await press(page, /^۳ کار عقب‌افتاده/)
  await card(page, 'الف').evaluate(element => element.scrollIntoView({ block: 'center' }))
  // Once the first card is gone, the next one can move under the finger. Three overdue tasks must
  // become two, and the second card must still have its button.
  await fingers.doubleTap(await placeOf(buttonOf('الف', 'بایگانی')))
  await page.getByRole('button', { name: /^۲ کار عقب‌افتاده/ }).waitFor()
  await buttonOf('ب', 'بایگانی').waitFor()
})

test('a half-written task is there again after Back and a reload, until it is saved or cleared', async () => {
  await begin()
  const { page } = await openDevice({})
  const editor = sheet(page, 'کار تازه')
  const title = editor.getByLabel('عنوان کار')
  async function writeAndLeave(text: string) {
    await press(page, 'کار تازه')
    await title.fill(text)
    await page.goBack()
    await editor.waitFor({ state: 'detached' })
  }
  await writeAndLeave('مرور حواس')
  await reload(page)
  await splashEnds(page)
  await page.getByRole('tablist', { name: 'روزهای هفته' }).getByRole('tab').nth(2).click()
  await showsDay(page, 2)
  await press(page, 'کار تازه')
  expect(await title.inputValue()).toBe('مرور حواس')
  // The copy is taken while the form is open with its text, so it holds the draft but not yet the
  // saved task's effects.
  const stored = await page.evaluate(() => ({ ...localStorage }))
  await press(editor, 'افزودن')
  // The task is for the day from which the form was opened the second time.
  await shownDay(page).getByRole('article', { name: 'مرور حواس' }).waitFor()

  // As if the page had ended after the task was stored, and before its form was removed.
  await editor.waitFor({ state: 'detached' })
  // Writes the old values back over the present ones and leaves keys added since as they are. void
  // keeps evaluate from returning the storage to the test. The draft is back, yet the form must
  // open empty, as its task has been saved.
  await page.evaluate(before => void Object.assign(localStorage, before), stored)
  await reload(page)
  await splashEnds(page)
  await page.getByText('یا یکی از این‌ها را بردار').waitFor()
  await press(page, 'کار تازه')
  expect(await title.inputValue()).toBe('')
  await page.goBack()
  await editor.waitFor({ state: 'detached' })
  await writeAndLeave('اشتباه')
  await press(page, 'کار تازه')
  await press(editor, 'پاک کردن')
  expect(await title.inputValue()).toBe('')
})

test('a half-written task belongs to its window, until that is closed', async () => {
  await begin()
  const { context, page } = await openDevice({})
  // A page of the same context shares localStorage with the first one, so the drafts have to be
  // kept apart by something more than storage.
  const other = await context.newPage()
  await other.goto('/#/study/tasks')
  await splashEnds(other)
  const titleIn = (window: Page) => sheet(window, 'کار تازه').getByLabel('عنوان کار')
  await press(page, 'کار تازه')
  await titleIn(page).fill('مرور حواس')

  await press(other, 'کار تازه')
  // While the first window lives, its unsaved title must not turn up here. Saving this window's
  // own task must leave that title alone too, for it is taken over at the end.
  expect(await titleIn(other).inputValue()).toBe('')
  await titleIn(other).fill('خرید دفتر')
  await press(sheet(other, 'کار تازه'), 'افزودن')
  await sheet(other, 'کار تازه').waitFor({ state: 'detached' })
  await page.close()
  // The other window waits for the closed one's lock, and gets it a moment later.
  await expect.poll(() => other.evaluate(async () => (await navigator.locks.query()).pending)).toEqual([])
  await press(other, 'کار تازه')
  expect(await titleIn(other).inputValue()).toBe('مرور حواس')
})

const manyTasks = (offset: number) =>
  Array.from({ length: 14 }, (_, index) => ({ title: `کار ${offset}-${index}`, due_date: day(offset) }))

test('a swipe from far down a day shows the next one from its beginning, and the week bar leads to other weeks', async () => {
  await begin([...manyTasks(0), ...manyTasks(1)])
  const { page } = await openDevice({}, { hasTouch: true, isMobile: true })
  const fingers = await fingersOn(page)
  await card(page, 'کار 0-13').scrollIntoViewIfNeeded()
  // Scrolling down has collapsed the week bar, and its buttons are hidden with it.
  await page.getByRole('button', { name: 'هفتهٔ بعد' }).waitFor({ state: 'hidden' })
  // The days run from right to left, so a drag to the right brings the next one.
  await fingers.drag({ x: 50, y: 400 }, { x: 340, y: 400 })
  await showsDay(page, 1)
  const boxOf = async (part: Locator) => (await part.boundingBox())!
  const weekBar = page.locator('[data-week-bar]')
  const gap = async () => {
    const [bar, pane] = [await boxOf(weekBar), await boxOf(shownDay(page))]
    // The space between the bar's lower edge and the pane's top. Below 0 the day would begin under
    // the bar, as it does when the old scroll position is kept; from 0 to below 12 it is at its
    // beginning.
    return pane.y - bar.y - bar.height
  }
  await expect.poll(gap).toBeLessThan(12)
  expect(await gap()).toBeGreaterThanOrEqual(0)
  expect(await boxOf(shownDay(page))).toMatchObject({ x: 0 })

  const bar = await boxOf(weekBar)
  // Measured from the lower edge of the bar, where a drag moves by a week and not by a day: 1 + 7
  // = 8.
  const y = bar.y + bar.height - 35
  await fingers.drag({ x: 50, y }, { x: 340, y })
  await showsDay(page, 8)
  const panes = page.locator('[data-day-pane]')
  // The shown day and one neighbour on each side, in order; panes of the week that was left must
  // be gone.
  expect(await panes.evaluateAll(all => all.map(pane => pane.dataset.dayPane))).toEqual([7, 8, 9].map(day))
  const sunday = page.getByRole('tab', { name: /^یکشنبه/, selected: true })
  await sunday.waitFor()

  // The bar has collapsed, and taps would take too long here.
  const click = (name: string) =>
    page.getByRole('button', { name, includeHidden: true }).evaluate((button: HTMLElement) => button.click())
  // Three weeks on and one back come without a pause between them. From day 8 that makes 8 + 14 =
  // 22, again a Sunday, so the same tab locator still fits.
  for (const name of ['هفتهٔ بعد', 'هفتهٔ بعد', 'هفتهٔ بعد', 'هفتهٔ قبل']) await click(name)
  await showsDay(page, 22)
  await expect.poll(async () => (await boxOf(sunday)).x).toBeGreaterThan(0)
})

test('home opens the planner on the day of the next task, and a mouse drags the days', async () => {
  await begin([{ title: 'مرور دور', due_date: day(9) }])
  const { page } = await openDevice({ address: '/#/home' })
  await press(page, /مرور دور/)
  await showsDay(page, 9)
  async function drag(distance: number) {
    await card(page, 'مرور دور').hover()
    const { x, y } = (await card(page, 'مرور دور').boundingBox())!
    await page.mouse.move(x + 150, y + 20)
    await page.mouse.down()
    await page.mouse.move(x + 150 + distance, y + 20, { steps: 4 })
    await page.mouse.up()
  }
  // Thirty pixels are too few to turn the day. Letting go over the card must not count as a click
  // either, or its dialog would be open.
  await drag(-30)
  // Until the drag has settled the day could still change, and the check after it would pass too
  // early.
  await page.locator('[data-dragging]').waitFor({ state: 'detached' })
  await showsDay(page, 9)
  expect(await page.getByRole('dialog').count()).toBe(0)
  // Ninety pixels to the right are enough for the next day.
  await drag(90)
  await showsDay(page, 10)
  await press(page, 'امروز')
  await showsDay(page, 0)
})

test('in the Android app a task written from the timer gets its reminder and its round, and an exam its notice', async () => {
  const followed = [{ program_id: 'sepidar-11', picks: {}, target_percent: null }]
  await begin([], { exams: { followed }, flags: { exam_prep: true, zerivu_modes: true } })
  const { page, android } = await openDevice({ shell: true })
  // The answer has to be ready before the timer starts and the app asks.
  android.answer('StudyTimer', 'checkPermissions', { notifications: 'granted' })
  await page.locator('[data-coach="study.timer"]').click()
  await press(page, 'شروع')
  await readFirst(page)
  await press(page, 'کار تازه برای امروز')
  await page.getByLabel('عنوان کار').fill('کلاس عصر')
  await press(page, /یه ساعت برای شروعش/)
  await press(page, 'عصر ۵')
  await press(page, 'ساعت ۱۷:۰۰ باشه')
  await press(page, '۳۰ دقیقه قبل')
  await press(page, 'افزودن')
  await page.getByRole('button', { name: 'توقف', exact: true }).waitFor()

  const reminders = () =>
    android.calls.findLast(({ method, options }) => method === 'setReminders' && !(options as { group?: string }).group)
  await expect
    .poll(() => reminders()?.options, patience)
    .toMatchObject({ items: [{ title: 'کلاس عصر', at: Date.parse(`${saturday}T16:30:00+03:30`) }] })
  const notices = () =>
    android.calls.findLast(({ options }) => (options as { group?: string } | undefined)?.group === 'notice')?.options
  const examEnds = Date.parse(`${day(5)}T15:00:00+03:30`)
  const askAfterExam = { id: 'exam-report:sepidar-11-2', at: examEnds, title: 'آزمونت چطور بود؟ 📝' }
  // Other notices may be in the list; this one has to be among them.
  await expect
    .poll(notices, patience)
    .toMatchObject({ items: expect.arrayContaining([expect.objectContaining(askAfterExam)]) })
  await page.locator('[data-coach="study.switch"]').click()
  await card(page, 'کلاس عصر').getByRole('button', { name: 'رفتن به تایمر' }).waitFor()
})

test('an exam’s tasks are grouped and asked after, and an archived one comes back', async () => {
  // Both tasks belong to the same section of one exam, which puts them under its heading.
  const piece = { exam_section_id: 'sepidar-11-2-bio-11', book_id: 1101 }
  const tasks = [
    { ...piece, title: 'زیست دیروز', due_date: day(-1) },
    { ...piece, title: 'زیست امروز', due_date: day(0) },
  ]
  const followed = [{ program_id: 'sepidar-11', picks: {}, target_percent: null }]
  await begin(tasks, { exams: { followed } })
  const { page } = await openDevice({})
  await press(page, 'زیست دیروز: خوندم')
  await page.getByRole('button', { name: /کار عقب‌افتاده/ }).waitFor({ state: 'detached' })

  const group = page.getByRole('region', { name: 'بودجهٔ آزمون سپیدار' })
  await press(group, 'ویرایش زیست امروز')
  await page.getByLabel('عنوان کار').fill('زیست، بعداً')
  await press(sheet(page, 'ویرایش کار'), 'بایگانی')
  // Yesterday's task has been answered for and today's is archived, so nothing is left to keep the
  // group on the page.
  await group.waitFor({ state: 'detached' })
  await press(page, /^بایگانی ۱ کار/)
  await press(page, 'برگردون')
  await press(sheet(page, 'بایگانی'), 'بستن')
  // The title was typed just before archiving and must have been kept, as the card comes back
  // under the new name.
  await group.getByRole('article', { name: 'زیست، بعداً' }).waitFor()
})
