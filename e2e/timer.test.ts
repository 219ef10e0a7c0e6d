import type { BrowserContext, Page } from 'playwright-core'
import { expect, test } from 'vitest'
import type { StudyEvent } from '../server/study/studyEvent'
import { defaultStudyPreferences } from '../src/study/data/records/preferences'
import { installShell } from './android/shell'
import { beginQuietly } from './support/beginQuietly'
import { openWorld, waitForApp } from './support/world'

const world = await openWorld()
const { control } = world
const mobile = '09120000012'
const patience = { timeout: 10_000 }

const alerts = { focus: '400,200,400,200,600', break: '250,150,250', checkin: '200,120,200' }

/** The study tab on a morning, with nothing that comes over it by itself. The clock is in the test's hands. */
async function openTimer({ shell = false, preferences = defaultStudyPreferences } = {}) {
  const now = '2027-02-06T10:00:00+03:30'
  await beginQuietly(control, mobile, { study: { preferences } })
  await control.setClock(now)

  const context = await world.newContext({ permissions: ['notifications'] })
  await context.clock.install({ time: new Date(now) })
  const android = shell ? await installShell(context) : null
  android?.answer('StudyTimer', 'checkPermissions', { notifications: 'granted' })
  if (android) await world.signInPhone(android, mobile)
  await context.addInitScript(() => {
    const felt: string[] = []
    Object.assign(window, { felt })
    navigator.vibrate = pattern => felt.push(String(pattern)) > 0
  })
  const page = await context.newPage()
  if (!android) await world.signIn(page, mobile)
  await page.goto('/#/study')
  // The first start is the slowest thing that a page does.
  await page.locator('.study-splash').waitFor({ state: 'detached', timeout: 30_000 })
  // Once there is a plan, the page opens on it.
  await page.locator('[data-coach="study.timer"]').click()
  await shows(page, '۲۵:۰۰')
  return { context, page, android: android! }
}

/** Nobody sees what a button has come to mean, and taps it, within some milliseconds. The app takes that for a stray tap. */
async function press(page: Page, name: string) {
  await page.evaluate(() => new Promise(requestAnimationFrame))
  await page.waitForTimeout(250)
  await page.getByRole('button', { name, exact: true }).click()
}
const chooseKind = (page: Page, name: string) =>
  page.getByRole('tablist', { name: 'نوع تایمر' }).getByRole('tab', { name }).click()
const shows = (page: Page, time: string) => page.getByRole('timer', { name: time, exact: true }).waitFor()
const reads = (page: Page, text: string) => page.getByText(text, { exact: true }).first().waitFor()
/** Since it was last asked. */
const feltAlerts = (page: Page) =>
  page.evaluate(() => (window as unknown as { felt: string[] }).felt.splice(0).filter(pattern => pattern.length > 10))

/** Until then the round has not begun, and time that passes is not its own. */
const runs = (page: Page) => page.getByRole('button', { name: 'توقف', exact: true }).waitFor()

async function startFreeStudy(page: Page) {
  await press(page, 'شروع')
  await page.getByRole('dialog').getByRole('button', { name: 'مطالعهٔ آزاد' }).click()
  await runs(page)
}

async function passTime(context: BrowserContext, seconds: number) {
  await control.advanceClock(seconds)
  await context.clock.fastForward(1000 * seconds)
}

const readEvents = async (type: string) =>
  (await control.readLog({ path: '/api/v1/study/sync' }))
    .filter(({ status }) => status === 200)
    .flatMap(({ body }) => (body as { events: StudyEvent[] }).events)
    .filter(event => event.type === type)

test('rounds and breaks take turns, and a cycle ends with the long break', async () => {
  const preferences = { ...defaultStudyPreferences, long_break_every: 2 }
  const { context, page } = await openTimer({ preferences })
  await startFreeStudy(page)
  for (const { length, done } of [
    { length: '۰۵:۰۰', done: '۱ از ۲ دور' },
    { length: '۱۵:۰۰', done: '۰ از ۲ دور' },
  ]) {
    await reads(page, 'روی این کار')
    await passTime(context, 1501)
    await shows(page, length)
    await reads(page, 'برای شروع آماده‌ای؟')
    await reads(page, 'بعد از استراحت، ادامهٔ')
    await page.getByRole('img', { name: done }).waitFor()
    expect(await feltAlerts(page)).toEqual([alerts.focus])

    await press(page, 'شروع')
    await runs(page)
    await passTime(context, 901)
    await shows(page, '۲۵:۰۰')
    expect(await feltAlerts(page)).toEqual([alerts.break])
    await press(page, 'شروع')
    await runs(page)
  }
  await expect.poll(() => readEvents('focus.complete'), patience).toHaveLength(2)
  const rounds = await readEvents('focus.complete')
  expect(rounds.map(event => event.payload.elapsed_seconds)).toEqual([1500, 1500])
})

test('a countdown of the student’s own length ends, and goes on for five minutes more', async () => {
  const { context, page } = await openTimer()
  await chooseKind(page, 'تایمر')
  await press(page, 'دلخواه')
  for (const name of ['کمتر', 'کمتر', 'بیشتر']) await press(page, name)
  await reads(page, '۴۰ دقیقه')
  await press(page, 'همین باشه')
  await shows(page, '۴۰:۰۰')

  await startFreeStudy(page)
  await passTime(context, 600)
  await expect.poll(() => page.getByRole('timer').getAttribute('aria-label')).toMatch(/^(۳۰:۰۰|۲۹:)/)
  await chooseKind(page, 'پومودورو')
  await reads(page, 'تایمر روشنه')
  await passTime(context, 1801)
  await reads(page, 'تایمر تموم شد')
  expect(await feltAlerts(page)).toEqual([alerts.focus])
  await shows(page, '۴۰:۰۰')
  await press(page, '+۵ دقیقه')
  await expect.poll(() => page.getByRole('timer').getAttribute('aria-label')).toMatch(/^(۰۵:۰۰|۰۴:)/)
  await expect.poll(() => readEvents('focus.start'), patience).toHaveLength(2)
  expect((await readEvents('focus.start')).map(event => event.payload.planned_seconds)).toEqual([2400, 300])
})

test('a stopwatch left alone stands still at its check-in, and goes on from there', async () => {
  const { context, page } = await openTimer()
  await chooseKind(page, 'کرنومتر')
  await shows(page, '۰۰:۰۰')
  await startFreeStudy(page)
  await passTime(context, 3001)
  await reads(page, 'هنوز داری می‌خونی؟')
  await reads(page, '۵۰ دقیقه گذشت. تا ۵ دقیقهٔ دیگه جواب بدی، ادامه می‌ده.')
  await expect.poll(() => feltAlerts(page)).toEqual([alerts.checkin])

  await passTime(context, 301)
  await reads(page, 'کرنومتر سر ۵۰ دقیقه ایستاد')
  await shows(page, '۵۰:۰۰')
  await expect.poll(() => feltAlerts(page)).toEqual([alerts.checkin])
  // The card is still coming in; a click that waits for it would scroll the tabs about.
  await page.getByRole('alert').getByRole('button', { name: 'ادامه' }).dispatchEvent('click')
  await reads(page, 'بلوک ۳')
  await expect.poll(() => readEvents('focus.resume'), patience).toHaveLength(1)
  await expect.poll(async () => (await readEvents('focus.pause'))[0]?.payload.elapsed_seconds, patience).toBe(3000)
})

test('a round ended early keeps its minutes', async () => {
  const { context, page } = await openTimer()
  await startFreeStudy(page)
  await passTime(context, 600)
  await press(page, 'توقف')
  await reads(page, 'متوقف شده')
  await press(page, 'پایان دور')
  await reads(page, '۱۰ دقیقه تمرکز ثبت شد')
  await reads(page, 'آفرین فقط برای دور کامل ۲۵ دقیقه‌ای')
  await shows(page, '۰۵:۰۰')
  expect(await feltAlerts(page)).toEqual([])
  await expect.poll(() => readEvents('focus.complete'), patience).toHaveLength(1)
  const elapsedSeconds = Number((await readEvents('focus.complete'))[0]?.payload.elapsed_seconds)
  expect(elapsedSeconds).toBeGreaterThanOrEqual(600)
  expect(elapsedSeconds).toBeLessThan(660)
})

test('on Android the phone’s own timer reports the end of a round', async () => {
  const { context, page, android } = await openTimer({ shell: true })
  await startFreeStudy(page)
  const callsOf = (method: string) => android.calls.filter(call => call.method === method).map(call => call.options)
  const lastState = () => (callsOf('setState').at(-1) as { state: Record<string, unknown> }).state
  await expect.poll(() => lastState().status).toBe('running')
  expect(callsOf('cue')).toEqual([{ kind: 'start', vibrate: true }])

  const running = lastState()
  await passTime(context, 1200)
  const at = new Date(Date.parse(String(running.endsAt))).toISOString()
  const ended = {
    ...{ ...running, phase: 'short', status: 'idle', durationSeconds: 300, elapsedSeconds: 0, completedFocuses: 1 },
    ...{ startedAt: null, segmentStartedAt: null, endsAt: null, updatedAt: Date.parse(at) },
    finalizedSessionId: running.sessionId,
  }
  const completed = { id: 'native-1', device_id: 'phone', type: 'focus.complete', entity_id: String(running.sessionId) }
  const payload = { elapsed_seconds: 1500, rounds: 1, planned_seconds: 1500, at }
  const event = { ...completed, payload, occurred_at: at, createdAt: Date.parse(at) }
  await shellReports(page, android, { state: ended, events: [event] })

  await shows(page, '۰۵:۰۰')
  await page.getByRole('img', { name: '۱ از ۴ دور' }).waitFor()
  await expect.poll(() => callsOf('acknowledgeEvents'), patience).toEqual([{ ids: ['native-1'] }])
  await expect.poll(() => readEvents('focus.complete'), patience).toHaveLength(1)
  expect(await feltAlerts(page)).toEqual([])
})

const shellReports = (page: Page, shell: Awaited<ReturnType<typeof installShell>>, snapshot: object) =>
  shell.send(page, 'StudyTimer', 'stateChanged', snapshot)

/** Runs in the page: the dial's label, and the digits that stand in their boxes, which a reel moves through. */
const readDial = (row: Element) => {
  const seen = [...row.children].map(box => {
    const { top, bottom } = box.getBoundingClientRect()
    const digit = [...box.querySelectorAll('span:not(:has(span))')].find(span => {
      const place = span.getBoundingClientRect()
      const isInBox = Math.abs(place.top - top) < 2 && Math.abs(place.bottom - bottom) < 2
      return isInBox && getComputedStyle(span).opacity === '1'
    })
    // One that is rolling is in no box.
    return box.textContent ? (digit?.textContent ?? '?') : ':'
  })
  return { label: row.ariaLabel, seen: seen.join('') }
}

test.each([
  ['پومودورو', 'no-preference'],
  ['پومودورو', 'reduce'],
  ['کرنومتر', 'no-preference'],
] as const)(
  'the digits that are seen tell the time, also after the phone has slept (%s, motion: %s)',
  async (kind, reducedMotion) => {
    await beginQuietly(control, mobile)
    const page = await world.open('/#/study', { mobile, reducedMotion, permissions: ['notifications'] })
    await waitForApp(page)
    await page.locator('[data-coach="study.timer"]').click()
    await chooseKind(page, kind)
    await startFreeStudy(page)
    const isRight = () =>
      page
        .getByRole('timer')
        .evaluate(readDial)
        .then(({ label, seen }) => label === seen || `${label} is shown as ${seen}`)
    for (const sleepMs of [0, 7000, 17_400, 9000, 600_000]) {
      await page.evaluate(ms => {
        const { now } = Date
        Date.now = () => now() + ms
        document.dispatchEvent(new Event('visibilitychange'))
      }, sleepMs)
      await expect.poll(isRight, { ...patience, interval: 70 }).toBe(true)
    }
  },
)

test('a round that runs by itself leaves the page at rest', async () => {
  await beginQuietly(control, mobile)
  const page = await world.open('/#/study', { mobile, permissions: ['notifications'] })
  await page.locator('[data-coach="study.timer"]').click()
  // The tabs that the student hasn't opened are drawn meanwhile, and nobody sees what moves in them.
  await page.waitForTimeout(5000)
  await startFreeStudy(page)
  const session = await page.context().newCDPSession(page)
  await session.send('Performance.enable')
  const countRestyles = async () => {
    const { metrics } = await session.send('Performance.getMetrics')
    return metrics.find(({ name }) => name === 'RecalcStyleCount')!.value
  }
  // What the tap has set in motion ends, and decoration rests.
  await page.waitForTimeout(11_000)
  const before = await countRestyles()
  await page.waitForTimeout(5000)
  expect((await countRestyles()) - before).toBeLessThan(25)
})

test('on a low screen the tutor’s button leaves the start button free', async () => {
  const { page } = await openTimer()
  await page.setViewportSize({ width: 360, height: 540 })
  const boxOf = async (name: string) => (await page.getByRole('button', { name, exact: true }).boundingBox())!
  const [start, ask] = await Promise.all(['شروع', 'بپرس از dazo'].map(boxOf))
  expect(start!.y + start!.height).toBeLessThan(ask!.y)
})

test('the note about changes that are not sent yet moves none of the timer’s buttons', async () => {
  const { context, page } = await openTimer()
  await startFreeStudy(page)
  const names = ['از نو', 'پایان دور', 'تمرکز ۲۵′', 'تنظیمات تایمر']
  const readPlaces = () => Promise.all(names.map(name => page.getByRole('button', { name, exact: true }).boundingBox()))
  const places = await readPlaces()
  await context.setOffline(true)
  await press(page, 'توقف')
  await page.getByText('تغییر روی دستگاه مانده').waitFor()
  // The note has opened by then.
  await page.waitForTimeout(600)
  expect(await readPlaces()).toEqual(places)
})

test('a small phone with large letters shows the texts of the dial and of the games whole', async () => {
  const { page } = await openTimer()
  await page.setViewportSize({ width: 360, height: 640 })
  await chooseKind(page, 'تایمر')
  await press(page, '۱۵′')
  const status = page.getByText('زیر ۲۰ دقیقه شعله نداره')
  await status.waitFor()
  /** How far the text reaches from the middle of the dial, compared with the dial's edge. */
  const reach = await status.evaluate(text => {
    const dial = text.closest('[data-phase]')!.getBoundingClientRect()
    const [x, y] = [dial.x + dial.width / 2, dial.y + dial.height / 2]
    const lines = [...text.getClientRects()]
    return Math.max(
      ...lines.map(line => Math.hypot(Math.max(x - line.left, line.right - x), line.bottom - 3 - y) / (dial.width / 2)),
    )
  })
  expect(reach).toBeLessThan(0.9)

  const value = page.getByRole('button', { name: /^چالش امروز ۵/ }).getByText('۵', { exact: true })
  await value.scrollIntoViewIfNeeded()
  const lineHeight = await value.evaluate(digit => {
    const size = 1.3 * Number.parseFloat(getComputedStyle(digit).fontSize)
    digit.style.fontSize = `${size}px`
    return digit.parentElement!.clientHeight / size
  })
  expect(lineHeight).toBeGreaterThan(1.1)
})
