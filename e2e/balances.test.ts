/*
 * Checks how the balances of velmor and afarin reach the screen: after a start without answers,
 * after a late answer, when rewards arrive, and in the flask's movement. `openHome` prepares the
 * account and the page, `watchPills` records in the page what the pills show, and `earn` ticks a
 * task and returns the function that lets the server's answer through. `watchPills` sees only
 * elements that exist when it is called, so it has to run after the navigation and before the
 * change under test.
 */
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { triedMobile } from '../server/auth/students'
import { tehranDayKey } from '../src/study/data/days/calendar'
import { beginQuietly } from './support/beginQuietly'
import { hold } from './support/hold'
import { planTasks } from './support/planTasks'
import { readFirst } from './support/readFirst'
import { openWorld, waitForApp } from './support/world'

const world = await openWorld()
const { control } = world

/** The home screen of a student with these balances and one task for today. */
async function openHome(balances: object, options: Parameters<typeof world.newContext>[0] = {}) {
  // `balances` is spread last, so a test may replace the empty gifts. The task is due on the
  // current day in Tehran, and `earn` needs it to have something to tick.
  await beginQuietly(control, triedMobile, {
    economy: { gifts: [], ...balances },
    study: planTasks([{ title: 'مرور', due_date: tehranDayKey() }]),
  })
  const page = await world.open('/#/home', { mobile: triedMobile, ...options })
  await waitForApp(page)
  return page
}

/** A loaded machine draws slowly. */
const eventually = <Value>(read: () => Value) => expect.poll(read, { timeout: 20_000 })

/**
 * A name can match several buttons, some of them hidden, so only the first visible one is clicked.
 */
const press = (page: Page, name: string | RegExp) =>
  page.getByRole('button', { name, exact: true }).filter({ visible: true }).first().click()
const pill = (page: Page, name: string | RegExp) => page.getByRole('main').getByRole('button', { name, exact: true })
const openTab = (page: Page, tab: 'home' | 'study') => page.locator(`[data-coach="nav.${tab}"]`).click()

/** Notes what the pills show and say from now on. */
async function watchPills(page: Page) {
  await page.evaluate(() => {
    // The lists hang on `window`, where `read` finds them in later calls. A reload of the page
    // would lose them.
    const seen: Record<string, string[]> = { number: [], live: [] }
    Object.assign(window, { seen })
    for (const part of document.querySelectorAll<HTMLElement>('[data-part="number"], [data-part="live"]')) {
      // A hidden floating pill counts only for what it says to a screen reader.
      if (part.dataset.part === 'number' && !part.checkVisibility()) continue
      // Empty text is not noted. Changes made in one go reach the observer together and give one
      // note, with the final text.
      const note = () => part.textContent && seen[part.dataset.part!]!.push(part.textContent)
      new MutationObserver(note).observe(part, { childList: true })
    }
  })
  const read = (part: 'number' | 'live') =>
    page.evaluate(part => (window as unknown as { seen: Record<string, string[]> }).seen[part]!, part)
  return { numbers: () => read('number'), spoken: () => read('live') }
}

/** Ticks the task. The server's answer, which the returned function lets come, brings 15 afarin for three lessons. */
async function earn(page: Page) {
  const address = '**/api/v1/study/sync'
  await page.route(
    address,
    async route => {
      // This fetch is made by Playwright and not by the page, so it goes to the loopback address,
      // as `app.localhost` may not resolve outside the browser.
      const response = await route.fetch({ url: route.request().url().replace('app.localhost', '127.0.0.1') })
      // Only now, or the wallet's own answer could bring the new balance first.
      await control.changeAccount(triedMobile, { economy: { afarin: 115 } })
      // The answer holds this reward three times: 3 × 5 = 15, and 100 + 15 = 115. A test that
      // calls `earn` must therefore start with 100 afarin.
      const reward = { rule: 'read_goftar', kind: 'read', amount: 5, label: '', capped: false, currency: 'afarin' }
      await route.fulfill({
        response,
        json: { ...(await response.json()), afarin: 115, rewards: [reward, reward, reward] },
      })
    },
    { times: 1 },
  )
  const send = await hold(page, address)
  await openTab(page, 'study')
  await press(page, 'انجام شد')
  return async () => {
    // The wait begins before the release, or a quick answer could pass unnoticed.
    const answered = page.waitForResponse(address)
    send()
    await answered
  }
}
/**
 * Three rewards are told as one sum with one count, not as three messages.
 */
const earned = '+۱۵ آفرین، ۳ گفتار خوندی'

test('the balances still show after a start without the server', async () => {
  const page = await openHome({ free: 20, reserve: 100, afarin: 70 })
  // The pill shows both parts of the velmor balance together: 20 free + 100 in reserve = 120.
  await pill(page, '۱۲۰ ولمور').waitFor()
  // Without `times` the faults also last through the reload, so the balances can only come from
  // what the device has kept.
  await control.addFault({ path: '/api/v1/velmor/wallet', cut: 'before' })
  await control.addFault({ path: '/api/v1/afarin', cut: 'before' })
  await page.reload()
  await pill(page, '۱۲۰ ولمور').waitFor()
  await pill(page, '۷۰ آفرین').waitFor()
})

test('an answer held back since before a purchase does not bring the old balance back', async () => {
  const page = await openHome({ free: 60, reserve: 0, afarin: 1200, shop_items: [] })
  await pill(page, '۱۲۰۰ آفرین').click()
  await press(page, /^آواتار و میز مطالعه/)
  const studio = page.getByRole('dialog', { name: 'آواتار و اتاق من' })
  await studio.getByRole('tab', { name: 'ویجت‌ها' }).click()
  await studio.getByRole('button', { name: /^چراغ گدازه/ }).click()
  const { numbers } = await watchPills(page)

  const path = '/api/v1/velmor/wallet'
  // The wallet's answer is held for five seconds, so that the purchase finishes before it arrives.
  await control.addFault({ path, delay: 5000, times: 1 })
  const asked = page.waitForRequest(`**${path}`)
  const answered = page.waitForResponse(`**${path}`)
  // Another window has changed the wallet, so this one reads it again.
  await page.evaluate(() => new BroadcastChannel('velmor-sync').postMessage(['wallet']))
  // The request has to be on its way before the purchase starts, or its answer could already hold
  // the new balance.
  await asked
  await readFirst(page)
  await studio.getByRole('button', { name: 'بخر و ذخیره کن' }).click()
  // The lamp costs 1,000, so 1,200 - 1,000 = 200 is left.
  await eventually(async () => (await numbers()).at(-1)).toBe('۲۰۰')
  // The late answer must really carry the old 1,200, or the test would prove nothing. The page
  // then gets half a second to react to it, and must still show 200.
  expect(await (await answered).json()).toMatchObject({ afarin: 1200 })
  await page.waitForTimeout(500)
  expect((await numbers()).at(-1)).toBe('۲۰۰')
})

test.each(['no-preference', 'reduce'] as const)(
  'rewards that come together are one change, which waits for the sheet over its pill (motion: %s)',
  async reducedMotion => {
    const page = await openHome({ free: 60, reserve: 0, afarin: 100 }, { reducedMotion })
    await pill(page, '۱۰۰ آفرین').waitFor()
    const bringRewards = await earn(page)
    await openTab(page, 'home')
    const { numbers, spoken } = await watchPills(page)
    await press(page, '۶۰ ولمور')
    const sheet = page.getByRole('dialog', { name: 'ولمور', exact: true })
    await sheet.waitFor()
    await bringRewards()
    // There is no event to wait for when nothing should happen, so the test gives a wrong change
    // two seconds to show itself.
    await page.waitForTimeout(2000)
    expect([await numbers(), await spoken()]).toEqual([[], []])

    // Going back closes the sheet, and only then may the pill count up and the message be spoken.
    await page.goBack()
    await eventually(spoken).toEqual([earned])
    await eventually(async () => (await numbers()).at(-1)).toBe('۱۱۵')
    const steps = await numbers()
    // The set drops repeated values and the sort puts the rest in order, so this holds only if the
    // number rose at each step. Sorting as text works here because the numbers all have three
    // digits, and Persian digits sort by value.
    expect(steps).toEqual([...new Set(steps)].sort())
    // With reduced motion the number jumps from 100 to 115, without steps between.
    if (reducedMotion === 'reduce') expect(steps).toEqual(['۱۱۵'])
    await page.waitForTimeout(1000)
    expect(await spoken()).toHaveLength(1)
  },
)

test('over a page without balances a change comes on the floating pills, and they go again', async () => {
  const page = await openHome({ afarin: 100 })
  const bringRewards = await earn(page)
  // Only the hash changes, so the document stays loaded and the held request survives. A full load
  // would drop it.
  await page.evaluate(() => location.assign('#/book/bio-11'))
  await page.getByRole('heading', { name: 'زیست‌شناسی یازدهم' }).waitFor()
  const floating = page.locator('.z-400')
  expect(await floating.getByText('آفرین').count()).toBe(0)
  // They stay for a moment only.
  await Promise.all([floating.getByText(earned).waitFor(), bringRewards()])
  // `attached` is needed because the element is hidden, and by default the wait is for a visible
  // one.
  await floating.locator('> [hidden]').waitFor({ state: 'attached' })
})

test('the flask pours for each move of the slider, and rests out of sight', async () => {
  const page = await openHome({ free: 10, reserve: 40, afarin: 200 })
  const flask = 'svg[viewBox="0 0 80 150"]'
  const inHeader = page.locator('[data-coach="wallet.velmor"]').filter({ visible: true }).locator(flask)
  const isHeld = () => inHeader.evaluate(flask => flask.hasAttribute('data-vessel-held'))
  const scrollTo = (top: number) =>
    inHeader.evaluate((flask, top) => flask.closest('[data-scroll-frame]')!.scrollTo(0, top), top)
  // A scroll beyond the end stops at the end. It takes the header's flask out of sight, which must
  // mark it as held, and scrolling back to 0 must release it.
  await scrollTo(1000)
  await eventually(isHeld).toBe(true)
  await scrollTo(0)
  await eventually(isHeld).toBe(false)

  await press(page, '۲۰۰ آفرین')
  await press(page, 'تبدیل')
  const sheet = page.getByRole('dialog', { name: 'تبدیل آفرین به ولمور' })
  // Each start of the movement that lets the contents sink. Those with which the sheet opens may still begin.
  const sinks = await sheet.locator(flask).evaluateHandle(flask => {
    const starts = { count: 0 }
    flask.querySelector<SVGElement>('[data-poured]')!.addEventListener('animationstart', event => {
      // `animationstart` bubbles, so without the comparison of targets the animations of inner
      // elements would be counted too.
      if (event.target === event.currentTarget && event.animationName.includes('sink')) starts.count += 1
    })
    // The handle refers to this live object in the page, so later reads see the count go up.
    return starts
  })
  // The count adds up over the loop: one start after the first key press, two after the second.
  for (const count of [1, 2]) {
    await sheet.getByRole('slider').press('ArrowDown')
    await eventually(() => sinks.evaluate(starts => starts.count)).toBe(count)
  }
})
