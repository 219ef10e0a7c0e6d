/*
 * Makes sure that a double tap does not set off the button which appears where the first tap
 * landed. Each case is opened twice: once to find a point that both buttons cover, and once,
 * fresh, to tap there. What counts is the server's log, as an action that slipped through would
 * show up as one more POST. A later single tap on the same point must still work.
 */
import type { Locator, Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { catalog } from '../server/library/catalog'
import { beginQuietly } from './support/beginQuietly'
import { fingersOn } from './support/fingers'
import { openWorld, waitForApp } from './support/world'

const world = await openWorld()
const { control } = world
const mobile = '09120000012'

async function openApp(address: string, state: Parameters<typeof beginQuietly>[2]) {
  // The economy comes after the given state, so a case cannot replace it and both start with the
  // same balance.
  await beginQuietly(control, mobile, { ...state, economy: { free: 0, reserve: 200, gifts: [] } })
  const page = await world.open(address, {
    mobile,
    viewport: { width: 360, height: 740 },
    hasTouch: true,
    isMobile: true,
  })
  await waitForApp(page)
  return page
}

async function openPodcasts() {
  const page = await openApp('/', {})
  await page.locator('[data-coach="study.timer"]').tap()
  await page.getByRole('button', { name: 'پخش‌کنندهٔ موسیقی' }).last().tap()
  await page.getByRole('tab', { name: 'پادکست' }).tap()
  return page
}

async function openSolution() {
  const page = await openApp('/#/ai', { zerivu: { book_id: catalog.find(({ slug }) => slug === 'phys-11')!.id } })
  // The answer below points to this card as #card-1, so the id has to be the same in both places.
  const steps = { id: 'card-1', kind: 'steps', steps: ['نیرو رو بنویس.', 'بر جرم تقسیم کن.'] }
  await control.scriptAnswer({
    chunks: [
      { type: 'start', messageId: 'solution' },
      { type: 'data-cards', data: { items: [steps] } },
      { type: 'text-start', id: 'text' },
      { type: 'text-delta', id: 'text', delta: 'این هم راه‌حل:\n\n[](#card-1)' },
      { type: 'text-end', id: 'text' },
      { type: 'finish' },
    ],
  })
  await page.getByRole('textbox', { name: 'سؤالت' }).fill('شتاب چقدره؟')
  await page.getByRole('button', { name: 'فرستادن', exact: true }).last().tap()
  return page
}

/** Returns the middle of what both boxes cover. */
async function sharedPlace(before: Locator, after: Locator) {
  // The first box is measured before the tap, as the button may be gone afterwards. The second
  // exists only after it, and gets a second to come to rest.
  const first = (await before.boundingBox())!
  await before.tap()
  await before.page().waitForTimeout(1000)
  const second = (await after.boundingBox())!
  // The shared stretch runs from the later start to the earlier end. For 100 to 200 and 150 to 300
  // that is 150 to 200, with its middle at 175. Boxes that do not meet would give a point in the
  // gap between them.
  const middle = (start: number, size: number, otherStart: number, otherSize: number) =>
    (Math.max(start, otherStart) + Math.min(start + size, otherStart + otherSize)) / 2
  return {
    x: middle(first.x, first.width, second.x, second.width),
    y: middle(first.y, first.height, second.y, second.height),
  }
}

const button = (page: Page, name: RegExp) => page.getByRole('button', { name }).filter({ visible: true }).first()

// In each case the second button takes the place of the first, and pressing it sends a POST to a
// path that ends as the call pattern says.
test.each([
  { name: 'a locked podcast buys it', open: openPodcasts, first: /، .*ولمور/, second: /بگیرش/, call: /buy$/ },
  {
    name: 'the last step of a solution asks',
    open: openSolution,
    first: /قدم بعد/,
    second: /یکی مثل این/,
    call: /chat$/,
  },
])('no second half of a double tap on $name, and a later tap does', async ({ open, first, second, call }) => {
  const before = await open()
  await button(before, first).waitFor()
  await before.waitForTimeout(1000)
  const place = await sharedPlace(button(before, first), button(before, second))
  // The measuring has used up the first button, so this visit ends here and the real taps get a
  // page of their own.
  await before.context().close()

  const page = await open()
  await button(page, first).waitFor()
  await page.waitForTimeout(1000)
  const count = async () => (await control.readLog({ method: 'POST' })).filter(({ path }) => call.test(path)).length
  // Opening may itself send such a call, as the question to the tutor does. Only the difference
  // from here on is of interest.
  const earlier = await count()
  const fingers = await fingersOn(page)
  await fingers.doubleTap(place, 350)
  await button(page, second).waitFor()
  // A wrong call would need a moment to reach the log. Without this pause the count could look
  // right too early.
  await page.waitForTimeout(1000)
  expect(await count()).toBe(earlier)
  // The same point now sends exactly one call, which proves that it lies on the second button and
  // that the button was not simply dead.
  await fingers.tap(place)
  await expect.poll(count).toBe(earlier + 1)
})
