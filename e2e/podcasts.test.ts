/*
 * Follows podcasts from the order in the tutor's conversation to listening, with their price,
 * their faults and their deletion. Before each test the server gets a student with 200 velmor and
 * no podcasts; a test that needs something else seeds again before it opens the app. Orders are
 * made through the conversation, while kept builds podcasts that exist from the start. Results are
 * read from the page, from the player's slider and from the server's request log, which shows how
 * often something was asked.
 */
import type { Page } from 'playwright-core'
import { beforeEach, expect, test } from 'vitest'
import { podcastBySeconds } from '../server/economy/rules'
import type { KeptPodcast } from '../server/podcasts/ownPodcasts'
import { hourMs } from '../src/core/time/durations'
import { beginQuietly } from './support/beginQuietly'
import { desktop, openWorld, phone, waitForApp } from './support/world'

const world = await openWorld()
const { control } = world
const mobile = '09120000012'
const biology = 1101
const patience = { timeout: 30_000 }
const usualPrice = 40
/**
 * POST alone counts as an order; reading the list uses other methods and stays out.
 */
const orders = () => control.readLog({ path: '/api/v1/podcasts', method: 'POST' })

/**
 * Started an hour ago, so a podcast of 30 seconds has long had time to be made. Fields in more
 * come last and replace the defaults.
 */
const kept = (id: string, more: Partial<KeptPodcast> = {}): KeptPodcast => ({
  id,
  request_id: `order-of-${id}`,
  book_id: biology,
  topic: 'چشم',
  style: 'explain',
  music: false,
  seconds: 30,
  episode: 'bio-11-c2-1',
  unlucky: false,
  attempt: 1,
  charged: usualPrice,
  refunded: false,
  started_at: Date.now() - hourMs,
  deleted: false,
  ...more,
})

const begin = (made: KeptPodcast[] = [], velmor = 200) =>
  beginQuietly(control, mobile, {
    zerivu: { book_id: biology },
    economy: { free: 0, reserve: velmor, gifts: [] },
    podcasts: { made, official: [] },
  })

beforeEach(() => begin())

async function openApp(address: string, viewport = phone) {
  const page = await world.open(address, { mobile, viewport, permissions: ['notifications'] })
  page.setDefaultTimeout(patience.timeout)
  await waitForApp(page)
  return page
}

/**
 * A conversation can show the same button more than once, and the last one belongs to the latest
 * message. It also means that a doubled button raises no error here.
 */
const press = (page: Page, name: string | RegExp) => page.getByRole('button', { name, exact: true }).last().click()
const clock = (page: Page) => page.getByRole('slider', { name: 'جای پخش' }).inputValue().then(Number)

async function order(page: Page) {
  await page.getByRole('textbox', { name: 'سؤالت' }).fill('یه پادکست از فصل ۲ بساز')
  // Sending the message brings up a form with the price, and the order goes out with the second
  // button.
  await press(page, 'فرستادن')
  await press(page, /^بساز، حدود/)
}

async function openHub(page: Page) {
  await page.locator('[data-coach="study.timer"]').click()
  await press(page, 'پخش‌کنندهٔ موسیقی')
  await page.getByRole('tab', { name: 'پادکست' }).click()
}

test('a podcast is ordered from the tutor, announced after a restart, and goes on where it was stopped', async () => {
  // The tests reckon with this price, so it has to be one that the server's rules still know.
  expect(Object.values(podcastBySeconds)).toContain(usualPrice)
  const page = await openApp('/#/ai')
  await order(page)
  await page.getByRole('progressbar', { name: 'ساخت پادکست' }).waitFor()

  await page.goto('about:blank')
  // The clock moves on while the app is closed, so the podcast gets finished without a page that
  // watches it.
  await control.advanceClock(100)
  await page.goto('/')
  await waitForApp(page)
  await press(page, 'گوش بده')
  const sheet = page.getByRole('dialog', { name: 'پادکست', exact: true })
  await sheet.getByRole('button', { name: 'پخش پادکست' }).click()
  await sheet.getByRole('button', { name: 'متن' }).click()
  const transcript = sheet.getByRole('list', { name: 'متن پادکست' })
  await transcript.getByRole('button').nth(3).click()
  const spokenLine = () =>
    transcript.getByRole('listitem').evaluateAll(lines => lines.findIndex(line => line.ariaCurrent === 'true'))
  await expect.poll(spokenLine, patience).toBeGreaterThanOrEqual(3)
  await sheet.getByRole('button', { name: 'مکث' }).click()
  await sheet.getByRole('button', { name: /^ادامه از/ }).waitFor()
  const stoppedAt = await clock(page)
  expect(stoppedAt).toBeGreaterThan(5)

  // The conversation still has the podcast as it was ordered, and shows it as it is.
  await page.goto('about:blank')
  await page.goto('/#/ai')
  await waitForApp(page)
  await page.getByRole('button', { name: /^ادامه از/ }).waitFor()
  // Zero digits allow a difference of less than half a second.
  expect(await clock(page)).toBeCloseTo(stoppedAt, 0)
})

test('an order whose answer is lost is charged once, also when the page was closed since', async () => {
  const page = await openApp('/#/ai')
  await control.addFault({ path: '/api/v1/podcasts', method: 'POST', cut: 'after', times: 1 })
  await order(page)
  // The order has reached the server although the page never got the answer, so from here on a
  // second charge is possible.
  await expect.poll(async () => (await orders()).length, patience).toBe(1)
  await page.getByText('به سرور وصل نشدیم', { exact: false }).first().waitFor()
  // The same address with a hash would not load the document again. The blank page in between ends
  // the app, so the form must come back from what was kept.
  await page.goto('about:blank')
  await page.goto('/#/ai')
  await waitForApp(page)
  await press(page, /^بساز، حدود/)
  await page.getByRole('progressbar', { name: 'ساخت پادکست' }).waitFor()
  // 200 − 40 = 160. If the repeated order were charged too, 120 would be left.
  await page.getByRole('button', { name: '۱۶۰ ولمور' }).first().waitFor()
})

test('a podcast that was too dear keeps its form until the velmor is there', async () => {
  // The balance of 35 is 5 short of the price, and the afarin is there to be exchanged for the
  // rest.
  await beginQuietly(control, mobile, {
    zerivu: { book_id: biology },
    economy: { free: 0, reserve: usualPrice - 5, afarin: 100, gifts: [] },
  })
  const page = await openApp('/#/ai')
  await page.getByRole('textbox', { name: 'سؤالت' }).fill('یه پادکست از فصل ۲ بساز')
  await press(page, 'فرستادن')
  const topic = page.getByLabel('موضوع پادکست')
  await topic.fill('عدسی')
  await press(page, /^بساز، حدود/)
  await press(page, /آفرین ←/)
  await topic.waitFor()
  expect(await topic.inputValue()).toBe('عدسی')
})

test('a missing sound and a deleted podcast cause no stream of requests', async () => {
  await begin([kept('one')])
  const page = await openApp('/#/book/bio-11/mine/podcasts')
  let loads = 0
  await page.route('**/podcasts/files/**', route => {
    loads++
    return route.fulfill({ status: 404 })
  })
  // The route was set after the page had opened, so the reload makes the sound go through it.
  await page.reload()
  await page.getByText('صدای پادکست الان در دسترس نیست', { exact: false }).waitFor()
  const calls = async () => (await control.readLog({ path: '/api/v1/podcasts/one' })).length
  // Counted once the message is there, when the attempts that lead to it are over. Four quiet
  // seconds must then add nothing to either number.
  const before = [loads, await calls()]
  await page.waitForTimeout(4000)
  expect([loads, await calls()]).toEqual(before)

  await press(page, 'حذف')
  await page.getByText('هنوز پادکستی نداری').waitFor()
  // Read after the deletion shows, so that its own request is already in the number.
  const after = await calls()
  await page.waitForTimeout(4000)
  expect(await calls()).toBe(after)
})

test('an official podcast is bought and plays', async () => {
  await begin([], 60)
  const page = await openApp('/#/study')
  await openHub(page)
  await press(page, /شب امتحان چی کار کنم؟/)
  await press(page, /^بگیرش با/)
  await page.getByText('مال تو شد، برای همیشه', { exact: false }).waitFor()
  await press(page, 'پخش پادکست')
  await page.getByRole('button', { name: 'مکث', exact: true }).waitFor()
  // The button changes as soon as it is pressed; a slider beyond 1 shows that the sound really
  // runs.
  await expect.poll(() => clock(page), patience).toBeGreaterThan(1)
  expect(await page.evaluate(() => navigator.mediaSession.playbackState)).toBe('playing')
})

test('beside the tutor, music and a podcast never sound together', async () => {
  const page = await openApp('/#/study', desktop)
  await page.locator('[data-coach="study.timer"]').click()
  await press(page, 'بپرس از dazo')
  await order(page)
  await control.advanceClock(100)
  // The button names what it will do, so "play" on it means that the music is silent.
  const music = (state: string) => page.getByRole('button', { name: `${state} موسیقی`, exact: true })
  await music('پخش').click()
  await music('توقف').waitFor()
  await press(page, 'پخش پادکست')
  await music('پخش').waitFor()
  await page.getByRole('button', { name: 'مکث', exact: true }).waitFor()
  // Now the other way round: the music starts, and the podcast has to stop and offer to go on from
  // its place.
  await music('پخش').click()
  await page.getByRole('button', { name: /^ادامه از/ }).waitFor()
})
