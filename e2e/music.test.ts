/*
 * Checks when the timer's music plays, stops, gets quieter and comes from the device, in a browser
 * and in the Android shell. openTimer prepares a test: it sets up the account, installs a faked
 * clock, plants the music settings and a recording `Audio` class ahead of the page's scripts, and
 * leaves the timer open. In the browser the tests read the player through readPlayer and
 * readVolumes. In the shell they read the calls that reached the FocusAudio plugin and send its
 * events themselves. The server has a clock of its own, which is moved through control.
 */
import type { BrowserContextOptions, Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { installShell } from './android/shell'
import { beginQuietly } from './support/beginQuietly'
import { openWorld, waitForWorker } from './support/world'

const world = await openWorld()
const { control } = world
const mobile = '09120000012'
const patience = { timeout: 15_000 }

/** The timer, above the card that plays music. The clock is in the test's hands. */
async function openTimer({ shell = false, settings = {} } = {}, options: BrowserContextOptions = {}) {
  await beginQuietly(control, mobile)
  const context = await world.newContext({ permissions: ['notifications'], ...options })
  await context.clock.install()
  const android = shell ? await installShell(context) : null
  // Given before a page exists, so that the answer is there whenever the app asks.
  android?.answer('StudyTimer', 'checkPermissions', { notifications: 'granted' })
  if (android) await world.signInPhone(android, mobile)
  // Runs at every load of a page in this context, before the app's scripts. A reload therefore
  // puts the same settings back and starts with empty lists.
  await context.addInitScript(stored => {
    localStorage.setItem('velmor.focus-music:v1', JSON.stringify(stored))
    // The player's element is on no page.
    const players: HTMLAudioElement[] = []
    const volumes: number[] = []
    // `extends Audio` is evaluated before the assignment, so the class still builds on the
    // browser's own Audio. The app gets a working player, and the test gets a reference to it.
    window.Audio = class extends Audio {
      constructor(src?: string) {
        super(src)
        players.push(this)
        this.addEventListener('volumechange', () => volumes.push(this.volume))
      }
    }
    Object.assign(window, { players, volumes })
  }, settings)
  const page = await context.newPage()
  if (!android) await world.signIn(page, mobile)
  await page.goto('/#/study')
  await showTimer(page)
  // Null without the shell, whatever the type says: only a test that passes `shell: true` may use
  // it.
  return { context, page, android: android! }
}

/**
 * Needed after each load, reloads included. It returns once the music card's button is there, so a
 * test can press it right away.
 */
async function showTimer(page: Page) {
  await page.locator('.study-splash').waitFor({ state: 'detached', timeout: 30_000 })
  await page.locator('[data-coach="study.timer"]').click()
  await page.getByRole('button', { name: 'پخش‌کنندهٔ موسیقی' }).waitFor(patience)
}

const press = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).click()
const sheetOf = (page: Page) => page.getByRole('dialog', { name: 'صدای تمرکز' })
const openSheet = (page: Page) => press(page, 'پخش‌کنندهٔ موسیقی')
const rowOf = (page: Page, title: string) => sheetOf(page).getByRole('listitem').filter({ hasText: title })

async function closeSheet(page: Page) {
  await sheetOf(page).getByRole('button', { name: 'بستن' }).click()
  await sheetOf(page).waitFor({ state: 'detached' })
}

async function startRound(page: Page) {
  await press(page, 'شروع')
  await page.getByRole('dialog').getByRole('button', { name: 'مطالعهٔ آزاد' }).click()
  // The name has to match exactly, because the button that stops the music contains the same word.
  await page.getByRole('button', { name: 'توقف', exact: true }).waitFor()
}

/** How loud the page's player was, from its start until now. It is turned down for a few seconds only. */
const readVolumes = (page: Page) => page.evaluate(() => (window as unknown as { volumes: number[] }).volumes)

/** What the page's player does now; null before its first track. */
const readPlayer = (page: Page) =>
  page.evaluate(() => {
    const player = (window as unknown as { players: HTMLAudioElement[] }).players[0]
    if (!player) return null
    const { src, currentTime, paused } = player
    // A player is no longer paused as soon as play is called, even if no data has come. Only a
    // position past 0 shows that it really runs.
    return { src, sounds: !paused && currentTime > 0, seconds: currentTime }
  })
/**
 * A page without a player counts as silent, so this can be polled before the first track.
 */
const sounds = (page: Page, expected: boolean) =>
  expect.poll(async () => (await readPlayer(page))?.sounds ?? false, patience).toBe(expected)

test('where nothing is chosen yet, a small phone shows tracks to choose from', async () => {
  const viewport = { width: 360, height: 640 }
  const { page } = await openTimer({}, { viewport })
  await openSheet(page)
  const heading = sheetOf(page).getByRole('heading', { name: 'تازه‌ها' })
  // The lower edge of the heading has to be above the end of the screen. At y 600 and 24 high it
  // ends at 624, which is below 640 and passes; at y 620 it would end at 644 and fail.
  const bottom = async () => {
    const { y, height } = (await heading.boundingBox(patience))!
    return y + height
  }
  await expect.poll(bottom, patience).toBeLessThan(viewport.height)
})

test('music starts and stops with a round, and goes on under other pages', async () => {
  const { page } = await openTimer({ settings: { onlyWhileFocusing: true } })
  // No player may exist before the round, so what sounds afterwards was started by the round and
  // not by a press on the music button.
  expect(await readPlayer(page)).toBeNull()
  await startRound(page)
  await sounds(page, true)
  await page.locator('[data-coach="nav.home"]').click()
  const { seconds } = (await readPlayer(page))!
  // A position that grows by more than half a second shows that the track still runs on the other
  // page, and isn't just left unpaused.
  await expect.poll(async () => (await readPlayer(page))!.seconds, patience).toBeGreaterThan(seconds + 0.5)
  await page.locator('[data-coach="nav.study"]').click()
  await press(page, 'توقف')
  await sounds(page, false)
})

test('music that the student started plays on when a round ends, and lets its alert be heard', async () => {
  const { context, page } = await openTimer()
  await press(page, 'پخش موسیقی')
  await sounds(page, true)
  await startRound(page)
  // Both clocks move by the same 1501 seconds, the server's in seconds and the page's in
  // milliseconds. That is one second past a round of 25 minutes.
  await control.advanceClock(1501)
  await context.clock.fastForward(1_501_000)
  // A quarter of the usual 0.7 is 0.175, and closeTo accepts a difference of less than 0.005. The
  // whole list is searched, since the volume may be up again by the time it is read.
  await expect.poll(() => readVolumes(page), patience).toContainEqual(expect.closeTo(0.7 * 0.25))
  await context.clock.fastForward(4000)
  // The last entry counts here: after the alert the volume has to be back at 0.7, not merely to
  // have been there once.
  await expect.poll(async () => (await readVolumes(page)).at(-1), patience).toBe(0.7)
  await sounds(page, true)
})

test('music outlives its links', async () => {
  const { page } = await openTimer()
  await press(page, 'پخش موسیقی')
  await sounds(page, true)
  const { src } = (await readPlayer(page))!
  // Asks for the first 100 bytes only, so a link that works answers 206 and not 200.
  const askForPart = () =>
    page.evaluate(async link => (await fetch(link, { headers: { range: 'bytes=0-99' } })).status, src)
  expect(await askForPart()).toBe(206)
  // Two hours pass on the server alone. The link that has just given 206 now gives 403, so music
  // can't go on with addresses of that age.
  await control.advanceClock(2 * 3600)
  expect(await askForPart()).toBe(403)

  await openSheet(page)
  await sheetOf(page).getByRole('button', { name: 'آهنگ بعدی' }).last().click()
  const playsNext = async () => {
    const player = (await readPlayer(page))!
    // Only the paths are compared. A new link to the same track may differ in its query, and that
    // would not be the next track.
    return player.sounds && new URL(player.src).pathname !== new URL(src).pathname
  }
  await expect.poll(playsNext, patience).toBe(true)
})

test('a saved track is offered on a dead line, and plays without a network', async () => {
  const { context, page } = await openTimer({}, { serviceWorkers: 'allow' })
  await openSheet(page)
  await rowOf(page, 'مه صبح').getByRole('button', { name: 'دانلود برای پخش آفلاین' }).click()
  await rowOf(page, 'مه صبح').getByRole('button', { name: 'حذف از گوشی' }).waitFor(patience)
  await waitForWorker(page)
  // The list of tracks is held back for two minutes, far longer than the 15 seconds of patience,
  // so the timer has to come up without it.
  await control.addFault({ path: '/api/v1/study/tracks', delay: 120_000 })
  await page.reload()
  await showTimer(page)
  await context.setOffline(true)
  await page.reload()
  await showTimer(page)
  await openSheet(page)
  await sheetOf(page).getByText('آفلاینی؛ آهنگ‌های دانلودشده پخش می‌شن.').waitFor()
  await rowOf(page, 'مه صبح').getByRole('button').first().click()
  await sounds(page, true)
  // A blob address means that the sound comes from bytes the browser already holds.
  expect((await readPlayer(page))!.src).toMatch(/^blob:/)
})

test('in the Android app the phone plays, saves and follows the round', async () => {
  const { page, android } = await openTimer({ shell: true })
  const callsOf = (method: string) =>
    android.calls.filter(call => call.plugin === 'FocusAudio' && call.method === method).map(call => call.options)
  const report = async () => {
    // Works out the state from the calls so far: after one setQueue 1 > 0 is true, and after a
    // pause as well 1 > 1 is false. A report therefore has to follow the call that it confirms.
    const state = { playing: callsOf('setQueue').length > callsOf('pause').length, trackId: 'meh-sobh', index: 0 }
    await android.send(page, 'FocusAudio', 'stateChanged', { ...state, durationMs: 70_000 })
  }
  await openSheet(page)
  await rowOf(page, 'مه صبح').getByRole('button', { name: 'دانلود برای پخش آفلاین' }).click()
  await rowOf(page, 'مه صبح').getByRole('button', { name: 'حذف از گوشی' }).waitFor()
  expect(callsOf('download')).toMatchObject([{ id: 'meh-sobh' }])
  await sheetOf(page).getByText('همراه تایمر', { exact: true }).click()
  await closeSheet(page)

  await startRound(page)
  // One call with `play: true` is expected: the round started the music, since the test never
  // pressed the music button.
  await expect.poll(() => callsOf('setQueue'), patience).toMatchObject([{ startIndex: 0, play: true }])
  await report()
  await page.getByRole('button', { name: 'توقف موسیقی' }).waitFor()
  // Right after the start, a tap on the same button counts as an impatient second one.
  await page.getByRole('timer', { name: /^۲۴:/ }).waitFor()
  await press(page, 'توقف')
  await expect.poll(() => callsOf('pause'), patience).toHaveLength(1)
  await report()
  await page.getByRole('button', { name: 'پخش موسیقی' }).waitFor()
  // The page never made a player of its own, so the track can't have sounded twice.
  expect(await readPlayer(page)).toBeNull()
})
