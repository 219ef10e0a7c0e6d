import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { fakeServer } from '../testPage'
import { minuteMs } from '../time/durations'

// What keeps a bad bundle from a student's phone, and takes it back. The phone's updater is faked here.

type Bundle = { id: string; version: string; status: string }

const shipped = { id: 'builtin', version: 'builtin', status: 'success' }
const phone = {
  running: shipped as Bundle,
  stored: [] as Bundle[],
  downloads: [] as string[],
  /** The messages with which the next downloads fail. */
  failures: [] as string[],
  /** The bundles that the updater refuses to run. */
  refused: [] as string[],
  ready: 0,
  splash: false,
}

const run = async (id: string) => {
  if (phone.refused.includes(id)) throw new Error('There is no such bundle')
  phone.running = id === 'builtin' ? shipped : phone.stored.find(bundle => bundle.id === id)!
}

const updater = {
  current: async () => ({ bundle: phone.running, native: '2.0.5' }),
  getDeviceId: async () => ({ deviceId: 'phone' }),
  list: async () => ({ bundles: phone.stored }),
  download: async ({ version }: { version: string }) => {
    phone.downloads.push(version)
    const failure = phone.failures.shift()
    if (failure) throw new Error(failure)
    const bundle = { id: `of ${version}`, version, status: 'pending' }
    phone.stored.push(bundle)
    return bundle
  },
  set: ({ id }: { id: string }) => run(id),
  reset: () => run('builtin'),
  delete: async ({ id }: { id: string }) => {
    phone.stored = phone.stored.filter(bundle => bundle.id !== id)
  },
  notifyAppReady: async () => void phone.ready++,
  addListener: async () => ({ remove: async () => {} }),
}

/** Imports the modules afresh, as the page of a bundle does. */
async function openPage() {
  vi.resetModules()
  vi.doMock('../android/bundleUpdater', () => ({
    BundleUpdater: updater,
    shippedBundle: 'builtin',
    readRunningBundle: async () => phone.running,
  }))
  vi.doMock('../android/appInfo', () => ({ readAppInfo: async () => ({ version: '2.0.5', code: 205 }) }))
  vi.doMock('../android/nativeSplash', () => ({
    showNativeSplash: async () => void (phone.splash = true),
    hideNativeSplash: async () => void (phone.splash = false),
  }))
  return {
    ...(await import('./switch/probation')),
    ...(await import('./switch/switchBundle')),
    ...(await import('./check/stageBundle')),
    ...(await import('./check/checkForBundle')),
    ...(await import('./check/checkSchedule')),
    ...(await import('./otaState')),
    ...(await import('../launch/firstScreenDrawn')),
  }
}

const pass = (ms: number) => vi.advanceTimersByTimeAsync(ms)
const offer = (version: string, more: object = {}) => ({
  version,
  url: 'https://files.test/b.zip',
  checksum: 'c',
  breaking: false,
  manifest_url: '',
  manifest_sha256: '',
  files_url: '',
  ...more,
})
const serve = (bundle: object) => fakeServer(() => ({ body: { bundle } }))

beforeEach(() => {
  localStorage.clear()
  Object.assign(phone, { running: shipped, stored: [], downloads: [], failures: [], refused: [], ready: 0 })
  vi.useFakeTimers()
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  vi.spyOn(console, 'info').mockImplementation(() => {})
})
afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
  vi.restoreAllMocks()
})

test('a version is given up after two corrupt downloads in a row, but not for a bad line', async () => {
  const page = await openPage()
  phone.failures = ['checksum failed', 'no route to host', 'Hash differs']
  for (const _ of [1, 2]) await page.stageBundle(offer('2.0.6'), false).catch(() => {})
  expect(page.readOtaState()).toMatchObject({ strikes: { version: '2.0.6', count: 1 }, failed: [] })
  await page.stageBundle(offer('2.0.6'), false).catch(() => {})
  expect(page.readOtaState().failed).toEqual(['2.0.6'])
})

test('the launch and a check that want the same version share one download, and a stored one is taken as it is', async () => {
  const page = await openPage()
  await Promise.all([page.stageBundle(offer('2.0.6'), false), page.stageBundle(offer('2.0.6'), false)])
  await page.stageBundle(offer('2.0.6'), true)
  expect(phone.downloads).toEqual(['2.0.6'])
  expect(page.readOtaState().staged).toEqual({ id: 'of 2.0.6', version: '2.0.6', forced: true })
})

async function switchTo(version: string) {
  const page = await openPage()
  const staged = await page.stageBundle(offer(version), false)
  const switched = page.switchToBundle(staged, 'launch')
  await pass(6000)
  await switched
  phone.ready = 0
}

test('a new bundle is confirmed only when its first screen has lasted, and then the old ones are deleted', async () => {
  phone.stored = [{ id: 'old', version: '2.0.1', status: 'success' }]
  await switchTo('2.0.6')
  const page = await openPage()
  await page.runOtaLaunchStep()
  page.firstScreenDrawn.give()
  await pass(3500)
  expect([phone.ready, page.isOnProbation()]).toEqual([0, true])
  await pass(1000)
  expect([phone.ready, page.isOnProbation()]).toEqual([1, false])
  expect(page.readOtaState().pending).toBe(null)
  expect(phone.stored.map(bundle => bundle.id)).toEqual(['of 2.0.6'])
})

test('a slow phone is not done with a new bundle before its first screen, though its updater hears in time', async () => {
  await switchTo('2.0.6')
  const page = await openPage()
  await page.runOtaLaunchStep()
  await pass(15_000)
  expect([phone.ready, page.isOnProbation()]).toEqual([1, true])
  page.firstScreenDrawn.give()
  await pass(14_000)
  expect(page.isOnProbation()).toBe(true)
  await pass(2000)
  expect([page.isOnProbation(), page.readOtaState().pending]).toEqual([false, null])
})

test.each([
  ['an hour', 59, true],
  ['no longer', 61, false],
])('a bundle with which the app never lasts is watched for %s', async (_, minutes, isWatched) => {
  await switchTo('2.0.6')
  phone.running.status = 'success'
  await pass(minutes * minuteMs)
  const page = await openPage()
  await page.runOtaLaunchStep()
  expect([page.isOnProbation(), page.readOtaState().pending !== null]).toEqual([isWatched, isWatched])
})

test('a bundle that can’t draw its pages is taken back, even if the one before it is gone', async () => {
  for (const refused of [[], ['of 2.0.6']]) {
    phone.refused = []
    localStorage.clear()
    await switchTo('2.0.6')
    await switchTo('2.0.7')
    const page = await openPage()
    phone.refused = refused
    // The page fails before the phone has said which bundle runs.
    const back = page.handleFatalRenderError()
    await page.runOtaLaunchStep()
    await pass(12_000)
    await back
    expect(phone.running.id).toBe(refused.length ? 'builtin' : 'of 2.0.6')
    expect(page.readOtaState()).toMatchObject({ pending: null, failed: ['2.0.7'] })
    expect(phone.splash).toBe(false)
  }
})

test('a switch that did not hold until the next launch counts as failed', async () => {
  await switchTo('2.0.6')
  phone.running = shipped
  const page = await openPage()
  await page.runOtaLaunchStep()
  expect(page.readOtaState()).toMatchObject({ pending: null, failed: ['2.0.6'] })
})

test('the shipped bundle that fails is not returned to over and over', async () => {
  await switchTo('2.0.6')
  serve(offer('builtin'))
  let page = await openPage()
  await page.checkForBundle(true)
  expect(page.readOtaState().staged?.id).toBe('builtin')
  void page.applyStagedBundle('launch')
  await pass(6000)
  page = await openPage()
  await page.runOtaLaunchStep()
  void page.handleFatalRenderError()
  await pass(6000)
  expect(phone.running.id).toBe('of 2.0.6')
  page = await openPage()
  await page.checkForBundle(true)
  expect(page.readOtaState().staged).toBe(null)
})

test('on a full device no bundle is switched to, because it could not be taken back', async () => {
  const page = await openPage()
  const setItem = () => {
    throw new DOMException('full', 'QuotaExceededError')
  }
  vi.stubGlobal('localStorage', { getItem: () => null, setItem })
  serve(offer('2.0.6', { breaking: true }))
  await page.checkForBundle(true)
  expect(phone.running).toBe(shipped)
  let shown: unknown
  page.subscribeForcedOtaProgress(progress => {
    shown = progress
  })
  expect(shown).toBe(null)
})

test('a bundle that the app should not go on without covers it for a while only', async () => {
  const page = await openPage()
  const shown: (string | undefined)[] = []
  page.subscribeForcedOtaProgress(progress => shown.push(progress?.phase))
  let arrive = () => {}
  vi.spyOn(updater, 'download').mockImplementation(async ({ version }) => {
    await new Promise<void>(resolve => {
      arrive = resolve
    })
    return { id: 'late', version, status: 'pending' }
  })
  serve(offer('2.0.6', { breaking: true }))
  const checked = page.checkForBundle(true)
  await pass(89_000)
  expect(shown.at(-1)).toBe('downloading')
  await pass(2000)
  expect(shown.at(-1)).toBe(undefined)
  arrive()
  await checked
  expect(phone.running).toBe(shipped)
  expect(page.readOtaState().staged).toMatchObject({ id: 'late', forced: true })
})

test('a bad line doesn’t cover the app over and over', async () => {
  const page = await openPage()
  const shown: (string | undefined)[] = []
  page.subscribeForcedOtaProgress(progress => shown.push(progress?.phase))
  serve(offer('2.0.6', { breaking: true }))
  phone.failures = ['no route to host', 'no route to host']
  await page.checkForBundle(true)
  expect(shown).toContain('downloading')
  shown.length = 0
  await page.checkForBundle(true)
  await page.checkForBundle(true)
  expect(shown.filter(Boolean)).toEqual([])
  expect(page.readOtaState().staged).toMatchObject({ version: '2.0.6', forced: true })
})

test('checks and downloads that fail are repeated after 1, 2, 4, 8 and then 15 minutes, and an answer ends that', async () => {
  const page = await openPage()
  const times: number[] = []
  page.setRetry(() => {
    times.push(Date.now())
    void page.checkForBundle(true)
  })
  serve(offer('2.0.6'))
  phone.failures = Array(9).fill('no route to host')
  const start = Date.now()
  page.recordCheckOutcome('offline')
  expect(page.isCheckDue()).toBe(false)
  await page.checkForBundle(true)
  await pass(45 * minuteMs)
  expect(times.map((time, index) => Math.round((time - (times[index - 1] ?? start)) / minuteMs))).toEqual([
    1, 2, 4, 8, 15, 15,
  ])
  page.recordCheckOutcome('answer')
  expect([page.isCheckDue(), page.isCheckDue(Date.now() + 30 * minuteMs)]).toEqual([false, true])
})
