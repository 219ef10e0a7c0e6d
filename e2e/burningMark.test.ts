/*
 * Checks which form of an animated mark the browser shows, and whether its clock runs, starts over
 * or stands still. One helper reads that clock from a video or an SVG drawing, so both tests
 * compare plain seconds. The first test takes down the server that the tests share and starts it
 * again in a finally block, since the second test loads its page from it.
 */
import type { Locator } from 'playwright-core'
import { expect, test } from 'vitest'
import { openWorld, waitForApp, waitForWorker } from './support/world'

const world = await openWorld()

const patiently = { timeout: 15_000 }
const secondsOf = (mark: Locator) =>
  mark.evaluate(element =>
    element instanceof SVGSVGElement ? element.getCurrentTime() : (element as HTMLVideoElement).currentTime,
  )

test('the mark plays its video, also offline and round again, and stands still once motion is unwanted', async () => {
  const page = await world.open('/auth/mobile', { serviceWorkers: 'allow' })
  await waitForWorker(page)
  // From here the reload can be answered only from what the worker keeps.
  await world.stopServer()
  try {
    await page.reload()
    await waitForApp(page)
    const video = page.getByRole('img', { name: 'ولمور' }).locator('video')
    await expect.poll(() => secondsOf(video), patiently).toBeGreaterThan(3)
    // A clock that was past 3 and is then below it, say 3.2 and then 0.4, has gone round.
    await expect.poll(() => secondsOf(video), patiently).toBeLessThan(3)

    await page.emulateMedia({ reducedMotion: 'reduce' })
    const drawing = page.locator('#app .vm-burn[data-smil-held]')
    expect(await secondsOf(drawing)).toBeLessThan(0.5)
    expect(await video.count()).toBe(0)
  } finally {
    await world.startServer()
  }
})

test("Apple's engine gets the poster, then the drawing, which resumes where it was held", async () => {
  const context = await world.newContext()
  await context.addInitScript(() => {
    Object.defineProperty(navigator, 'vendor', { value: 'Apple Computer, Inc.' })
    HTMLMediaElement.prototype.canPlayType = () => 'probably'
  })
  let release = () => {}
  // Holds back the drawing's script until the poster has been measured.
  const released = new Promise<void>(resolve => {
    release = resolve
  })
  await context.route('**/BurningMarkArt-*.js', route => released.then(() => route.continue()))
  const page = await context.newPage()
  await page.goto('/auth/mobile')
  await waitForApp(page)
  const posterBox = await page.locator('#app img[src$="burning-mark.webp"]').boundingBox()
  release()
  const drawing = page.locator('#app .vm-burn')
  expect(await drawing.boundingBox()).toEqual(posterBox)
  await expect.poll(() => secondsOf(drawing), patiently).toBeGreaterThan(0.5)

  const cover = (isCovered: boolean) =>
    page.locator('#app').evaluate((app, on) => app.toggleAttribute('data-covered', on), isCovered)
  const emberStates = () => drawing.evaluate(svg => svg.getAnimations({ subtree: true }).map(ember => ember.playState))
  await cover(true)
  await expect.poll(emberStates).toEqual(['paused', 'paused', 'paused'])
  const heldAt = await secondsOf(drawing)
  // Two frames give a clock that still runs the time to move on.
  await page.evaluate(() => new Promise(done => requestAnimationFrame(() => requestAnimationFrame(done))))
  expect(await secondsOf(drawing)).toBe(heldAt)

  await cover(false)
  // A drawing that began anew would read less than the held time.
  expect(await secondsOf(drawing)).toBeGreaterThanOrEqual(heldAt)
  await expect.poll(() => secondsOf(drawing)).toBeGreaterThan(heldAt)
  expect(await emberStates()).toEqual(['running', 'running', 'running'])
})
