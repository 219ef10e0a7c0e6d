import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { fakeServer } from '../../testPage'
import { minuteMs } from '../../time/durations'

// A forced update keeps the student out until it is made. It must be there to be had, and must never make a page loop.

const worker = (state = 'installing') => Object.assign(new EventTarget(), { postMessage: vi.fn(), state })

/** Opens the page of one window, whose service worker may bring newer files. */
async function openPage({ native = false } = {}) {
  vi.resetModules()
  const reloadApp = vi.fn()
  const serviceWorker = Object.assign(new EventTarget(), { controller: worker() })
  const registration = { update: async () => {}, installing: null as object | null, waiting: null }
  Object.defineProperty(navigator, 'serviceWorker', { value: serviceWorker, configurable: true })
  vi.doMock('../../owner/reloadApp', () => ({ reloadApp }))
  vi.doMock('../../worker/registration', () => ({ getWorkerRegistration: async () => registration }))
  const downloads: object[] = []
  vi.doMock('../../android/appUpdate', () => ({
    AppUpdate: {
      getInstallSource: async () => ({ store: null, installer: null }),
      addListener: async () => ({ remove: async () => {} }),
      downloadUpdate: async (options: object) => void downloads.push(options),
      installDownloaded: async () => {},
    },
  }))
  vi.doMock('../../android/appInfo', () => ({ readAppInfo: async () => ({ version: '2.0.5', code: 205 }) }))
  vi.stubGlobal('androidBridge', native ? {} : undefined)
  const store = await import('./updateStore')
  return {
    reloadApp,
    downloads,
    /** A worker with other files takes over the page. */
    takeOver() {
      serviceWorker.controller = worker()
      registration.installing = null
      serviceWorker.dispatchEvent(new Event('controllerchange'))
    },
    bringNewWorker: (state?: string) => {
      registration.installing = worker(state)
    },
    ...store,
    ...(await import('./webCheck')),
    ...(await import('./nativeCheck')),
    ...(await import('./startUpdate')),
  }
}

const web = (more: object = {}) => fakeServer(() => ({ body: { version: '2.1.0', force_update: true, ...more } }))

beforeEach(() => {
  document.body.innerHTML = ''
  localStorage.clear()
  sessionStorage.clear()
  vi.spyOn(console, 'warn').mockImplementation(() => {})
})
afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
  vi.restoreAllMocks()
})

test('a forced web update whose files don’t come reloads the window once, and lets the student out when they do', async () => {
  web()
  let page = await openPage()
  await page.checkWebVersion()
  await vi.waitFor(() => expect(page.reloadApp).toHaveBeenCalledOnce())

  page = await openPage()
  await page.checkWebVersion()
  expect(page.selectIsBlocking(page.readUpdate())).toBe(true)
  await page.startUpdate()
  expect(page.readUpdate()).toMatchObject({ phase: 'error', error: expect.stringContaining('هنوز در دسترس نیست') })
  expect(page.reloadApp).not.toHaveBeenCalled()

  page.bringNewWorker()
  void page.startUpdate()
  await vi.waitFor(() => expect(page.readUpdate().phase).toBe('downloading'))
  await new Promise(resolve => setTimeout(resolve))
  page.takeOver()
  await vi.waitFor(() => expect(page.reloadApp).toHaveBeenCalledOnce())
})

test.each([
  ['have no room on the device', 'redundant', 0],
  ['come slowly', 'installing', 30_000],
])('when the new files %s, the page comes from the server', async (_, state, waitedMs) => {
  vi.useFakeTimers()
  web()
  const forget = vi.fn(async () => true)
  vi.stubGlobal('caches', { keys: async () => ['books', 'pages-precache-old', 'pages-precache-new'], delete: forget })
  const page = await openPage()
  page.bringNewWorker(state)
  await page.checkWebVersion()
  await vi.advanceTimersByTimeAsync(waitedMs)
  expect(page.reloadApp).toHaveBeenCalledOnce()
  expect(forget.mock.calls).toEqual([['pages-precache-old']])
})

test('while the scripts of a forced release are still missing, the student keeps the version that works', async () => {
  fakeServer(({ path }) => {
    if (path.includes('web-version')) return { body: { version: '2.1.0', force_update: true } }
    return {
      body: '<script type="module" src="/assets/index-new.js"></script>',
      headers: { 'content-type': 'text/html' },
    }
  })
  const page = await openPage()
  await page.checkWebVersion()
  await vi.waitFor(() => expect(page.readUpdate().phase).toBe('error'))
  expect(page.reloadApp).not.toHaveBeenCalled()
})

test.each([
  ['lets a question to the tutor be finished', 'textarea', 1, 0, 1],
  ['doesn’t wait for ever for one that was left open', 'textarea', 9, 0, 5],
  ['waits while a note is written, however long it gets', 'div', 9, 9, 9],
  ['leaves a note that is only open', 'div', 9, 2, 7],
  ['lets a question against the clock be answered', null, 3, 0, 3],
  ['doesn’t wait for ever for a duel that was laid aside', null, 9, 0, 5],
])('a forced update %s', async (_, fieldName, endsAfter, typedFor, blocksAfter) => {
  vi.useFakeTimers()
  web()
  const page = await openPage()
  const field = document.body.appendChild(document.createElement(fieldName ?? 'p'))
  if (fieldName === 'div') field.setAttribute('contenteditable', 'true')
  if (fieldName === 'textarea') (field as HTMLTextAreaElement).value = 'نیروی اصطکاک'
  if (fieldName) field.focus()
  const endQuestion = fieldName ? () => {} : (await import('../../timedQuestion')).openTimedQuestion()
  for (let minute = 1; minute <= typedFor; minute++) {
    setTimeout(() => field.dispatchEvent(new Event('input', { bubbles: true })), minute * minuteMs)
  }
  setTimeout(() => {
    field.remove()
    endQuestion()
  }, endsAfter * minuteMs)
  void page.checkWebVersion()
  await vi.advanceTimersByTimeAsync(blocksAfter * minuteMs - 2000)
  expect(page.selectIsBlocking(page.readUpdate())).toBe(false)
  await vi.advanceTimersByTimeAsync(4000)
  expect(page.selectIsBlocking(page.readUpdate())).toBe(true)
})

test('only a newer version that can be reached is forced on the web', async () => {
  const answers: [answer: object, blocks: boolean][] = [
    [{ version: '2.0.5' }, false],
    [{ force_update: false, force_from: '2.0.5' }, false],
    [{ force_update: false, force_from: '2.0.6' }, true],
    [{ version: '' }, false],
    [{ version: 'latest' }, false],
  ]
  for (const [answer, blocks] of answers) {
    web(answer)
    const page = await openPage()
    await page.checkWebVersion().catch(() => {})
    expect([answer, page.selectIsBlocking(page.readUpdate())]).toEqual([answer, blocks])
  }
})

test('a forced Android app blocks only if its package can be checked, and is then downloaded at once', async () => {
  const apk_url = 'https://files.test/app.apk'
  const sha256 = 'a1'.repeat(32)
  for (const [native, downloads] of [
    [{ apk_url, sha256 }, 1],
    [{ apk_url, sha256: '' }, 0],
    [{ apk_url: '', sha256 }, 0],
  ] as const) {
    fakeServer(() => ({ body: { version_code: 210, version_name: '2.1.0', force_update: true, ...native } }))
    const page = await openPage({ native: true })
    await page.checkNativeVersion()
    await vi.waitFor(() => expect(page.downloads).toHaveLength(downloads))
    expect(page.selectIsBlocking(page.readUpdate())).toBe(downloads > 0)
  }
})
