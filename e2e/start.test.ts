/*
 * Checks that the app comes up under bad conditions: held or lost files, a stopped server, blocked
 * scripts, and inside the Android shell. Most tests make a fresh browser context and set their
 * routes on it before the first navigation, because a route catches only requests made after it.
 * They share one world, so a test that stops the server has to start it again.
 */
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { installShell } from './android/shell'
import { openWorld, waitForApp, waitForWorker } from './support/world'

const world = await openWorld()

const opened = async (page: Page) => {
  await waitForApp(page)
  await page.locator('#device-screen').waitFor()
}

test('the running splash goes on with the elements of the static page, then the app shows', async () => {
  const context = await world.newContext()
  // A promise runs its callback at once, so release is already the real resolver when the first
  // script is held.
  let release = () => {}
  const held = new Promise<void>(resolve => {
    release = resolve
  })
  await context.route('**/*.js', async route => {
    await held
    await route.continue()
  })
  const page = await context.newPage()
  await page.goto('/', { waitUntil: 'commit' })
  // The handle stays bound to this very node. Had the app drawn a new splash instead of taking
  // this one over, isConnected would be false, while a locator would simply find the new one.
  const mark = await page.locator('.splash-center').elementHandle()
  release()
  await page.locator('.study-splash[aria-busy="false"]').waitFor()
  expect(await mark!.evaluate(element => element.isConnected)).toBe(true)
  await opened(page)
})

test.each(['index-*.js', '*.css'])('a first start that loses %s on the way begins again by itself', async file => {
  const context = await world.newContext()
  // Only the first request fails, so a second start gets the file.
  await context.route(`**/assets/${file}`, route => route.abort('connectionreset'), { times: 1 })
  const page = await context.newPage()
  await page.goto('/')
  // The goto has already waited for one load, so this is the next one, which the page must bring
  // about itself.
  await page.waitForEvent('load')
  await opened(page)
})

test('the app opens without its server, also after a sign-out and on a page never seen', async () => {
  const page = await world.open('/', { serviceWorkers: 'allow' })
  await opened(page)
  await waitForWorker(page)
  await page.evaluate(async () => {
    // With the other caches gone, the start without a server rests on the precache alone.
    for (const name of await caches.keys()) if (!name.includes('precache')) await caches.delete(name)
  })
  await world.stopServer()
  try {
    await page.reload()
    await opened(page)
    await page.goto('/legal/privacy')
    await opened(page)
  } finally {
    await world.startServer()
  }
})

test('a stored light theme is light before any script of the app runs', async () => {
  const context = await world.newContext()
  // No script file arrives, so the colour must come from the document and its styles. The first
  // check shows the dark default, without which the light one would prove little.
  await context.route('**/*.js', route => route.abort())
  const page = await context.newPage()
  const background = () => page.locator('.study-splash').evaluate(splash => getComputedStyle(splash).backgroundColor)
  await page.goto('/')
  expect(await background()).toBe('rgb(11, 15, 20)')
  await page.evaluate(() => localStorage.setItem('study-theme', '{"state":{"dark":false},"version":0}'))
  await page.reload()
  expect(await background()).toBe('rgb(244, 243, 238)')
})

test('the Android shell gives way to the page, and its links open their pages', async () => {
  const context = await world.newContext()
  const shell = await installShell(context)
  const page = await context.newPage()
  await page.goto('/')
  await opened(page)
  await expect
    .poll(() => shell.calls)
    .toContainEqual({ plugin: 'SplashScreen', method: 'hide', options: { fadeOutDuration: 0 } })
  await shell.send(page, 'App', 'appUrlOpen', { url: 'https://app.velmor.example/legal/terms?from=link' })
  // The path and the query both have to survive the way from the link into the page.
  await page.waitForURL('/legal/terms?from=link')
})
