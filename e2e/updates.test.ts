/*
 * Runs the app in a real browser against a local server and checks how it moves to newer code
 * along three ways: the service worker of the web build, the bundle updater of the Android shell,
 * and whole-app updates by download or store. The web tests swap the contents of one served folder
 * while a page is open, then compare the main script and the cache names before and after. The
 * Android tests drive a simulated shell, read the calls it recorded and the update state in local
 * storage. The tests share one world and one folder, so both are put back before each test.
 */
import { copyFileSync, cpSync, existsSync, mkdtempSync, readdirSync, rmSync, statSync, truncateSync } from 'node:fs'
import { tmpdir } from 'node:os'
import path from 'node:path'
import type { Page } from 'playwright-core'
import { afterAll, beforeEach, expect, test } from 'vitest'
import { sum } from '@/core/sum'
import { ShellError } from './android/plugin'
import { buildApp } from './support/build'
import { dist } from './support/dist'
import { openWorld, waitForApp, waitForWorker } from './support/world'

// Two real builds: the newer one is put on the server while the older one runs.
const folder = mkdtempSync(path.join(tmpdir(), 'velmor-releases-'))
const site = path.join(folder, 'site')
const newer = path.join(folder, 'newer')
// The differing handle is what gives the two builds different scripts. With equal settings there
// would be no new script to move to, and the comparisons of old and new would have nothing to tell
// apart.
buildApp(newer, { VITE_BALE_HANDLE: '@velmor_new' })
/**
 * Swaps the whole content of the served folder. The old files are removed first, because a copy
 * laid over them would leave scripts of the previous build reachable, and a page of the older
 * build would never miss one.
 */
const release = (build: string) => {
  rmSync(site, { recursive: true, force: true })
  cpSync(build, site, { recursive: true })
}
release(dist)

/**
 * The server reads from the folder that release() rewrites, so a later release() changes what is
 * served without a restart.
 */
const world = await openWorld({ staticDir: site })
const mobile = '09120000012'

beforeEach(async () => {
  // A test may end with the newer or a damaged build on the server, so the older one is put back
  // before the next test opens a page.
  release(dist)
  await world.control.reset()
})
afterAll(() => rmSync(folder, { recursive: true, force: true }))

const mainScript = (page: Page) =>
  page.evaluate(() => document.querySelector<HTMLScriptElement>('script[type="module"][src]')!.src)

/** The page that the service worker has stored, which changes with each build. */
const storedBuild = (page: Page) =>
  page.evaluate(async () => (await caches.keys()).find(name => name.startsWith('pages-precache')))

/**
 * Waits until the newer build's worker has taken over. The browser may just be asking for the older one, and would take
 * that answer for this question too, so it is asked until it knows. At times it takes the older worker for busy, and lets
 * the newer one wait for minutes: then the older one is stopped, as the browser itself does with idle workers.
 */
async function waitForNewerWorker(page: Page, old: string | undefined) {
  // The protocol session is needed because a page can't stop a service worker itself. The
  // ServiceWorker domain has to be enabled before its commands are used.
  const browser = await page.context().newCDPSession(page)
  await browser.send('ServiceWorker.enable')
  const hasTakenOver = async () => {
    // The name has to be read while the older build is in charge. If it were undefined, no cache
    // would bear it, and the older worker would count as gone at the first question.
    const { isWaiting, isOld } = await page.evaluate(async name => {
      const registration = (await navigator.serviceWorker.getRegistration('/'))!
      await registration.update()
      return { isWaiting: registration.waiting !== null, isOld: await caches.has(name!) }
    }, old)
    // Only a worker that has finished installing can be waiting, so stopping the others here
    // doesn't break off an installation that is the one being waited for.
    if (isWaiting) await browser.send('ServiceWorker.stopAllWorkers')
    // The takeover is judged by the older cache being gone, not by the newer worker existing: an
    // installed worker that still waits leaves that cache in place.
    return !isOld
  }
  // The question can fail when the page reloads in the middle of it. The poll asks again after an
  // error, and gives up only after a minute.
  await expect.poll(hasTakenOver, { timeout: 60_000 }).toBe(true)
}

/** The addresses of the pages asked for: a new entry each time the page loads anew. */
function countLoads(page: Page) {
  const loads: string[] = []
  page.on('request', request => {
    // Frames inside the page can navigate too, so only requests of the main frame count as loads.
    if (request.isNavigationRequest() && request.frame() === page.mainFrame()) loads.push(request.url())
  })
  return loads
}

test('the app moves over to a newer build with one reload behind the splash, and opens offline afterwards', async () => {
  const page = await world.open('/', { mobile, serviceWorkers: 'allow' })
  await waitForApp(page)
  await waitForWorker(page)
  const old = await mainScript(page)
  const oldBuild = await storedBuild(page)
  // A value of the test's own in local storage shows later that the move to the newer build didn't
  // clear what the app had stored.
  await page.evaluate(() => localStorage.setItem('study-ai-kept', 'words'))

  release(newer)
  await page.goto('/#/library')
  // The app may load itself anew before this page has loaded to its end.
  await page.reload({ waitUntil: 'commit' })
  // Counting starts after the test's own reload has been committed, so that one isn't in the list.
  // What is counted from here on is what the app does by itself.
  const loads = countLoads(page)
  await waitForNewerWorker(page, oldBuild)
  await waitForApp(page)
  // A second reload would come shortly after the first. Without this pause the count could be read
  // before it happens.
  await page.waitForTimeout(1000)
  // The page may be reloading just now, which the question survives when it is asked again.
  await expect.poll(() => page.evaluate(() => localStorage.getItem('study-ai-kept'))).toBe('words')
  await waitForApp(page)
  expect(loads.length).toBeLessThanOrEqual(1)
  expect(page.url()).toContain('#/library')

  // With the server stopped, the reload can be answered only from what the worker has stored, so
  // the newer build must be there in full.
  await world.stopServer()
  try {
    await page.reload()
    await waitForApp(page)
    await page.locator('#device-screen').waitFor()
    expect(await mainScript(page)).not.toBe(old)
  } finally {
    // The world is shared, so the server has to come back even if a check above fails; otherwise
    // the tests after this one would fail too.
    await world.startServer()
  }
})

test('a phone that has no room for the newer build keeps the older one whole, and the room that is left', async () => {
  const page = await (await world.newContext({ serviceWorkers: 'allow' })).newPage()
  const files = readdirSync(dist, { recursive: true, withFileTypes: true }).filter(file => file.isFile())
  // Each file counts with 4096 bytes on top of its size, so a file of 10,000 bytes adds 14,096.
  // The sum leaves room for one build with a little to spare, but not for a second one beside it.
  const sizes = files.map(file => statSync(path.join(file.parentPath, file.name)).size + 4096)
  const browser = await page.context().newCDPSession(page)
  // The quota is set before the first visit, so the older build is already stored under the limit.
  await browser.send('Storage.overrideQuotaForOrigin', { origin: world.origin, quotaSize: sum(sizes) })
  await page.goto('/')
  await waitForWorker(page)
  // Lists the addresses in every cache of the origin, so a leftover of the failed installation
  // would show up whichever cache it was in.
  const storedFiles = () =>
    page.evaluate(async () => {
      const lists = (await caches.keys()).map(async name => (await caches.open(name)).keys())
      return (await Promise.all(lists)).flat().map(({ url }) => url)
    })
  const stored = await storedFiles()

  // This isn't awaited yet: the promise settles only when the update below has run. The listener
  // has to be in place before the newer build is released, or the event could pass unheard.
  const outcome = page.evaluate(async () => {
    const registration = (await navigator.serviceWorker.getRegistration('/'))!
    return new Promise(resolve => {
      registration.onupdatefound = () => {
        const worker = registration.installing!
        worker.onstatechange = () => resolve(worker.state)
      }
    })
  })
  release(newer)
  await page.evaluate(async () => (await navigator.serviceWorker.getRegistration('/'))!.update())
  // The first change of state after installing is either to installed or to redundant. Redundant
  // means the installation failed and the worker was thrown away.
  expect(await outcome).toBe('redundant')
  expect(await storedFiles()).toEqual(stored)
})

test('a page of the older build whose next screen is gone comes back with the newer one', async () => {
  const page = await world.open('/', { mobile, serviceWorkers: 'allow' })
  await waitForApp(page)
  await waitForWorker(page)
  const old = await mainScript(page)
  const oldBuild = await storedBuild(page)
  // After this tap the page is expected to stay on its older script even when the newer worker
  // takes over, which the rest of the test depends on.
  await page.locator('#device-screen').click({ position: { x: 5, y: 5 } })
  release(newer)
  await waitForNewerWorker(page, oldBuild)
  // The situation under test is an old page with a new worker. Had the page reloaded already, the
  // missing screen would never be asked for.
  expect(await mainScript(page)).toBe(old)
  // The browser may still have the old file of its own, but not for ever.
  await (await page.context().newCDPSession(page)).send('Network.clearBrowserCache')
  // The wait begins before the hash changes, because the reload may come at once. Awaiting it here
  // would block the step that causes it.
  const reloaded = page.waitForEvent('domcontentloaded', { timeout: 30_000 })
  await page.evaluate(() => {
    location.hash = '#/book/bio-11/read?p=7'
  })
  await reloaded
  await waitForApp(page)
  expect(await mainScript(page)).not.toBe(old)
  await page.locator('canvas').first().waitFor({ timeout: 30_000 })
})

const settingsButton = (page: Page) => page.getByRole('button', { name: /^تنظیمات/ })
/**
 * Keeps the scripts whose file names exist in the newer build alone. Those with the same name in
 * both builds are left out, so that damage falls only on files the update has to bring.
 */
const newScripts = readdirSync(path.join(newer, 'assets')).filter(
  file => file.endsWith('.js') && !existsSync(path.join(dist, 'assets', file)),
)
const onSite = (script: string) => path.join(site, 'assets', script)

test.each([
  [
    'a page in place of each new script',
    () => {
      for (const script of newScripts) copyFileSync(path.join(site, 'index.html'), onSite(script))
    },
  ],
  [
    'a script that was cut',
    () => truncateSync(onSite(newScripts.find(script => script.startsWith('ProfileTab'))!), 9000),
  ],
])('a release that arrives with %s waits until it is whole', async (_fault, damage) => {
  const page = await world.open('/', { mobile, serviceWorkers: 'allow' })
  await waitForApp(page)
  await waitForWorker(page)
  const old = await mainScript(page)
  const oldBuild = await storedBuild(page)

  release(newer)
  // The damage has to follow the release, which rewrites the folder. It touches only the served
  // copy, so releasing the newer build again further down brings whole files.
  damage()
  const installed = page.evaluate(async () => {
    const registration = (await navigator.serviceWorker.getRegistration('/'))!
    await registration.update()
    const worker = registration.installing!
    // The state is read again after each change, so the loop ends at the first state other than
    // installing, whether the installation succeeded or failed.
    while (worker.state === 'installing') await new Promise(resolve => worker.addEventListener('statechange', resolve))
    return worker.state
  })
  expect(await installed).toBe('redundant')
  await page.reload()
  await waitForApp(page)
  expect(await mainScript(page)).toBe(old)

  release(newer)
  await waitForNewerWorker(page, oldBuild)
  await page.goto('/#/profile')
  await page.reload()
  await waitForApp(page)
  expect(await mainScript(page)).not.toBe(old)
  await settingsButton(page).waitFor()
})

test('a script that is stored wrong is fetched anew: at the start by itself, later when she tries again', async () => {
  const page = await world.open('/', { mobile, serviceWorkers: 'allow' })
  await waitForApp(page)
  await waitForWorker(page)
  // Shortens a stored script to its first 500 bytes. The stored response is passed on as the
  // options of the new one, so status and headers stay as they were and only the body is wrong.
  const cutStored = (name: string) =>
    page.evaluate(async name => {
      const cache = await caches.open((await caches.keys()).find(key => key.startsWith('workbox-precache'))!)
      // The hyphen after the name matters: App finds /assets/App-x1.js but not
      // /assets/AppFrame-x1.js.
      const file = (await cache.keys()).find(({ url }) => new RegExp(`/${name}-[^/]+js$`).test(url))!
      const stored = (await cache.match(file))!
      await cache.put(file, new Response((await stored.blob()).slice(0, 500), stored))
    }, name)

  await cutStored('App')
  // The page begins again by itself, maybe before it has loaded to its end. Only then does it have its navigation.
  await page.reload({ waitUntil: 'commit' })
  // No button is pressed before this, so the start has to recover without help. The script of the
  // profile tab below needs a press on the retry button instead.
  await page.locator('[data-coach="nav.ai"]').waitFor()
  await waitForApp(page)

  await cutStored('ProfileTab')
  await page.goto('/#/profile')
  await page.reload()
  await page.getByText('این بخش درست باز نشد').waitFor()
  await page.getByRole('button', { name: 'دوباره امتحان کن' }).click()
  await settingsButton(page).waitFor()
})

/**
 * The version comes back in the expected states below, so both have to change together. Tests that
 * need a breaking bundle spread this one and override the flag.
 */
const bundle = { version: '2.0.6', breaking: false, files: { 'index.html': '<p>new</p>', 'assets/a.js': 'run()' } }

/** The phone's updater changes bundles by loading the page anew. */
async function openPhone() {
  const { shell, page } = await world.openPhone(mobile)
  // The recorded calls are filtered anew each time, so the result can be polled while the app goes
  // on calling the shell.
  const called = (method: string) =>
    shell.calls.filter(call => call.plugin === 'CapacitorUpdater' && call.method === method)
  // Without a stored entry this gives an empty object, which is how a test can tell that the
  // updater has noted nothing.
  const state = () => page.evaluate(() => JSON.parse(localStorage.getItem('velmor.ota:v1') ?? '{}'))
  return { page, shell, called, state }
}

test('on Android a good bundle is taken at the launch, proves itself and is kept', async () => {
  await world.control.release({ bundle })
  const { page, called, state } = await openPhone()
  await page.goto('/')
  await expect.poll(() => called('set').length, { timeout: 15_000 }).toBe(1)
  expect(await state()).toMatchObject({ pending: { toVersion: '2.0.6' } })
  // The first launch may have reported already. The number is kept so that the check below sees
  // only a report made after the reload.
  const confirmed = called('notifyAppReady').length
  await page.reload({ waitUntil: 'commit' })
  // The function gives false while the bundle is pending, so the wait goes on. Once it is proven,
  // it gives the milliseconds since this page began to load: 4200 would pass the check below, 3900
  // would not.
  const provenAfterMs = await page.waitForFunction(() => {
    const { pending } = JSON.parse(localStorage.getItem('velmor.ota:v1')!)
    return pending === null && performance.now()
  })
  expect(await provenAfterMs.jsonValue()).toBeGreaterThan(4000)
  // A phone that takes long for its first screen also reports before the proof.
  expect(called('notifyAppReady').length).toBeGreaterThan(confirmed)
  expect(await state()).toMatchObject({ pending: null, failed: [] })
})

const throwing = (name: string) => ({
  contentType: 'text/javascript',
  body: `export function ${name}() { throw new Error("broken") }`,
})

// A row holds the words for the title, the start of the script's name, the answer given in its
// place and, if needed, how many times slower the processor runs. Without the last the rate is 1,
// which is full speed.
test.each([
  ['pages throw', 'RootScreen', throwing('RootPage')],
  ['pages are missing', 'RootScreen', { status: 404 }],
  // Only the tab fails here, and the screen around it can be used.
  ['home throws', 'HomeScreen', throwing('HomeScreen')],
  ['home is missing, on a slow phone,', 'HomeScreen', { status: 404 }, 4],
])('a bundle whose %s is taken back, and never taken again', async (_fault, file, answer, slowness = 1) => {
  await world.control.release({ bundle })
  const { page, called, state } = await openPhone()
  await page.goto('/')
  await expect.poll(() => called('set').length, { timeout: 15_000 }).toBe(1)
  // The script is replaced only after the bundle has been set, so the launch that took it ran
  // undisturbed and the fault hits the first launch of the new bundle.
  await page.route(`**/assets/${file}-*.js`, route => route.fulfill(answer))
  const browser = await page.context().newCDPSession(page)
  await browser.send('Emulation.setCPUThrottlingRate', { rate: slowness })
  await page.reload()
  await expect.poll(() => called('reset').length, { timeout: 25_000 }).toBe(1)
  expect(await state()).toMatchObject({ pending: null, failed: ['2.0.6'] })
  await browser.send('Emulation.setCPUThrottlingRate', { rate: 1 })

  await page.unroute(`**/assets/${file}-*.js`)
  await page.reload()
  await waitForApp(page)
  await page.locator('#device-screen').waitFor()
  // The bundle is still on offer at this launch. The count stays at 1 because its version is now
  // among the failed ones.
  expect(called('set').length).toBe(1)
})

test('a bundle whose error leaves nothing on the screen is taken back', async () => {
  await world.control.release({ bundle })
  const { page, called, state } = await openPhone()
  await page.goto('/')
  await expect.poll(() => called('set').length, { timeout: 15_000 }).toBe(1)
  // The launch begins outside of every error boundary, and fails without its splash.
  await page.addInitScript(() => {
    // The original function is bound to the document, since it can't be called without it. Every
    // other id is still looked up as usual.
    const find = document.getElementById.bind(document)
    document.getElementById = id => (id === 'launch-splash' ? null : find(id))
  })
  await page.reload()
  await expect.poll(() => called('reset').length, { timeout: 15_000 }).toBe(1)
  expect(await state()).toMatchObject({ pending: null, failed: ['2.0.6'] })
})

test('a bundle of which only a card and the statistics fail is kept, and the rest of home is there', async () => {
  await world.control.release({ bundle })
  const { page, called, state } = await openPhone()
  await page.goto('/')
  await expect.poll(() => called('set').length, { timeout: 15_000 }).toBe(1)
  for (const name of ['HomeMainCard', 'TelemetrySession']) {
    await page.route(`**/assets/${name}-*.js`, route => route.fulfill(throwing(name)))
  }
  await page.reload()
  await expect.poll(async () => (await state()).pending, { timeout: 15_000 }).toBeNull()
  // A bundle that is taken back also ends with nothing pending. Only the empty list of failures
  // shows that this one was kept.
  expect(await state()).toMatchObject({ failed: [] })
  // A sheet may lie over home by now, so neither is looked for by its role.
  await page.getByText('این بخش درست باز نشد').waitFor()
  await page.getByText(/^سلام/).waitFor()
})

test('a download that is cut leaves the app as it was', async () => {
  await world.control.release({ bundle })
  for (const file of ['manifest.json', 'bundle.zip']) {
    await world.control.addFault({ path: `/api/v1/app/bundles/${file}`, cut: 'before' })
  }
  const { page, called, state } = await openPhone()
  await page.goto('/')
  await waitForApp(page)
  await page.locator('#device-screen').waitFor()
  expect(called('set')).toEqual([])
  // A download that breaks off must not mark the version as failed, or the phone would refuse the
  // bundle when it has a better line.
  expect(await state()).toEqual({})
})

test('a new bundle that comes on the way brings the student back to the same screen', async () => {
  const { page, called, state } = await openPhone()
  await page.goto('/')
  await waitForApp(page)
  await page.locator('#device-screen').waitFor()
  await page.evaluate(() => {
    location.hash = '#/book/bio-11'
  })
  await page.locator('[data-page-key*="bio-11"]').waitFor()
  // The release comes after the book is open, so the launch can't have taken the bundle before
  // there was a screen to come back to.
  await world.control.release({ bundle: { ...bundle, breaking: true } })
  await page.evaluate(() => window.dispatchEvent(new Event('online')))
  await expect.poll(() => called('set').length, { timeout: 15_000 }).toBe(1)
  expect(await state()).toMatchObject({ pending: { hash: expect.stringContaining('bio-11') } })
  // The updater opens the new bundle at its first page.
  await page.goto('about:blank')
  // This address has no hash, so the book can't come from it: the app has to take it from what it
  // kept before the change.
  await page.goto('/')
  await waitForApp(page)
  await page.locator('[data-page-key*="bio-11"]').waitFor()
})

test('a bundle that can’t be fetched gives the student the screen back, with what was typed', async () => {
  const { page, shell } = await openPhone()
  await page.goto('/#/ai')
  await waitForApp(page)
  const field = page.getByPlaceholder('جست‌وجو تو قفسه‌ات…')
  await field.fill('نیروی اصطکاک')
  // The update leaves a student alone who is writing.
  await field.blur()
  await world.control.release({ bundle: { ...bundle, breaking: true } })
  let loseLine = () => {}
  const lost = new Promise<void>(resolve => {
    loseLine = resolve
  })
  // The download hangs until the test lets it fail. That leaves time to see the update screen and
  // the hidden field before the error arrives.
  shell.answer('CapacitorUpdater', 'download', async () => {
    await lost
    throw new ShellError('Failed to download')
  })
  await page.evaluate(() => window.dispatchEvent(new Event('online')))
  await page.getByRole('heading', { name: 'محتوای تازه را می‌گیریم' }).waitFor()
  await field.waitFor({ state: 'hidden' })
  loseLine()
  await field.waitFor({ state: 'visible' })
  // The value shows that the field was only hidden meanwhile or was filled again, not opened
  // empty.
  expect(await field.inputValue()).toBe('نیروی اصطکاک')
})

const newApp = { version_code: 210, version_name: '2.1.0', changelog: 'تایمر دقیق‌تر', force_update: true }
const package_ = { apk_url: 'https://files.test/app.apk', sha256: 'a1'.repeat(32) }

test('a forced Android app is downloaded and installed, and the installer opens again without another download', async () => {
  await world.control.release({ native: { ...newApp, ...package_ } })
  const { page, shell } = await openPhone()
  const steps = () => shell.calls.flatMap(({ plugin, method }) => (plugin === 'AppUpdate' ? method : []))
  // Only names that begin with these words count, so a call such as getInstallSource stays out of
  // the list.
  const isInstalling = (method: string) => /^(download|install)/.test(method)
  await page.goto('/')
  await page.getByRole('button', { name: 'باز کردن دوباره نصب' }).click()
  // The first two steps run by themselves. The press on the button adds just the second
  // installation, with no download before it.
  await expect
    .poll(() => steps().filter(isInstalling))
    .toEqual(['downloadUpdate', 'installDownloaded', 'installDownloaded'])
  // A forced update must not offer the button that puts it off.
  await expect.poll(() => page.getByRole('button', { name: 'فعلاً نه' }).count()).toBe(0)

  // An older shell does it in one call, and has nothing to install again.
  shell.calls.length = 0
  shell.answer('AppUpdate', 'downloadUpdate', () => {
    throw new ShellError('"AppUpdate.downloadUpdate()" is not implemented on android', 'UNIMPLEMENTED')
  })
  await page.reload()
  await page.getByRole('button', { name: 'باز کردن دوباره نصب' }).click()
  // The newer method is tried first and the older one follows when it isn't there. The press
  // repeats the pair, so the list holds it twice.
  const once = ['downloadUpdate', 'downloadAndInstall']
  await expect.poll(() => steps().filter(isInstalling)).toEqual([...once, ...once])
})

test('an app from a store is updated there: Bazaar’s when it must be, Myket’s with a nudge a day', async () => {
  await world.control.release({ store: newApp, native: newApp })
  const { page, shell } = await openPhone()
  const links = () => shell.calls.flatMap(({ method, options }) => (method === 'openStore' ? options : []))
  const openFrom = async (store: string) => {
    // Emptying the list makes links() speak of this launch only.
    shell.calls.length = 0
    shell.answer('AppUpdate', 'getInstallSource', { store, installer: null })
    await page.goto('/')
    await waitForApp(page)
  }
  await openFrom('bazaar')
  await page.getByRole('button', { name: 'رفتن به بازار' }).click()
  await expect.poll(links).toEqual([{ url: 'bazaar://details?id=example.velmor.app' }])
  await page.getByText('این نسخه دیگر پشتیبانی نمی‌شود').waitFor()

  await world.control.release({ store: { force_update: false } })
  await openFrom('myket')
  await expect.poll(links).toEqual([{ url: 'myket://check-update?id=example.velmor.app' }])
  await page.locator('#device-screen').waitFor()
  // The wait is set up before the launch, since the answer may arrive while the app is still
  // opening.
  const answered = page.waitForResponse('**/api/v1/app/version')
  await openFrom('myket')
  await (await answered).finished()
  // An empty list would pass at once, so the app gets half a second after the answer in which a
  // second nudge could still appear.
  await page.waitForTimeout(500)
  expect(links()).toEqual([])
})
