import type { Page } from 'playwright-core'
import { expect, test, vi } from 'vitest'
import { triedMobile } from '../server/auth/students'
import { catalog } from '../server/library/catalog'
import { builtInTours } from '../src/guides/builtInTours'
import { tourMarkKey } from '../src/guides/guideRecords'
import { beginQuietly } from './support/beginQuietly'
import { fingersOn } from './support/fingers'
import { holdTours } from './support/holdTours'
import { readFirst } from './support/readFirst'
import { openWorld, waitForApp } from './support/world'

const world = await openWorld()
const { control } = world
const biology = catalog.find(({ slug }) => slug === 'bio-11')!.id

vi.setConfig({ testTimeout: 120_000 })

const smallPhone = {
  viewport: { width: 360, height: 640 },
  hasTouch: true,
  isMobile: true,
  permissions: ['notifications'],
}
const card = (page: Page) => page.locator('[data-coach-layer]').getByRole('dialog')

/** Asks for a tour in the list of guides, which opens its screen. */
async function startTour(page: Page, summary: string) {
  await holdTours(page)
  await page.goto('/#/profile')
  await waitForApp(page)
  await page.getByRole('button', { name: 'راهنمای ولمور' }).tap()
  await page.getByRole('dialog', { name: 'راهنمای ولمور' }).getByRole('button', { name: summary }).last().tap()
}

// A tour skips a step whose element is missing, and nobody would notice.
test.each(builtInTours.map(tour => [tour.title, tour] as const))(
  'the tour of «%s» shows every step to a student who does what it says',
  async (_, tour) => {
    // Without a book, the tutor may ask for one before the tour has begun.
    await beginQuietly(control, triedMobile, { zerivu: { book_id: biology } })
    const begunAt = Date.now()
    const page = await world.open('/manifest.json', { mobile: triedMobile, ...smallPhone })
    await startTour(page, tour.summary)
    for (const { title, target, advance, reward } of tour.steps) {
      await card(page).getByRole('heading', { name: title, exact: true }).waitFor()
      const element = page.locator(`[data-coach="${target}"]`).filter({ visible: true }).first()
      if (advance === 'tap') await element.tap()
      else if (typeof advance === 'object') {
        const { x, y, width, height } = (await element.boundingBox())!
        const fingers = await fingersOn(page)
        await fingers.drag({ x: x + 0.2 * width, y: y + 0.5 * height }, { x: x + 0.8 * width, y: y + 0.7 * height })
      } else {
        // A centred card has its main button first, and any other has it last.
        const buttons = card(page).getByRole('button')
        const next = target ? buttons.last() : buttons.first()
        if (reward)
          await card(page)
            .getByText(`با «${await next.innerText()}» مال توئه`, { exact: true })
            .waitFor()
        await next.tap()
      }
    }
    await card(page).waitFor({ state: 'detached' })
    const mark = () =>
      page.evaluate(key => JSON.parse(localStorage.getItem('velmor.guide.v1')!).state.marks[key], `tour:${tour.id}`)
    await expect.poll(async () => (await mark()).at).toBeGreaterThan(begunAt)
    expect((await mark()).state).toBe('done')
  },
)

test('the tour of the profile is spoken, and goes on in writing where a recording is missing', async () => {
  await beginQuietly(control, triedMobile)
  const { summary, steps } = builtInTours.find(({ id }) => id === 'profile')!
  const page = await world.open('/manifest.json', { mobile: triedMobile, ...smallPhone })
  await page.route(`**/guides/voice/${steps[1]!.id}`, route => route.abort())
  await startTour(page, summary)
  const press = (name: string) => card(page).getByRole('button', { name, exact: true }).tap()

  // The word that is being spoken is marked, so the sound moves on.
  const word = card(page).locator('[data-word="now"]')
  const first = await word.innerText()
  await expect.poll(() => word.innerText(), { timeout: 10_000 }).not.toBe(first)
  await press('بعدی')
  await card(page).getByRole('button', { name: 'صدا نرسید' }).waitFor()
  await press('بعدی')
  await word.waitFor()
  await press('خاموش کردن صدای راهنما')
  await card(page).getByText(steps[2]!.body, { exact: true }).waitFor()
  await press('بعدی')
  await card(page).getByText(steps[3]!.body, { exact: true }).waitFor()
  expect(await word.count()).toBe(0)
})

test("a tour waits until the day's challenge has been answered", async () => {
  await beginQuietly(control, triedMobile)
  const unseen = { version: 0, state: 'done', at: Date.now(), reached: 0, total: 0 }
  await control.changeAccount(triedMobile, { guide: { marks: { [tourMarkKey('room')]: unseen } } })
  const page = await world.open('/manifest.json', { mobile: triedMobile, ...smallPhone })
  // On a slow network the tour has started before it can be drawn, and she begins to answer meanwhile.
  let deliver = () => {}
  const delivered = new Promise<void>(resolve => (deliver = resolve))
  await page.route(/CoachOverlay/, route => delivered.then(() => route.continue()))
  const isStarted = page.waitForRequest(/CoachOverlay/)
  await page.goto('/#/study/crowd')
  await waitForApp(page)
  await isStarted
  await page.getByText('بزن بریم').tap()
  await page.getByRole('button', { name: 'شروع چالش' }).tap()

  const play = page.locator('div[aria-busy]').filter({ has: page.getByRole('timer') })
  for (const place of ['۱', '۲', '۳', '۴', '۵']) {
    await play.getByText(`سؤال ${place} از ۵`).waitFor()
    if (place === '۱') deliver()
    // She may also come back to a challenge that she has begun.
    if (place === '۲') await page.reload()
    await waitForApp(page)
    if (place <= '۲') await page.waitForTimeout(2500)
    expect(await card(page).count()).toBe(0)
    await readFirst(page)
    await play.getByRole('button').first().tap()
  }
  await card(page).getByRole('heading', { name: 'میز مطالعهٔ تو' }).waitFor()
})
