import type { Page } from 'playwright-core'
import { beforeEach, expect, test } from 'vitest'
import { triedMobile } from '../server/auth/students'
import { openWorld, type World } from './support/world'

const world = await openWorld()

beforeEach(() => world.control.reset())

/** The page of the balances, for the student that has these. */
async function openBalances(
  balances: object,
  { query = '', ...options }: { query?: string } & Parameters<World['newContext']>[0] = {},
) {
  await world.control.changeAccount(triedMobile, { economy: { gifts: [], ...balances } })
  return world.open(`/dev/balances${query}`, { mobile: triedMobile, ...options })
}

/** A loaded machine draws slowly. */
const eventually = <Value>(read: () => Value) => expect.poll(read, { timeout: 10_000 })

const press = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).click()
const pill = (page: Page, name: string | RegExp) => page.getByRole('button', { name, exact: true })

/** Notes what the pills show and say from now on. */
async function watchPills(page: Page) {
  await page.evaluate(() => {
    const seen: Record<string, string[]> = { number: [], live: [] }
    Object.assign(window, { seen })
    for (const part of document.querySelectorAll<HTMLElement>('[data-part="number"], [data-part="live"]')) {
      // Of the floating pills only what they say counts.
      if (part.dataset.part === 'number' && !part.checkVisibility()) continue
      const note = () => part.textContent && seen[part.dataset.part!]!.push(part.textContent)
      new MutationObserver(note).observe(part, { childList: true })
    }
  })
  const read = (part: 'number' | 'live') =>
    page.evaluate(part => (window as unknown as { seen: Record<string, string[]> }).seen[part]!, part)
  return { numbers: () => read('number'), spoken: () => read('live') }
}

test('the balances still show after a start without the server', async () => {
  const page = await openBalances({ free: 20, reserve: 100, afarin: 70 })
  await pill(page, '۱۲۰ ولمور').waitFor()
  await world.control.addFault({ path: '/api/v1/velmor/wallet', cut: 'before' })
  await world.control.addFault({ path: '/api/v1/afarin', cut: 'before' })
  await page.reload()
  await pill(page, '۱۲۰ ولمور').waitFor()
  await pill(page, '۷۰ آفرین').waitFor()
})

test('an answer held back since before a purchase does not bring the old balance back', async () => {
  const page = await openBalances({ free: 60, reserve: 0, afarin: 100 })
  await pill(page, '۶۰ ولمور').waitFor()
  await pill(page, '۱۰۰ آفرین').waitFor()
  const { numbers } = await watchPills(page)
  const path = '/api/v1/velmor/wallet'
  await world.control.addFault({ path, delay: 5000, times: 1 })
  const asked = page.waitForRequest(`**${path}`)
  const answered = page.waitForResponse(`**${path}`)
  // Another window has changed the wallet, so this one reads it again.
  await page.evaluate(() => new BroadcastChannel('velmor-sync').postMessage(['wallet']))
  await asked
  await press(page, 'خرید دفتر')
  await pill(page, '۴۰ آفرین').waitFor()
  expect(await (await answered).json()).toMatchObject({ afarin: 100 })
  await eventually(async () => (await numbers()).at(-1)).toBe('۴۰')
  await page.waitForTimeout(500)
  await pill(page, '۴۰ آفرین').waitFor()
  expect(await numbers()).not.toContain('۱۰۰')
})

test.each(['no-preference', 'reduce'] as const)('three rewards are one change (motion: %s)', async reducedMotion => {
  const page = await openBalances({ free: 60, reserve: 0, afarin: 100 }, { reducedMotion })
  await pill(page, '۶۰ ولمور').waitFor()
  await pill(page, '۱۰۰ آفرین').waitFor()
  await world.control.changeAccount(triedMobile, { economy: { afarin: 115 } })
  const { numbers, spoken } = await watchPills(page)
  await press(page, 'سه گفتار')
  await eventually(spoken).toEqual(['+۱۵ آفرین، ۳ گفتار خوندی'])
  await eventually(async () => (await numbers()).at(-1)).toBe('۱۱۵')
  const steps = await numbers()
  expect(steps).toEqual([...new Set(steps)].sort())
  if (reducedMotion === 'reduce') expect(steps).toEqual(['۱۱۵'])
  await page.waitForTimeout(1000)
  expect(await spoken()).toHaveLength(1)
})

test('a change waits for the sheet over its pill, and plays at once on a pill in the sheet', async () => {
  const page = await openBalances({ afarin: 100 })
  await pill(page, '۱۰۰ آفرین').waitFor()
  await world.control.changeAccount(triedMobile, { economy: { afarin: 115 } })
  const { numbers, spoken } = await watchPills(page)
  await press(page, 'برگه')
  await press(page, 'سه گفتار در برگه')
  await page.waitForTimeout(1500)
  expect([await numbers(), await spoken()]).toEqual([[], []])
  await press(page, 'بستن')
  await eventually(spoken).toHaveLength(1)
  await eventually(async () => (await numbers()).at(-1)).toBe('۱۱۵')

  await press(page, 'برگه با آفرین')
  const sheet = page.getByRole('dialog')
  await press(page, 'سه گفتار در برگه')
  await sheet.getByText('+۱۵ آفرین، ۳ گفتار خوندی').waitFor({ state: 'attached' })
})

test('a change passes over the pills of a page under the top one, and comes on the floating pills', async () => {
  const page = await openBalances({ afarin: 100 })
  await pill(page, '۱۰۰ آفرین').waitFor()
  await pill(page, '۱۰۰ آفرین').evaluate(face => face.parentElement!.parentElement!.setAttribute('data-warm', ''))
  const floating = page.locator('.z-400')
  expect(await floating.getByText('آفرین').count()).toBe(0)
  await press(page, 'سه گفتار')
  await floating.getByText('+۱۵ آفرین، ۳ گفتار خوندی').waitFor()
  await floating.locator('> [hidden]').waitFor({ state: 'attached' })
})

test('the flask pours again for each new pour, and rests out of sight', async () => {
  const page = await openBalances({}, { query: '?part=flasks&pills=none' })
  const flasks = page.locator('main svg[viewBox="0 0 80 150"]')
  const isHeld = (index: number) => flasks.nth(index).evaluate(flask => flask.hasAttribute('data-vessel-held'))
  await eventually(() => isHeld(-1)).toBe(true)
  expect(await isHeld(0)).toBe(false)

  // Each start of the movement that lets the contents sink.
  const sinks = await flasks.nth(-1).evaluateHandle(flask => {
    const starts = { count: 0 }
    flask.querySelector('[data-poured]')!.addEventListener('animationstart', event => {
      if (event.target === event.currentTarget) starts.count += 1
    })
    return starts
  })
  for (const count of [1, 2]) {
    await press(page, 'burn')
    await eventually(() => sinks.evaluate(starts => starts.count)).toBe(count)
  }
  expect(await isHeld(-1)).toBe(false)
})
