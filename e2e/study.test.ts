import type { BrowserContext, Page } from 'playwright-core'
import { expect, test } from 'vitest'
import type { StudyEvent } from '../server/study/studyEvent'
import { installShell } from './android/shell'
import { openWorld } from './support/world'

const world = await openWorld()
const { control } = world
const mobile = '09120000012'
const syncPath = '/api/v1/study/sync'
const patience = { timeout: 10_000 }

const figure = (page: Page, name: string) => page.locator(`[data-figure="${name}"]`)
const readValue = async (page: Page, name: string) => Number(await figure(page, name).getAttribute('data-value'))
const waitForValue = (page: Page, name: string, value: string | number) =>
  page.locator(`[data-figure="${name}"][data-value="${value}"]`).waitFor()
const press = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).click()

async function openStudy(context: BrowserContext) {
  const page = await context.newPage()
  await page.goto('/dev/study')
  await waitForValue(page, 'stored', 'خوانده شد')
  await waitForValue(page, 'pending', 0)
  return page
}

/** The student's browser. With an instant, its clock and the server's begin there. */
async function signIn(now?: string) {
  await control.reset()
  if (now) await control.setClock(now)
  const context = await world.newContext()
  if (now) await context.clock.install({ time: new Date(now) })
  const page = await context.newPage()
  await world.signIn(page, mobile)
  await page.close()
  return context
}

async function passTime(context: BrowserContext, minutes: number) {
  await control.advanceClock(60 * minutes)
  await context.clock.fastForward(60_000 * minutes)
}

/** As when the student looks at another tab. */
async function setHidden(page: Page, hidden: boolean) {
  await page.evaluate(hidden => {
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
const readEvents = async (type: string) => (await readBatches()).flat().filter(event => event.type === type)

const bootstrapOf = (page: Page) =>
  page.evaluate(async () => {
    const answer = await fetch('/api/v1/study/bootstrap')
    return answer.json()
  })

test('a round paused in one window stays paused, whatever a hidden one remembers', async () => {
  const context = await signIn('2027-02-06T10:00:00+03:30')
  const [first, second] = [await openStudy(context), await openStudy(context)]
  await press(first, 'شروع')
  await waitForValue(second, 'status', 'running')
  await setHidden(second, true)
  await passTime(context, 10)
  await press(first, 'مکث')
  await waitForValue(first, 'status', 'paused')
  await waitForValue(first, 'pending', 0)

  await passTime(context, 20)
  await second.waitForTimeout(1500)
  await setHidden(second, false)
  for (const page of [first, second]) await waitForValue(page, 'status', 'paused')
  expect(await readValue(second, 'elapsed')).toBeGreaterThanOrEqual(600)
  expect(await readValue(second, 'elapsed')).toBeLessThan(700)
  expect(await readEvents('focus.complete')).toEqual([])
})

test('a round that ends while two windows look on is booked once', async () => {
  const context = await signIn('2027-02-06T10:00:00+03:30')
  const [first, second] = [await openStudy(context), await openStudy(context)]
  await press(first, 'شروع')
  await waitForValue(second, 'status', 'running')
  await waitForValue(first, 'pending', 0)
  await passTime(context, 26)
  for (const page of [first, second]) await waitForValue(page, 'phase', 'short')
  await expect.poll(() => readEvents('focus.complete'), patience).toHaveLength(1)
  for (const page of [first, second]) {
    await waitForValue(page, 'pending', 0)
    await waitForValue(page, 'today', 1500)
    await waitForValue(page, 'rounds', 1)
  }
  expect(await readEvents('focus.complete')).toHaveLength(1)
  const sent = (await readBatches()).flat().map(({ id }) => id)
  expect(new Set(sent).size).toBe(sent.length)
})

test('a round whose page was closed before midnight gives each day its minutes', async () => {
  const context = await signIn('2027-02-06T23:50:00+03:30')
  const evening = await openStudy(context)
  await press(evening, 'شروع')
  await waitForValue(evening, 'status', 'running')
  await expect.poll(() => readEvents('focus.start'), patience).toHaveLength(1)
  await evening.close()
  await passTime(context, 9 * 60)

  const morning = await context.newPage()
  await morning.goto('/dev/study')
  await expect.poll(() => readEvents('focus.complete'), patience).toHaveLength(1)
  const { days, today } = await bootstrapOf(morning)
  const [yesterday, now] = days.slice(-2)
  expect(yesterday.date).toBe('2027-02-06')
  expect(yesterday.focus_seconds + now.focus_seconds).toBe(1500)
  // The round began some seconds after ten to twelve.
  expect(Math.round(yesterday.focus_seconds / 60)).toBe(10)
  expect(today.focus_seconds).toBe(now.focus_seconds)
})

test('250 changes made offline reach the server in three batches, oldest first', async () => {
  const context = await signIn()
  const page = await openStudy(context)
  await context.setOffline(true)
  await press(page, '۲۵۰ کار')
  await waitForValue(page, 'confirmed', 250)
  expect(await readValue(page, 'pending')).toBe(250)
  await context.setOffline(false)
  await waitForValue(page, 'pending', 0)

  const batches = await readBatches()
  expect(batches.map(events => events.length)).toEqual([100, 100, 50])
  const times = batches.flat().map(event => event.occurred_at)
  expect(times).toEqual([...times].sort())
  expect((await bootstrapOf(page)).tasks).toHaveLength(250)
  expect(await readValue(page, 'tasks')).toBe(250)
})

test('an event that the server does not take stops no other, and is not sent without pause', async () => {
  const context = await signIn()
  let refused = ''
  await context.route(`**${syncPath}`, async route => {
    const answer = await route.fetch({ url: route.request().url().replace('app.localhost', '127.0.0.1') })
    refused ||= route.request().postDataJSON().events[0].id
    const body = await answer.json()
    const acked_event_ids = body.acked_event_ids.filter((id: string) => id !== refused)
    await route.fulfill({ response: answer, json: { ...body, acked_event_ids } })
  })
  const page = await openStudy(context)
  await press(page, '۱۰۰ کار')
  await waitForValue(page, 'confirmed', 100)
  await waitForValue(page, 'pending', 1)
  const before = (await readBatches()).length
  await page.waitForTimeout(4000)
  const later = (await readBatches()).slice(before)
  expect(later.length).toBeLessThanOrEqual(4)
  expect(later.flat().every(event => event.id === refused)).toBe(true)
})

test('a page closed in the middle of a hundred quick edits keeps those that it had confirmed', async () => {
  const context = await signIn()
  const page = await openStudy(context)
  await context.setOffline(true)
  await press(page, '۱۰۰ کار')
  await page.waitForFunction(() => Number(document.querySelector('[data-figure="confirmed"]')!.textContent!.length) > 1)
  const confirmed = await readValue(page, 'confirmed')
  await page.close()
  await context.setOffline(false)
  const next = await openStudy(context)
  expect(confirmed).toBeGreaterThan(9)
  expect(await readValue(next, 'tasks')).toBeGreaterThanOrEqual(confirmed)
  expect((await bootstrapOf(next)).tasks).toHaveLength(await readValue(next, 'tasks'))
})

test('the Android app takes over what its timer did meanwhile, and draws the widget', async () => {
  const context = await world.newContext()
  const shell = await installShell(context)
  const at = new Date(Date.now() - 60_000).toISOString()
  const completed = { id: 'native-1', device_id: 'phone', type: 'focus.complete', entity_id: 'round', occurred_at: at }
  const payload = { elapsed_seconds: 1500, rounds: 1, planned_seconds: 1500, at }
  const events = [{ ...completed, payload, createdAt: Date.parse(at) }]
  shell.answer('StudyTimer', 'getState', { state: null, events })
  const page = await context.newPage()
  await page.goto('/dev/study')
  await waitForValue(page, 'rounds', 1)
  const callsOf = (method: string) => shell.calls.filter(call => call.method === method).map(({ options }) => options)
  await expect.poll(() => callsOf('acknowledgeEvents'), patience).toMatchObject([{ ids: ['native-1'] }])

  await expect.poll(() => callsOf('setWidgetArt'), { timeout: 20_000 }).toHaveLength(1)
  const [art] = callsOf('setWidgetArt') as { seated: string; away: string }[]
  const sizeOf = (picture: string) => {
    const png = Buffer.from(picture, 'base64')
    return [png.toString('latin1', 1, 4), png.readUInt32BE(16), png.readUInt32BE(20)]
  }
  expect([art!.seated, art!.away].map(sizeOf)).toEqual([
    ['PNG', 480, 267],
    ['PNG', 480, 267],
  ])
  expect(art!.seated).not.toBe(art!.away)
})
