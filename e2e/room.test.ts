/*
 * Drives the study room in real pages against a test server whose accounts, clock and crowd the
 * tests set through the shared control. Most checks read the screen, but two look behind it: what
 * the server answers about others, and which room calls its log holds. The tests share one world,
 * so each sets up its student before it opens a page. Waits on the first start or on the next
 * round of news get the long patience.
 */
import type { Page } from 'playwright-core'
import { expect, test, vi } from 'vitest'
import { beginQuietly } from './support/beginQuietly'
import { openWorld } from './support/world'

const world = await openWorld()
const { control } = world
const [negar, arash] = ['09120000012', '09120000011']
/** The first start is the slowest thing that a page does. The room then asks for news every fifteen seconds. */
const patience = { timeout: 60_000 }

// Two apps start at once, which is slow on a busy machine.
vi.setConfig({ testTimeout: 240_000 })

/**
 * Hands the page over when the room's heading is there and the splash has left the document, so
 * that a test's first click meets the room itself.
 */
async function openRoom(mobile: string) {
  const page = await world.open('/#/study/crowd', { mobile, permissions: ['notifications'] })
  await page.getByRole('heading', { name: 'مسابقهٔ امروز' }).waitFor(patience)
  await page.locator('.study-splash').waitFor({ state: 'detached', ...patience })
  return page
}

/** The presence list is left out: the focus scene, which covers the room here, shows a few faces of its own. */
const roomCalls = async () =>
  (await control.readLog())
    .map(({ path }) => path)
    .filter(path => /study\/(board|league|challenge|groups|room)/.test(path))

test('two students see each other study and cheer, until one of them hides', async () => {
  await beginQuietly(control, negar)
  await control.changeAccount(arash, { notices: { announcement: null } })
  await control.setCrowdSize(0)

  // Her timer has to run before he looks, since he finds her among those who study now. The button
  // that stops the timer is the sign that it has started.
  const hers = await openRoom(negar)
  await hers.getByRole('button', { name: 'بازگشت به تایمر' }).click()
  await hers.locator('[data-coach="study.timer"]').click()
  await hers.getByRole('button', { name: 'شروع', exact: true }).click()
  await hers.getByRole('dialog').getByRole('button', { name: 'مطالعهٔ آزاد' }).click()
  await hers.getByRole('button', { name: 'توقف', exact: true }).waitFor()

  const his = await openRoom(arash)
  // A locator is looked up anew at each use, so this one serves for the click here and, much
  // later, for the wait until her desk is gone.
  const herDesk = his.getByRole('region', { name: 'الان کنارت' }).getByRole('button', { name: 'میز نگار' })
  await herDesk.click(patience)
  const card = his.getByRole('dialog', { name: 'میز نگار' })
  await card.getByRole('button', { name: 'عالی پیش می‌ری' }).click()
  await card.getByText('انرژیت به نگار رسید').waitFor()
  await his.keyboard.press('Escape')
  await card.waitFor({ state: 'detached' })

  await hers.goto('/#/study/crowd')
  await hers.getByText('سر تمرکزی؛').waitFor()
  const ownSeat = hers.locator('[data-coach="room.board"] [data-self]')
  // He cheered once, so her own seat has to show exactly one. Her page learns of it with a later
  // round of news, hence the patience.
  await ownSeat.getByRole('img', { name: 'امروز ۱ تشویق گرفته' }).waitFor(patience)
  await hers.getByRole('button', { name: 'بقیه همین رو می‌بینن' }).click()
  await hers.getByRole('button', { name: 'پنهان شدن از جمع' }).click()
  await hers.getByText('تو جمع نیستی').waitFor()

  await herDesk.waitFor({ state: 'detached', ...patience })
  // The screen alone could hide her while the answers still carry her name, so the server is asked
  // as well. It is asked after her desk has gone, when his page has surely heard of the change.
  expect(await answersTo(his)).not.toContain('نگار')
})

/** Everything that the room tells this student about others. */
const answersTo = (page: Page) =>
  page.evaluate(async () => {
    // The calls are made inside his page, so they go out with his session and get what the server
    // would tell him. Joined into one text, the three answers need a single search for her name.
    const paths = ['presence', 'board', 'league']
    const answers = await Promise.all(paths.map(path => fetch(`/api/v1/study/${path}`).then(answer => answer.text())))
    return answers.join()
  })

test('who hides without a network is told that the others still see them', async () => {
  await beginQuietly(control, negar)
  const page = await openRoom(negar)
  const note = page.getByRole('region', { name: 'نمایش در جمع مطالعه' })
  await page.getByRole('button', { name: 'بقیه همین رو می‌بینن' }).click()
  const hide = page.getByRole('button', { name: 'پنهان شدن از جمع' })
  // The sheet's code may still be on its way.
  await hide.waitFor()
  // The network goes away after the sheet is open and before the press, so the wish to hide cannot
  // reach the server yet.
  await page.context().setOffline(true)
  await hide.click()
  await page.getByText('وصل که شدی، از جمع پنهان می‌شی').first().waitFor()
  // Until the server knows, the note has to stay with the truth that she is still seen. Once the
  // network is back it changes without another press, so the app must have sent the wish by
  // itself.
  await note.getByText('هنوز تو جمعی').waitFor()
  await page.context().setOffline(false)
  await note.getByText('تو جمع نیستی').waitFor(patience)
})

test('a student far down the race finds the way to the own desk, past the people between', async () => {
  const studied = { status: 'completed', mode: 'pomodoro', planned_seconds: 1500, elapsed_seconds: 1500 }
  // The round starts at 21:00 and lasts 1500 seconds, so it ends at 21:25. With the clock set to
  // 22:00 it is finished and still belongs to the same day.
  const at = Date.parse('2027-02-10T21:00:00+03:30')
  const round = { ...studied, started_at: at, segment_started_at: null, completed_at: at + 1_500_000, rounds: 1 }
  await beginQuietly(control, negar, { study: { rounds: { round } } })
  await control.setClock('2027-02-10T22:00:00+03:30')
  await control.setCrowdSize(200)
  const page = await openRoom(negar)
  // A text given as a name matches a part of it, so the number of people in front of these words
  // does not matter.
  const between = page.getByRole('button', { name: 'نفر دیگه' })
  await page.getByRole('heading', { name: 'مسابقهٔ امروز' }).scrollIntoViewIfNeeded()
  await between.waitFor()
  await page.getByRole('button', { name: 'برو به جای تو' }).click()
  const own = page.locator('[data-coach="room.board"] [data-self]')
  // The way to the desk may be a moving scroll, so the position is measured again until it fits or
  // ten seconds are over. The box is relative to the window: a y between 0 and 700 means that the
  // desk is in view.
  await vi.waitFor(async () => {
    const { y } = (await own.boundingBox())!
    expect(y).toBeGreaterThan(0)
    expect(y).toBeLessThan(700)
  }, 10_000)
})

test('a covered or hidden room asks for nothing', async () => {
  await beginQuietly(control, negar)
  const context = await world.newContext()
  // The clock is installed before the page exists, so that the timers which the room sets while it
  // loads can be driven from here.
  await context.clock.install()
  const page = await context.newPage()
  await world.signIn(page, negar)
  await page.goto('/#/study/crowd')
  await page.getByRole('heading', { name: 'مسابقهٔ امروز' }).waitFor(patience)
  await page.locator('.study-splash').waitFor({ state: 'detached', ...patience })

  // Lets a minute pass on the page's clock in six steps of ten seconds and returns the room calls
  // made meanwhile. The short real pause after each step gives the requests time to go out and be
  // logged, which the page's clock cannot do. Calls from before are cut off by their number.
  const callsInAMinute = async () => {
    // What was asked before is answered by then.
    await page.waitForTimeout(1500)
    const before = await roomCalls()
    for (let seconds = 0; seconds < 60; seconds += 10) {
      await page.clock.runFor(10_000)
      await page.waitForTimeout(100)
    }
    return (await roomCalls()).slice(before.length)
  }
  // A question every fifteen seconds makes four in a minute, so more than three proves that the
  // count works. Without this, the empty lists below would prove nothing.
  expect((await callsInAMinute()).length).toBeGreaterThan(3)
  await page.getByRole('button', { name: 'حالت تمرکز' }).click()
  // Two seconds on the page's clock let the change of scene finish before the counting starts.
  await page.clock.runFor(2000)
  expect(await callsInAMinute()).toEqual([])

  await page.goBack()
  await page.clock.runFor(2000)
  // The room is uncovered again, so now only the hidden window can keep it quiet. Replacing the
  // properties fires no event, so the event is sent by hand after both have their new values.
  await page.evaluate(() => {
    Object.defineProperty(document, 'visibilityState', { value: 'hidden' })
    Object.defineProperty(document, 'hidden', { value: true })
    document.dispatchEvent(new Event('visibilitychange'))
  })
  expect(await callsInAMinute()).toEqual([])
})
