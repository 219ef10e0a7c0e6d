/*
 * Checks that a focus round is booked once and with the right minutes, whatever windows, closed
 * pages or the Android shell do meanwhile. Most tests sign in on a browser with a frozen start
 * time, open one or two windows in the same context, start a round and let time leap. They then
 * compare what the windows show with the events in the sync requests that the server accepted, and
 * in part with its bootstrap answer. Before a leap they wait for whatever has to reach the server
 * first, as a leap can cut a running call short.
 */
import type { BrowserContext, Page } from 'playwright-core'
import { expect, test, vi } from 'vitest'
import type { StudyEvent } from '../server/study/studyEvent'
import { minuteMs } from '../src/core/time/durations'
import { beginQuietly } from './support/beginQuietly'
import { storedRecords } from './support/storedRecords'
import { openWorld, waitForApp } from './support/world'

const world = await openWorld()
const { control } = world
const mobile = '09120000012'
const syncPath = '/api/v1/study/sync'
/** The first start is the slowest thing that a page does. */
const patience = { timeout: 60_000 }

// Two windows start the app at once, which is slow on a busy machine.
vi.setConfig({ testTimeout: 240_000 })

/**
 * Looks only inside the main region and skips hidden matches, so a button of the same name on a
 * tab out of view is not pressed.
 */
const button = (page: Page, name: string) =>
  page.getByRole('main').getByRole('button', { name, exact: true }).filter({ visible: true }).first()
const isRunning = (page: Page) => button(page, 'توقف').waitFor(patience)
const isPaused = (page: Page) => page.getByText('متوقف شده', { exact: true }).waitFor(patience)

/** The study tab with its timer, in a new window. */
async function openTimer(context: BrowserContext) {
  const page = await context.newPage()
  await page.goto('/#/study')
  await waitForApp(page)
  await page.locator('[data-coach="study.timer"]').click()
  await page.getByRole('timer').waitFor()
  return page
}

async function startRound(page: Page) {
  await button(page, 'شروع').click()
  await page.getByRole('dialog').getByRole('button', { name: 'مطالعهٔ آزاد' }).click()
  // Time may leap only after this, or it would pass before the round has begun.
  await isRunning(page)
}

/** The student's browser, whose clock and the server's begin at the instant. */
async function signIn(now: string) {
  await beginQuietly(control, mobile)
  await control.setClock(now)
  const context = await world.newContext({ permissions: ['notifications'], reducedMotion: 'reduce' })
  context.setDefaultTimeout(patience.timeout)
  // Installed on the context before its first page, so all later windows share this clock and leap
  // together.
  await context.clock.install({ time: new Date(now) })
  const page = await context.newPage()
  await world.signIn(page, mobile)
  // The session stays in the context when the page closes, so each test opens just the windows it
  // needs.
  await page.close()
  return context
}

async function passTime(context: BrowserContext, minutes: number) {
  // The server takes seconds, the browser milliseconds. The server moves first, so events made
  // during the leap do not lie in its future.
  await control.advanceClock(60 * minutes)
  await context.clock.fastForward(minuteMs * minutes)
}

/** As when the student looks at another tab. */
async function setHidden(page: Page, hidden: boolean) {
  await page.evaluate(hidden => {
    // The browser defines both properties on the prototype, and an own property on the document
    // covers them. It must be configurable, or the second call, which shows the page again, would
    // throw. The event comes last because its listeners read the new values.
    Object.defineProperty(document, 'hidden', { value: hidden, configurable: true })
    Object.defineProperty(document, 'visibilityState', { value: hidden ? 'hidden' : 'visible', configurable: true })
    document.dispatchEvent(new Event('visibilitychange'))
  }, hidden)
}

/** The batches that the server took. */
const readBatches = async () =>
  (await control.readLog({ path: syncPath }))
    .filter(({ status }) => status === 200)
    .map(({ body }) => (body as { events: StudyEvent[] }).events)
/**
 * An event that was accepted twice also appears twice here, so a length of 1 rules out double
 * booking.
 */
const readEvents = async (type: string) => (await readBatches()).flat().filter(event => event.type === type)

const bootstrapOf = (page: Page) =>
  page.evaluate(async () => {
    // Asked from inside the page, so that the student's cookies go along.
    const answer = await fetch('/api/v1/study/bootstrap')
    return answer.json()
  })

test('a round paused in one window stays paused, whatever a hidden one remembers', async () => {
  const context = await signIn('2027-02-06T10:00:00+03:30')
  const [first, second] = [await openTimer(context), await openTimer(context)]
  await startRound(first)
  // Only the first window was pressed, so the second must have learnt of the round by itself.
  await isRunning(second)
  await setHidden(second, true)
  await passTime(context, 10)
  await button(first, 'توقف').click()
  await isPaused(first)
  // The pause has to be on the server before time goes on.
  await expect.poll(() => readEvents('focus.pause'), patience).toHaveLength(1)

  // With the ten minutes before, 30 have passed, more than a round of 25. A window that took the
  // round for running would now end it.
  await passTime(context, 20)
  // Real time, in which a wrongly ended round could still reach the other window or the server.
  await second.waitForTimeout(1500)
  await setHidden(second, false)
  // Ten of 25 minutes are used, which leaves 15:00, or 14 and some seconds if the round ran a
  // little longer.
  for (const page of [first, second]) {
    await isPaused(page)
    // Some seconds passed before the round began, and during it.
    expect(await page.getByRole('timer').getAttribute('aria-label')).toMatch(/^(۱۵:۰۰|۱۴:)/)
  }
  expect(await readEvents('focus.complete')).toEqual([])
})

test('a round that ends while two windows look on is booked once', async () => {
  const context = await signIn('2027-02-06T10:00:00+03:30')
  const [first, second] = [await openTimer(context), await openTimer(context)]
  await startRound(first)
  await isRunning(second)
  await expect.poll(() => readEvents('focus.start'), patience).toHaveLength(1)
  // The leap ends a call whose answer is still on its way, and its events would rightly be sent again.
  await expect.poll(() => storedRecords(first, 'orvane-study', 'outbox'), patience).toEqual([])
  // One minute past the end, in a single leap for both windows, so both find the round over at the
  // same moment.
  await passTime(context, 26)
  for (const page of [first, second]) {
    await page.getByRole('timer', { name: '۰۵:۰۰' }).waitFor(patience)
    await page.getByRole('img', { name: '۱ از ۴ دور' }).waitFor()
  }
  await expect.poll(() => readEvents('focus.complete'), patience).toHaveLength(1)
  // The first completion on the server does not rule out a second one waiting to be sent. The
  // windows share this outbox, so once it is empty the count below is final.
  await expect.poll(() => storedRecords(first, 'orvane-study', 'outbox'), patience).toEqual([])
  expect(await readEvents('focus.complete')).toHaveLength(1)
  // Only the planned 25 * 60 = 1500 seconds are booked, although 26 minutes went by.
  expect((await bootstrapOf(first)).today).toMatchObject({ focus_seconds: 1500, completed_pomodoros: 1 })
  const sent = (await readBatches()).flat().map(({ id }) => id)
  // A set drops repeated ids, so equal sizes mean that no event was accepted twice.
  expect(new Set(sent).size).toBe(sent.length)
})

test('a round whose page was closed before midnight gives each day its minutes', async () => {
  const context = await signIn('2027-02-06T23:50:00+03:30')
  const evening = await openTimer(context)
  await startRound(evening)
  await expect.poll(() => readEvents('focus.start'), patience).toHaveLength(1)
  await evening.close()
  // Nine hours after 23:50 it is 08:50 on the next day, and no page was open when the round ended.
  await passTime(context, 9 * 60)

  const morning = await context.newPage()
  await morning.goto('/#/study')
  await expect.poll(() => readEvents('focus.complete'), patience).toHaveLength(1)
  const { days, today } = await bootstrapOf(morning)
  const [yesterday, now] = days.slice(-2)
  expect(yesterday.date).toBe('2027-02-06')
  // A round begun at 23:50:20 would give 580 seconds to the first day and 920 to the second,
  // together 1500.
  expect(yesterday.focus_seconds + now.focus_seconds).toBe(1500)
  // How long after ten to twelve the round began depends on the machine.
  const [start] = await readEvents('focus.start')
  const secondsToMidnight = (Date.parse('2027-02-07T00:00:00+03:30') - Date.parse(start!.occurred_at)) / 1000
  // A precision of -1 allows a difference of less than 5 seconds.
  expect(yesterday.focus_seconds).toBeCloseTo(secondsToMidnight, -1)
  expect(today.focus_seconds).toBe(now.focus_seconds)
})

test('the Android app takes over what its timer did meanwhile, and draws the widget', async () => {
  await beginQuietly(control, mobile)
  const { shell, page } = await world.openPhone(mobile)
  page.setDefaultTimeout(patience.timeout)
  // One minute ago, so the event lies in the past when the app takes it over.
  const at = new Date(Date.now() - 60_000).toISOString()
  const completed = { id: 'native-1', device_id: 'phone', type: 'focus.complete', entity_id: 'round', occurred_at: at }
  const payload = { elapsed_seconds: 1500, rounds: 1, planned_seconds: 1500, at }
  const events = [{ ...completed, payload, createdAt: Date.parse(at) }]
  // The answer is in place before the study tab opens and asks for it.
  shell.answer('StudyTimer', 'getState', { state: null, events })
  await page.goto('/#/study')
  const callsOf = (method: string) => shell.calls.filter(call => call.method === method).map(({ options }) => options)
  // The array must match in length too, so the event is acknowledged in exactly one call. The id
  // stays the same on its way to the server, which the next check shows.
  await expect.poll(() => callsOf('acknowledgeEvents'), patience).toMatchObject([{ ids: ['native-1'] }])
  await expect.poll(() => readEvents('focus.complete'), patience).toMatchObject([{ id: 'native-1', payload }])

  await expect.poll(() => callsOf('setWidgetArt'), patience).toHaveLength(1)
  const [art] = callsOf('setWidgetArt') as { seated: string; away: string }[]
  const sizeOf = (picture: string) => {
    const png = Buffer.from(picture, 'base64')
    // A PNG carries its name in bytes 1 to 3, and its width and height as big-endian numbers at
    // bytes 16 and 20. That tells the size without decoding the picture.
    return [png.toString('latin1', 1, 4), png.readUInt32BE(16), png.readUInt32BE(20)]
  }
  expect([art!.seated, art!.away].map(sizeOf)).toEqual([
    ['PNG', 480, 267],
    ['PNG', 480, 267],
  ])
  // Equal sizes could also come from one picture sent twice.
  expect(art!.seated).not.toBe(art!.away)
})
