import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import path from 'node:path'
import type { BrowserContext, BrowserContextOptions } from 'playwright-core'
import { afterAll, beforeEach, expect, test } from 'vitest'
import { installShell } from './android/shell'
import { buildApp } from './support/build'
import { openWorld, waitForApp } from './support/world'

const outside = mkdtempSync(path.join(tmpdir(), 'velmor-telemetry-'))
buildApp(outside, {
  VITE_COLLECTOR_ADDRESS: `https://${'0123456789abcdef'.repeat(2)}@collector.test/7`,
  VITE_REPLAY_PROJECT: 'abcdefghij',
  VITE_REPLAY_SCRIPTS: 'https://replay.test',
  VITE_REPLAY_PLAYER: 'https://player.test',
})
const world = await openWorld({ staticDir: outside })
const mobile = '09120000012'

beforeEach(() => world.control.reset())
afterAll(() => rmSync(outside, { recursive: true, force: true }))

/** What the replay service's own script does: it takes over the queued commands, and tells the ids of the visit. */
const replayScript = `
  const queued = window.clarity.q
  window.replayed = []
  window.clarity = (...command) => {
    window.replayed.push(command)
    if (command[0] === 'metadata') command[1]({ sessionId: 's1', userId: 'u1' })
  }
  for (const command of queued) window.clarity(...command)`

/** Stands in for both services. Returns all that the browser sends anywhere, as text. */
async function watchOutside(options: BrowserContextOptions = {}) {
  const context = await world.newContext(options)
  const sent: string[] = []
  context.on('request', request => {
    const isOwn = request.url().startsWith(world.origin)
    if (isOwn && !request.url().endsWith('/me/events')) return
    // The app's own server is told the session and the page's address anyway.
    sent.push([request.url(), isOwn ? '' : JSON.stringify(request.headers()), request.postData()].join('\n'))
  })
  await context.route('https://replay.test/**', route =>
    route.fulfill({ contentType: 'text/javascript', body: replayScript }),
  )
  await context.route('https://collector.test/**', route =>
    route.fulfill({ headers: { 'access-control-allow-origin': '*' }, json: {} }),
  )
  return { context, sent, to: (host: string) => sent.filter(text => text.startsWith(`https://${host}`)) }
}

async function openApp(context: BrowserContext, address: string) {
  const page = await context.newPage()
  await world.signIn(page, mobile)
  await page.goto(address)
  await waitForApp(page)
  return page
}

const sentEvents = async () =>
  (await world.control.readLog({ path: '/api/v1/me/events' })).flatMap(({ body }) =>
    (body as { events: { e: string }[] }).events.map(event => event.e),
  )

test('an error reaches the collector with its tags, and nobody learns a code, a token or a number', async () => {
  const { context, sent, to } = await watchOutside()
  const page = await openApp(context, '/?ref=FRIEND77&token=secret-in-query#/library?code=secret-in-hash')
  // Both services are fetched when the page is idle. The collector's client leaves its mark in the page.
  await page.waitForFunction(() => 'replayed' in window && '__SENTRY__' in window, null, { timeout: 40_000 })
  await page.evaluate(number => {
    const token = 'k9'.repeat(20)
    setTimeout(() => {
      throw new Error(`planned: ${number}, Bearer ${token}, ${location.origin}/gift?ref=FRIEND77`)
    })
    void Promise.reject({ access_token: 'secret-in-object' })
  }, mobile)
  await expect.poll(() => to('collector.test').length, { timeout: 30_000 }).toBe(2)

  const report = JSON.parse(
    to('collector.test')
      .find(text => text.includes('planned'))!
      .split('\n')
      .at(-1)!,
  )
  expect(report).toMatchObject({
    release: 'velmor-study@2.0.5',
    user: { id: expect.any(String) },
    tags: {
      platform: 'web',
      signed_in: 'yes',
      screen: 'tab_library',
      clarity_replay: 'https://player.test/player/abcdefghij/u1/s1',
    },
    exception: { values: [{ value: expect.stringMatching(/^planned: \[mobile\], Bearer \[token\], .+\/gift$/) }] },
  })

  await page.evaluate(() => window.dispatchEvent(new Event('pagehide')))
  await expect.poll(sentEvents).toContain('js_error')
  const replayed = await page.evaluate(() => JSON.stringify((window as unknown as { replayed: unknown }).replayed))
  expect(replayed).toContain('"view_tab_library"')
  for (const secret of ['FRIEND77', 'secret-in', 'k9k9', mobile]) {
    expect([...sent, replayed].filter(text => text.includes(secret))).toEqual([])
  }
})

test('with analytics off nothing leaves the device', async () => {
  const { context, sent } = await watchOutside()
  await context.addInitScript(() => localStorage.setItem('velmor.analytics.off', '1'))
  const page = await openApp(context, '/')
  await page.locator('#device-screen').waitFor()
  await page.evaluate(() => {
    setTimeout(() => {
      throw new Error('planned')
    })
  })
  await page.waitForTimeout(4000)
  await page.evaluate(() => window.dispatchEvent(new Event('pagehide')))
  expect(await page.evaluate(() => 'clarity' in window)).toBe(false)
  expect(sent).toEqual([])
})

test('the last events before a sign-out arrive, while the session can still send them', async () => {
  const page = await world.open('/onboarding/name', { mobile: '09351112233' })
  await waitForApp(page)
  await page.getByRole('button', { name: 'با شمارهٔ دیگه بیا' }).click()
  await page.getByLabel('شمارهٔ موبایل').waitFor()
  expect(await sentEvents()).toContain('logout')
  const calls = (await world.control.readLog({ method: 'POST' })).map(({ path, status }) => `${path} ${status}`)
  const events = calls.indexOf('/api/v1/me/events 204')
  expect(events).toBeGreaterThan(-1)
  expect(events).toBeLessThan(calls.findIndex(call => call.startsWith('/api/v1/auth/logout')))
})

test('an app from a store starts no telemetry before a student has signed in', async () => {
  const { context, sent } = await watchOutside()
  const shell = await installShell(context)
  shell.answer('AppUpdate', 'getInstallSource', { store: 'bazaar', installer: 'com.farsitel.bazaar' })
  const page = await context.newPage()
  await page.goto('/')
  await waitForApp(page)
  await page.getByLabel('شمارهٔ موبایل').waitFor()
  await page.waitForTimeout(2000)
  expect(await page.evaluate(() => 'clarity' in window)).toBe(false)
  expect(sent).toEqual([])

  await world.signInPhone(shell, mobile)
  await page.reload()
  await page.waitForFunction(() => 'clarity' in window)
})
