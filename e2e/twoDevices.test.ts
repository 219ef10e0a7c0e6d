/*
 * Plays one student on a phone and a laptop, and checks that rounds, tasks and settings come out
 * the same on both and on the server, whatever happens to networks, clocks and sleeping pages.
 * Time is scripted: the server and both browsers start at one moment and `passMinutes` moves them
 * on together. A test signs in twice, acts on the pages, waits until the log of sync requests
 * holds the expected events, and then compares the server's figures with what the devices show.
 * `devices` is shared by the helpers, and `signInTwice` has to fill it before time can pass on the
 * pages.
 */
import type { BrowserContext, Page } from 'playwright-core'
import { expect, test, vi } from 'vitest'
import type { StudyEvent } from '../server/study/studyEvent'
import { toPersianDigits } from '../src/core/format/persian'
import { minuteMs } from '../src/core/time/durations'
import type { StudyPreferences } from '../src/study/data/records/preferences'
import type { StudyBootstrap } from '../src/study/data/records/replies'
import { byId } from '../src/study/data/records/unchanged'
import { beginQuietly } from './support/beginQuietly'
import { planTasks } from './support/planTasks'
import { openWorld } from './support/world'

const world = await openWorld()
const { control } = world
const mobile = '09120000012'
const syncPath = '/api/v1/study/sync'
const bootstrapPath = '/api/v1/study/bootstrap'
const patience = { timeout: 15_000 }

// Each test starts the app on two devices, which is slow on a busy machine.
vi.setConfig({ testTimeout: 120_000 })

/**
 * The phone comes first and the laptop second, in the same order as the pages that `signInTwice`
 * returns.
 */
let devices: BrowserContext[] = []

/** One student, signed in on two devices whose clocks are in the test's hands. Neither shows the app yet. */
async function signInTwice(preferences: Partial<StudyPreferences> = {}, plan: object = {}) {
  // The tests with tasks make them due on this same day, so the two dates have to change together.
  const now = '2027-02-06T10:00:00+03:30'
  await beginQuietly(control, mobile, { study: { preferences, ...plan } })
  await control.setClock(now)
  const newDevice = () => world.newContext({ permissions: ['notifications'], reducedMotion: 'reduce' })
  devices = await Promise.all([newDevice(), newDevice()])
  // Installed before a page exists, so that the app never sees the real time.
  await Promise.all(devices.map(device => device.clock.install({ time: new Date(now) })))
  const pages: Page[] = []
  // One after the other, because time has to pass between the two codes. When both are in, the
  // clocks stand at 10:06.
  for (const device of devices) {
    pages.push(await device.newPage())
    await world.signIn(pages.at(-1)!, mobile)
    // The server sends a number no second code at once.
    await passMinutes(3)
  }
  return pages as [phone: Page, laptop: Page]
}

/**
 * After `closeApp` this starts the app afresh, with what the device has stored.
 */
async function openTimer(page: Page) {
  await page.goto('/#/study')
  await page.locator('.study-splash').waitFor({ state: 'detached', timeout: 30_000 })
  await page.locator('[data-coach="study.timer"]').click()
  await page.getByRole('timer').waitFor()
}

/**
 * Leaves the app but keeps the browser context, so the sign-in and the stored data are still there
 * when the app is opened again.
 */
const closeApp = (page: Page) => page.goto('about:blank')

/**
 * The server counts in seconds and the browsers in milliseconds. `fastForward` jumps and fires a
 * due timer at most once, much like a device that wakes from sleep.
 */
async function passMinutes(minutes: number) {
  await control.advanceClock(60 * minutes)
  await Promise.all(devices.map(device => device.clock.fastForward(minuteMs * minutes)))
}

/**
 * Overrides what the browser says about the page and then tells the app. `configurable` lets the
 * next call define the properties again. The event is sent even if nothing changed, so `false` on
 * a visible page still works as coming back into view.
 */
const setHidden = (page: Page, hidden: boolean) =>
  page.evaluate(hidden => {
    Object.defineProperty(document, 'hidden', { value: hidden, configurable: true })
    Object.defineProperty(document, 'visibilityState', { value: hidden ? 'hidden' : 'visible', configurable: true })
    document.dispatchEvent(new Event('visibilitychange'))
  }, hidden)

const setOffline = (page: Page, offline: boolean) => page.context().setOffline(offline)
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).first()
/**
 * Sends the event straight to the button, without Playwright's checks that it is in view, at rest
 * and not covered.
 */
const press = (page: Page, name: string) => button(page, name).dispatchEvent('click')
const reads = (page: Page, text: string) => page.getByText(text, { exact: true }).first().waitFor(patience)
/**
 * The stop button is there only while a round is running, so it stands for one.
 */
const runs = (page: Page) => button(page, 'توقف').waitFor(patience)
const dial = (page: Page) => page.getByRole('timer').getAttribute('aria-label')

const card = (page: Page) => page.getByRole('article', { name: 'زیست', exact: true })

/** An event that was sent again, for example after a 401, is listed once. */
async function readEvents(type: string) {
  // A sync request may carry several events, so the bodies are flattened into one list before
  // repeats are dropped.
  const sent = (await control.readLog({ path: syncPath })).flatMap(
    ({ body }) => (body as { events: StudyEvent[] }).events,
  )
  return [...byId(sent).values()].filter(event => event.type === type)
}
/**
 * Content with a single event of the type. Whoever waits for a second one has to check the number,
 * as the test with two rounds does.
 */
const arrives = (type: string) => expect.poll(() => readEvents(type), patience).not.toEqual([])

/**
 * Asks from inside the page, as the signed-in student, and past the app's own copy of the data.
 * The page has to be online.
 */
const readServer = (page: Page): Promise<StudyBootstrap> =>
  page.evaluate(async path => (await fetch(path)).json(), bootstrapPath)

async function startFreeStudy(phone: Page, preferences?: Partial<StudyPreferences>) {
  await openTimer(phone)
  // The dial at zero shows that the stopwatch setting has reached the page. Starting sooner could
  // begin a round in another mode.
  if (preferences?.timer_mode === 'stopwatch') await expect.poll(() => dial(phone), patience).toBe('۰۰:۰۰')
  await press(phone, 'شروع')
  const free = phone.getByRole('dialog').getByRole('button', { name: 'مطالعهٔ آزاد' })
  await free.waitFor()
  // Nobody taps within some milliseconds what has only just come, and the app would take it for a stray tap.
  await phone.waitForTimeout(250)
  await free.click()
  await arrives('focus.start')
}

async function startOnPhone(preferences?: Partial<StudyPreferences>) {
  const [phone, laptop] = await signInTwice(preferences)
  await startFreeStudy(phone, preferences)
  return { phone, laptop }
}

/** The student starts a round on the phone, and the laptop takes it over. */
async function shareRound(preferences?: Partial<StudyPreferences>) {
  // The start has reached the server by the time this returns, so the laptop finds a running round
  // when it opens.
  const { phone, laptop } = await startOnPhone(preferences)
  await openTimer(laptop)
  await runs(laptop)
  return { phone, laptop }
}

/**
 * A running round is stopped first and ended from there. The stop counts as a pause, so a test
 * that counts `focus.pause` has to do so before calling this.
 */
async function endRound(page: Page) {
  await press(page, 'توقف')
  await reads(page, 'متوقف شده')
  await press(page, 'پایان دور')
}

/** The few seconds that a test itself takes may round a figure up. A round counts only once it has ended. */
async function showsToday(page: Page, minutes: number) {
  // 25 becomes ۲۵دقیقه and 90 becomes ۱:۳۰ساعت. The pattern also takes the next minute, so for 5
  // the card may say ۵ or ۶.
  const figure = (minutes: number) =>
    minutes < 60 ? `${minutes}دقیقه` : `${Math.floor(minutes / 60)}:${minutes % 60}ساعت`
  const text = minutes
    ? toPersianDigits(`امروز(${figure(minutes)}|${figure(minutes + 1)})`)
    : 'هنوز شروع نکردی|الان داری می‌خونی'
  const card = page.getByRole('region', { name: 'مطالعهٔ امروز' })
  await expect.poll(() => card.textContent(), patience).toMatch(new RegExp(text))
}

/** No round is open, the server has these minutes, and both devices show them and the same dial. */
async function expectBooked(minutes: number, phone: Page, laptop: Page) {
  // An event is in the log before the server has taken it. A page that asks too soon would still see the round.
  await expect.poll(async () => (await readServer(phone)).active_session, patience).toBeNull()
  for (const page of [phone, laptop]) {
    // Coming back into view makes a page ask the server at once.
    await setHidden(page, false)
    // The start button is back only when the page no longer holds a round.
    await button(page, 'شروع').waitFor(patience)
    await showsToday(page, minutes)
  }
  // Whole minutes are compared: 1510 seconds still count as 25.
  expect(Math.floor((await readServer(phone)).today.focus_seconds / 60)).toBe(minutes)
  // The dials are compared with each other and not with a fixed time, so this fits any timer mode.
  await expect.poll(async () => (await dial(laptop)) === (await dial(phone)), patience).toBe(true)
}

// Both rows study 51 minutes, confirm on the phone, and study 39 more, which has to make 90 in
// full.
test.each([
  ['a hidden tab on the laptop', false],
  ['the laptop, which cannot know of the answer on an offline phone,', true],
])('%s takes no minutes from a confirmed stopwatch', async (_, isPhoneOffline) => {
  const { phone, laptop } = await shareRound({ timer_mode: 'stopwatch' })
  await (isPhoneOffline ? setOffline(phone, true) : setHidden(laptop, true))
  await passMinutes(51)
  await press(phone, 'ادامه می‌دم')
  // Offline, nothing can reach the log, so the phone's own note about an unsent change shows that
  // the tap was taken.
  await (isPhoneOffline
    ? phone.getByText('تغییر روی دستگاه مانده').waitFor({ state: 'attached' })
    : arrives('focus.checkin'))
  await passMinutes(39)
  // The laptop has not heard of the confirmation and pauses the round. Once the phone is back, its
  // earlier answer has to undo that pause, without any loss of minutes.
  if (isPhoneOffline) {
    await arrives('focus.pause')
    await setOffline(phone, false)
    await arrives('focus.resume')
  }
  await setHidden(laptop, false)
  await runs(laptop)
  expect(await readEvents('focus.pause')).toHaveLength(isPhoneOffline ? 1 : 0)

  await endRound(phone)
  await arrives('focus.complete')
  await expectBooked(90, phone, laptop)
})

// Ten minutes of study are followed by an hour of pause. The device that slept only knows of a
// running round, which by its own clock would have run out long ago.
test.each(['laptop', 'phone'])('the %s sleeps through a pause and books nothing on a slow line', async sleeping => {
  const { phone, laptop } = await shareRound()
  const [asleep, awake] = sleeping === 'laptop' ? [laptop, phone] : [phone, laptop]
  await closeApp(asleep)
  await passMinutes(10)
  await press(awake, 'توقف')
  await arrives('focus.pause')
  await passMinutes(60)
  // With the server's answer two seconds late, the app first has only its own old data. It must
  // not complete the round from that.
  await control.addFault({ path: bootstrapPath, delay: 2000 })
  await openTimer(asleep)
  await reads(asleep, 'متوقف شده')
  await control.clearFaults()
  expect(await readEvents('focus.complete')).toEqual([])

  await press(asleep, 'پایان دور')
  await reads(asleep, '۱۰ دقیقه تمرکز ثبت شد')
  await arrives('focus.complete')
  await expectBooked(10, phone, laptop)
})

test('a pause made offline does not bring back a round that was ended', async () => {
  const { phone, laptop } = await shareRound()
  await setOffline(laptop, true)
  await passMinutes(5)
  await endRound(phone)
  await arrives('focus.complete')
  await passMinutes(1)
  // By now the round has been over for a minute. This late pause is sent when the laptop is back,
  // and the round must stay ended with 5 minutes.
  await press(laptop, 'توقف')
  await reads(laptop, 'متوقف شده')
  await passMinutes(1)
  await setOffline(laptop, false)
  await button(laptop, 'شروع').waitFor(patience)
  await expectBooked(5, phone, laptop)
})

test('a round that was ended offline stops on the device that took it over afterwards', async () => {
  const { phone, laptop } = await startOnPhone()
  await setOffline(phone, true)
  await passMinutes(5)
  await endRound(phone)
  await reads(phone, '۵ دقیقه تمرکز ثبت شد')
  await passMinutes(1)
  // The server still takes the round for a running one, because the phone ended it offline a
  // minute ago. The laptop therefore joins a round that is already over.
  await openTimer(laptop)
  await runs(laptop)
  await setOffline(phone, false)
  await arrives('focus.complete')
  await expectBooked(5, phone, laptop)
})

test('a round counts up to the next one, which was begun on a laptop without a network', async () => {
  const [phone, laptop] = await signInTwice()
  await openTimer(laptop)
  // The dialog's script is fetched late, so it is opened before the network goes.
  await press(laptop, 'شروع')
  const freeStudy = laptop.getByRole('dialog').getByRole('button', { name: 'مطالعهٔ آزاد' })
  await freeStudy.waitFor(patience)
  await setOffline(laptop, true)
  await startFreeStudy(phone)
  await passMinutes(20)
  // Begins the second round at minute 20, while the first still runs on the phone. The first has
  // to end here, so 20 and 2 minutes make 22, with none counted twice.
  await freeStudy.click()
  await runs(laptop)
  await passMinutes(2)
  await setOffline(laptop, false)
  await arrives('focus.complete')
  await endRound(laptop)
  // The first round's event is already in the log, so `arrives` would not wait for the second.
  await expect.poll(() => readEvents('focus.complete'), patience).toHaveLength(2)
  await expectBooked(22, phone, laptop)
})

test('with no network at all, the round ends where it began and counts once', async () => {
  const { phone, laptop } = await shareRound()
  for (const page of [phone, laptop]) await setOffline(page, true)
  await passMinutes(26)
  // The round of 25 minutes has run out on both. Only the phone, where it began, may count it by
  // itself; the laptop shows nothing for today until it hears from the server.
  await showsToday(phone, 25)
  await showsToday(laptop, 0)
  await setOffline(phone, false)
  await arrives('focus.complete')
  await setOffline(laptop, false)
  await expectBooked(25, phone, laptop)
  expect(await readEvents('focus.complete')).toHaveLength(1)
})

test('a round that runs out on both devices counts once, also while the answers are lost', async () => {
  const { phone, laptop } = await shareRound()
  // Without `times` the fault stays on until the end of the test. The events get through but the
  // replies don't, so both devices have reason to send again, and the total must still be 25 and
  // not 50.
  await control.addFault({ path: syncPath, cut: 'after' })
  await passMinutes(26)
  await arrives('focus.complete')
  for (const page of [phone, laptop]) {
    await closeApp(page)
    await openTimer(page)
  }
  await expectBooked(25, phone, laptop)
})

test('a round begun on a phone whose clock is an hour slow runs on when the laptop opens', async () => {
  const [phone, laptop] = await signInTwice()
  // Signing in twice has moved the other clocks to 10:06, so this is exactly one hour behind.
  // `passMinutes` moves each clock by the same amount, which keeps the gap.
  await devices[0]!.clock.setSystemTime(new Date('2027-02-06T09:06:00+03:30'))
  await startFreeStudy(phone)
  await arrives('focus.resume')
  await passMinutes(5)
  await openTimer(laptop)
  await runs(laptop)
  await endRound(laptop)
  await arrives('focus.complete')
  await expectBooked(5, phone, laptop)
})

test('work that was done on the phone today goes on at once on a laptop that was last used yesterday', async () => {
  const plan = planTasks([{ title: 'زیست', due_date: '2027-02-06' }])
  const [phone, laptop] = await signInTwice({ timer_mode: 'countdown' }, plan)
  // Makes the laptop believe that it was last used the day before. It is set before the app's
  // timer opens there, so that the app starts with it.
  await laptop.evaluate(() => localStorage.setItem('velmor-focus-work-day:v1', '2027-02-05'))
  await openTimer(phone)
  await press(phone, 'شروع')
  await phone.getByRole('dialog').getByRole('button', { name: /^زیست/ }).click()
  await arrives('focus.start')
  await passMinutes(5)
  await endRound(phone)
  await arrives('focus.complete')
  await openTimer(laptop)
  await showsToday(laptop, 5)
  // No task is chosen in a dialog this time: the start has to go straight on with the phone's
  // work.
  await press(laptop, 'شروع')
  await runs(laptop)
})

test("a tap on a new device before its first answer keeps the account's settings", async () => {
  const settings = { focus_minutes: 50, countdown_minutes: 30, presence_enabled: false }
  const [phone] = await signInTwice(settings)
  // The app has to open without the account's settings, so the tap on the countdown shows 45:00 at
  // first. Once the server answers, the account's own 30:00 has to take its place.
  await control.addFault({ path: bootstrapPath, status: 503 })
  await openTimer(phone)
  await phone.getByLabel('نوع تایمر').getByRole('tab', { name: 'تایمر' }).click()
  await expect.poll(() => dial(phone), patience).toBe('۴۵:۰۰')
  await control.clearFaults()
  await setHidden(phone, false)
  await expect.poll(() => dial(phone), patience).toBe('۳۰:۰۰')
  // Only the timer mode may have changed. Had the new device sent its defaults along, the 50 and
  // 30 minutes would be lost here.
  await expect
    .poll(async () => (await readServer(phone)).preferences, patience)
    .toMatchObject({ ...settings, timer_mode: 'countdown' })
})

test.each([
  ['the phone was', true, false],
  ['the laptop was', false, true],
  ['both were', true, true],
])(
  'a tick with its tests and a second round are both kept, although %s without a network',
  async (_, isPhoneAway, isLaptopAway) => {
    const metrics = [{ kind: 'tests' as const, target: 40, done: 0, label: '' }]
    const [phone, laptop] = await signInTwice({}, planTasks([{ title: 'زیست', due_date: '2027-02-06', metrics }]))
    for (const page of [phone, laptop]) {
      await page.goto('/#/study/tasks')
      await card(page).waitFor(patience)
    }
    // The sheets are opened first, because their scripts are fetched late.
    await press(phone, 'تست: ۰ از ۴۰، ثبت')
    await button(phone, '+۲۰').waitFor(patience)
    await press(laptop, 'ویرایش زیست')
    await button(laptop, 'دور بیشتر').waitFor(patience)
    await setOffline(phone, isPhoneAway)
    await setOffline(laptop, isLaptopAway)
    // Sets the edits apart in time: the phone's come two minutes after the connections were cut,
    // and the laptop's two minutes after those.
    await passMinutes(2)
    await press(phone, '+۲۰')
    await press(phone, 'ثبت')
    await press(phone, 'انجام شد')
    await card(phone).getByText('۲۰ از ۴۰ تست').waitFor()
    await passMinutes(2)
    await press(laptop, 'دور بیشتر')
    await press(laptop, 'بستن')
    await passMinutes(2)
    // Both come back at once, so the result must not depend on whose changes arrive first.
    await Promise.all([phone, laptop].map(page => setOffline(page, false)))
    // Polled every four seconds and not faster, because each call interrupts the pages, and they
    // need time to finish sending in between.
    async function readTasks() {
      // Coming back into view makes a page ask the server at once, and breaks off what it is asking.
      for (const page of [phone, laptop]) await setHidden(page, false)
      return (await readServer(phone)).tasks
    }
    // Each device may have to ask and send several times in a row, which a busy machine draws out.
    await expect
      .poll(readTasks, { timeout: 45_000, interval: 4000 })
      .toMatchObject([{ is_completed: true, estimated_pomodoros: 2, metrics: [{ done: 20 }] }])
    // The server has everything by now. This checks that each device also shows the other's
    // change: the tick, 20 of 40 tests and the second round.
    for (const page of [phone, laptop]) {
      await setHidden(page, false)
      await card(page).getByRole('button', { name: 'باز کردن دوباره' }).waitFor(patience)
      await card(page).getByText('۲۰ از ۴۰ تست').waitFor(patience)
      await card(page)
        .getByText(/^۲ دور/)
        .waitFor(patience)
    }
  },
)
